import type { Type } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';
import { AppRootComponent } from './app/app-root';
import { appConfig } from './app/app-config';
import { nextTask } from './models/common/next-task';

/** In development builds "?gallery" in the address shows the shared pieces of the look in place of the app. */
async function chooseRoot(): Promise<Type<unknown>> {
  if (ngDevMode && new URLSearchParams(location.search).has('gallery')) {
    const { GalleryPage } = await import('./pages/gallery/gallery');
    return GalleryPage;
  }
  return AppRootComponent;
}

nextTask()
  .then(chooseRoot)
  .then((root) => bootstrapApplication(root, appConfig))
  .catch((error: unknown) => console.error(error));
