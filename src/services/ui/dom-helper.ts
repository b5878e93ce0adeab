import { AppGlobals } from '~/config/app-globals';

/** Moves and copies parts of the page. */
export const DomHelper = {
  /** Scrolls a page's content to a height, once the view has settled. */
  ScrollContent(y: number, content: Pick<HTMLIonContentElement, 'scrollToPoint'>, delay = 200): void {
    setTimeout(() => void content.scrollToPoint(0, y, AppGlobals.ui.scrollSpeedMSec), delay);
  },

  /** Puts a copy of the node at the end of the container, in a box of its own, which it returns. */
  cloneElement(node: Node, container: Element): HTMLElement {
    const box = document.createElement('div');
    box.className = 'cloned__wrap';
    box.append(node.cloneNode(true));
    container.append(box);
    return box;
  },

  removeElement(element: Node, container: Element): void {
    container.removeChild(element);
  },
};
