import type { Page } from 'playwright-core';

/** A window as far as a driver from outside needs it. */
interface Shown {
  initedOk: boolean;
  view: Record<string, { text: string; click(): void }>;
}

/**
 * Plays from the start page into the game with a new role, and opens a window there. The served sources are
 * the modules that the page runs, so it needs no door of its own for this.
 */
export async function enterGame(
  page: Page,
  address: string,
  account = `shot${Date.now() % 100_000}`,
): Promise<void> {
  await page.goto(`${address}/`);
  await page.evaluate(async (name) => {
    const load = (path: string) => import(/* @vite-ignore */ path);
    const { WindowManager } = await load('/src/core/WindowManager.ts');
    const { GConst } = await load('/src/core/GConst.ts');
    const shown = (id: number): Shown | null => {
      const window = WindowManager.ins().isShow(id) ? WindowManager.ins().getView(id) : null;
      return window?.initedOk ? window : null;
    };
    const until = async (what: string, test: () => boolean) => {
      for (let waited = 0; !test(); waited += 50) {
        if (waited > 20_000) throw new Error(`${what} didn't come`);
        await new Promise((done) => setTimeout(done, 50));
      }
    };
    await until('the login window', () => shown(GConst.WINDOW_MODULE_LOGIN) !== null);
    const login = shown(GConst.WINDOW_MODULE_LOGIN)?.view;
    if (login) login.m_account.text = name;
    login?.m_btnLogin.click();
    await until('role creation', () => shown(GConst.WINDOW_MODULE_CREATEROLE) !== null);
    shown(GConst.WINDOW_MODULE_CREATEROLE)?.view.m_newBtn.click();
    await until('the game', () => GConst.sceneStep === 3);
  }, account);
  await settle(page);
}

export async function openWindow(page: Page, id: number): Promise<void> {
  await page.evaluate(async (wanted) => {
    const load = (path: string) => import(/* @vite-ignore */ path);
    const { WindowManager } = await load('/src/core/WindowManager.ts');
    WindowManager.ins().closeAll();
    WindowManager.ins().openWindow(wanted);
    if (!WindowManager.ins().isShow(wanted)) throw new Error(`window ${wanted} doesn't open`);
  }, id);
  await settle(page);
}

/** Gives pictures time to arrive and windows to finish gliding in. */
const settle = (page: Page) => page.waitForTimeout(1500);
