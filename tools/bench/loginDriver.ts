import { GConst } from '../../src/core/GConst';
import { WindowManager } from '../../src/core/windows/WindowManager';

// Measures in the client's page how long players wait for the login window. Imports only what this window needs anyway:
// the rest of the client must load as late as it does for players.

/** Tests a condition in every frame. When it is true, waits until that frame is drawn, and returns the page's time. */
export function waitUntilDrawn(test: () => boolean): Promise<number> {
  return new Promise((resolve) => {
    const check = () => {
      if (!test()) requestAnimationFrame(check);
      else requestAnimationFrame(() => setTimeout(() => resolve(performance.now())));
    };
    check();
  });
}

export const isOpen = (id: number): boolean =>
  WindowManager.ins().isShow(id) && WindowManager.ins().getView(id)?.initedOk === true;

/** Waits for the login window. Returns the milliseconds since the page was requested. */
export const waitForLogin = (): Promise<number> => waitUntilDrawn(() => isOpen(GConst.WINDOW_MODULE_LOGIN));

// `login.ts` opens the page in a browser that no tool controls, and gives it an address for the result.
const reportAddress = new URLSearchParams(location.search).get('report');
if (reportAddress) void waitForLogin().then((time) => navigator.sendBeacon(`${reportAddress}/${time}`));
