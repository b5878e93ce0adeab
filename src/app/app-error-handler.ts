import { ErrorHandler, inject, Injectable, Injector } from '@angular/core';
import { AlertUI } from '~/services/ui/overlays/alert-ui';
import { PageLoadError } from '~/services/ui/navigation/page-loader';

/** Tells the traveller when a page did not open; all other faults are for the console. */
@Injectable()
export class AppErrorHandler extends ErrorHandler {
  /** The services that it needs may themselves be what fails. */
  private readonly injector = inject(Injector);

  override handleError(error: unknown): void {
    super.handleError(error);
    if (error instanceof PageLoadError) this.injector.get(AlertUI).showToast('PAGE_NOT_LOADED');
  }
}
