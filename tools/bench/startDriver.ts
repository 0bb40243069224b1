import { SceneStep } from '../../src/core/enums';
import { GConst } from '../../src/core/GConst';
import { registries } from '../../src/core/registries';
import type { BaseView } from '../../src/core/windows/BaseView';
import { WindowManager } from '../../src/core/windows/WindowManager';
import type { UI_LoginView } from '../../src/gen/Login';
import type { UI_NewRoleView } from '../../src/gen/NewRole';
import { BaseSceneManager } from '../../src/world/BaseSceneManager';

/** Looks at every frame, and answers when that frame has been drawn. */
function until(test: () => boolean): Promise<number> {
  return new Promise((done) => {
    const look = () => {
      if (test()) requestAnimationFrame(() => setTimeout(() => done(performance.now())));
      else requestAnimationFrame(look);
    };
    look();
  });
}

const stands = (id: number) =>
  WindowManager.ins().isShow(id) && WindowManager.ins().getView(id)?.initedOk === true;
const view = <View>(id: number) => (WindowManager.ins().getView(id) as BaseView & { view: View }).view;

Object.assign(window, {
  start: {
    /** Milliseconds since the page was asked for. */
    loginShown: () => until(() => stands(GConst.WINDOW_MODULE_LOGIN)),

    /** Milliseconds from the click on the new role to its first steps on the map. */
    async enter(account: string): Promise<number> {
      const login = view<UI_LoginView>(GConst.WINDOW_MODULE_LOGIN);
      login.m_account.text = account;
      login.m_btnLogin.click();
      await until(() => GConst.sceneStep === SceneStep.CreateRole && stands(GConst.WINDOW_MODULE_CREATEROLE));
      const creation = view<UI_NewRoleView>(GConst.WINDOW_MODULE_CREATEROLE);
      await until(() => creation.m_nameTxt.text !== '');
      const clicked = performance.now();
      creation.m_newBtn.click();
      const plays = () =>
        stands(GConst.WINDOW_MODULE_MAIN) && BaseSceneManager.isWorking && GConst.mapCol > 0;
      return (await until(plays)) - clicked;
    },

    /** Every window that has a number. */
    windows: () => Object.values(GConst).filter((id) => typeof id === 'number' && registries.windows.get(id)),

    /** Opens a window in the place of all others; some need more than their number. */
    open(id: number): void {
      WindowManager.ins().closeAll();
      WindowManager.ins().openWindow(id);
    },
  },
});
