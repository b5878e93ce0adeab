import { inject, Injectable, reflectComponentType } from '@angular/core';
import type { Type } from '@angular/core';
import { OpenWindow } from './open-window';
import { PopoverController } from './overlay-controllers';
import { StackView, StackViewDelegate } from '~/services/ui/navigation/stack-view';

/** Small lists and notes beside the place that was tapped. */
@Injectable({ providedIn: 'root' })
export class Popovers {
  private readonly delegate = inject(StackViewDelegate);
  private readonly controller = inject(PopoverController);
  private opening: Type<unknown> | undefined;
  private pageChanges = 0;

  /** Gives what the popover was closed with; nothing after a tap beside it, nor for the second half of a double tap. */
  async open<Result>(component: Type<unknown>, params?: object, event?: Event): Promise<Result | undefined> {
    if (this.opening === component) return undefined;
    this.opening = component;
    const page = this.pageChanges;
    try {
      const popover = await this.present<Result>(component, params, event);
      return popover.willClose;
    } finally {
      if (page === this.pageChanges) this.opening = undefined;
    }
  }

  /** Closes the popover on top, if one is open. */
  async close(result?: unknown): Promise<void> {
    const top = await this.controller.getTop();
    await top?.dismiss(result);
  }

  /** Called when another page takes the place of the one under them. */
  closeWithPage(): void {
    this.pageChanges++;
    this.opening = undefined;
    void this.close();
  }

  private async present<Result>(
    component: Type<unknown>,
    params: object | undefined,
    event: Event | undefined,
  ): Promise<OpenWindow<Result>> {
    const page = this.pageChanges;
    const view = new StackView(reflectComponentType(component)?.selector ?? '', component, params);
    const htmlAttributes = { role: 'dialog' };
    const overlay = await this.controller.create({ component, componentProps: view, event, htmlAttributes });
    const popover = new OpenWindow<Result>(view, overlay);
    if (page !== this.pageChanges) {
      popover.discard();
      return popover;
    }
    await popover.present(this.delegate);
    // Until now it could not be found, nor closed.
    if (page !== this.pageChanges) void popover.close();
    return popover;
  }
}
