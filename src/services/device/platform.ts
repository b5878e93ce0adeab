import { DOCUMENT, inject, Injectable } from '@angular/core';
import { isPlatform } from '@ionic/core/components';
import type { BackButtonEvent } from '@ionic/core/components';
import { firstValueFrom, fromEvent } from 'rxjs';
import type { Observable, Subscription } from 'rxjs';

/** What the phone tells the app. Ionic's own class brings all form controls and their library into the first file. */
@Injectable({ providedIn: 'root' })
export class Platform {
  private readonly document = inject(DOCUMENT);
  private readonly window = this.document.defaultView!;

  readonly pause: Observable<unknown> = fromEvent(this.document, 'pause');
  readonly resume: Observable<unknown> = fromEvent(this.document, 'resume');
  /** Of all that listen, the one with the highest priority gets a press; it can call `next` to pass it on. */
  readonly backButton = {
    subscribeWithPriority: (priority: number, handler: (next: () => void) => void): Subscription =>
      fromEvent<BackButtonEvent>(this.document, 'ionBackButton').subscribe(({ detail }) =>
        detail.register(priority, handler),
      ),
  };

  is(name: Parameters<typeof isPlatform>[1]): boolean {
    return isPlatform(this.window, name);
  }

  ready(): Promise<unknown> {
    return 'cordova' in this.window ? firstValueFrom(fromEvent(this.document, 'deviceready')) : Promise.resolve();
  }
}
