import { menuController } from '@ionic/core/components';

/** The menu is made once Home can be used: a tap that comes sooner waits for it. */
export async function openMainMenu(): Promise<void> {
  if (!(await menuController.get())) {
    await new Promise((resolve) => document.addEventListener('ionMenuChange', resolve, { once: true }));
  }
  await menuController.open();
}
