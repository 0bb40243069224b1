import type { BaseView } from '../../src/core/BaseView';
import { GConst } from '../../src/core/GConst';
import { WindowManager } from '../../src/core/WindowManager';
import type { UI_LoginView } from '../../src/gen/Login';
import type { UI_NewRoleView } from '../../src/gen/NewRole';

/** Drives the client from outside, for screenshots: it runs in the client's page and shares its modules. */

async function until(what: string, test: () => boolean): Promise<void> {
  for (let waited = 0; !test(); waited += 50) {
    if (waited > 20_000) throw new Error(`${what} didn't come`);
    await new Promise((done) => setTimeout(done, 50));
  }
}

async function shown<View>(id: number): Promise<View> {
  const manager = WindowManager.ins();
  await until(`window ${id}`, () => manager.isShow(id) && manager.getView(id)?.initedOk === true);
  return (manager.getView(id) as BaseView & { view: View }).view;
}

/** From the first window to the game, with a new role. */
export async function enterGame(account: string): Promise<void> {
  const login = await shown<UI_LoginView>(GConst.WINDOW_MODULE_LOGIN);
  login.m_account.text = account;
  login.m_btnLogin.click();
  (await shown<UI_NewRoleView>(GConst.WINDOW_MODULE_CREATEROLE)).m_newBtn.click();
  await until('the game', () => GConst.sceneStep === 3);
}

export async function openWindow(id: number): Promise<void> {
  WindowManager.ins().closeAll();
  WindowManager.ins().openWindow(id);
  await shown(id);
}
