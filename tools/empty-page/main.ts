import { Component } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';
// eslint-disable-next-line @typescript-eslint/no-restricted-imports -- the framework's own way, as a newcomer would write it
import { IonApp, IonContent, provideIonicAngular } from '@ionic/angular';

/** The least that this framework can show: what the app's own start is measured against. */
@Component({
  selector: 'app-root',
  imports: [IonApp, IonContent],
  template: '<ion-app><ion-content><h1 id="shown">Empty</h1></ion-content></ion-app>',
})
class EmptyPage {}

void bootstrapApplication(EmptyPage, { providers: [provideIonicAngular({ mode: 'md' })] });
