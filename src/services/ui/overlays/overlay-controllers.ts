import { Injectable } from '@angular/core';
import {
  alertController,
  loadingController,
  modalController,
  popoverController,
  toastController,
} from '@ionic/core/components';
import type { AlertOptions, LoadingOptions, ModalOptions, PopoverOptions, ToastOptions } from '@ionic/core/components';

interface ComponentFile {
  defineCustomElement(): void;
}

/** As the controllers of `@ionic/angular`, but the code of an overlay comes with its first use. */
class OverlayController<Options extends object, Overlay> {
  constructor(
    private readonly controller: { create(options: Options): Promise<Overlay>; getTop(): Promise<Overlay | undefined> },
    private readonly load: () => Promise<ComponentFile>,
  ) {}

  /** Brings the code ahead of its use, which may be to tell that there is no connection. */
  async prepare(): Promise<void> {
    const { defineCustomElement } = await this.load();
    defineCustomElement();
  }

  async create(options: Options): Promise<Overlay> {
    await this.prepare();
    return this.controller.create(options);
  }

  getTop(): Promise<Overlay | undefined> {
    return this.controller.getTop();
  }
}

@Injectable({ providedIn: 'root' })
export class AlertController extends OverlayController<AlertOptions, HTMLIonAlertElement> {
  constructor() {
    super(alertController, () => import('@ionic/core/components/ion-alert.js'));
  }
}

@Injectable({ providedIn: 'root' })
export class LoadingController extends OverlayController<LoadingOptions, HTMLIonLoadingElement> {
  constructor() {
    super(loadingController, () => import('@ionic/core/components/ion-loading.js'));
  }
}

@Injectable({ providedIn: 'root' })
export class ModalController extends OverlayController<ModalOptions, HTMLIonModalElement> {
  constructor() {
    super(modalController, () => import('@ionic/core/components/ion-modal.js'));
  }
}

@Injectable({ providedIn: 'root' })
export class PopoverController extends OverlayController<PopoverOptions, HTMLIonPopoverElement> {
  constructor() {
    super(popoverController, () => import('@ionic/core/components/ion-popover.js'));
  }
}

@Injectable({ providedIn: 'root' })
export class ToastController extends OverlayController<ToastOptions, HTMLIonToastElement> {
  constructor() {
    super(toastController, () => import('@ionic/core/components/ion-toast.js'));
  }
}
