import { MapCover } from '../../src/app/login/MapCover';
import { SceneStep } from '../../src/core/enums';
import { GConst } from '../../src/core/GConst';
import { AnimaType } from '../../src/core/kinds';
import { registries } from '../../src/core/registries';
import type { BaseView } from '../../src/core/windows/BaseView';
import { WindowManager } from '../../src/core/windows/WindowManager';
import type { DisplayNode } from '../../src/engine';
import type { UI_LoginView } from '../../src/gen/Login';
import type { UI_NewRoleView } from '../../src/gen/NewRole';
import { PictureLoader, Root } from '../../src/toolkit';
import { BaseSceneManager } from '../../src/world/BaseSceneManager';
import { isOpen, waitForLogin, waitUntilDrawn } from './loginDriver';

// Measures the start-up inside the client's page. `start.ts` calls these functions from outside.

/** The content of an open window. */
const contentOf = <View>(id: number) => (WindowManager.ins().getView(id) as BaseView & { view: View }).view;

/** Whether an object of the interface shows its picture, and so do all visible objects in it. */
function hasPictures(node: DisplayNode): boolean {
  if (!node.visible) return true;
  if (node instanceof PictureLoader && node.url && !node.shownNode) return false;
  return (node.children as DisplayNode[]).every(hasPictures);
}

/** Whether the player sees all icons, his own figure and the NPCs around him. */
function isNeededDrawn(): boolean {
  const { myPlayer, assets } = BaseSceneManager;
  const figures = [myPlayer, ...assets.getAvatarsByType(AnimaType.NPC)];
  return hasPictures(Root) && figures.every(({ parts }) => parts.body.count > 0);
}

const startDriver = {
  waitForLogin,

  /** Logs in with a new account, and waits until the new role only has to be confirmed. */
  async prepareRole(account: string): Promise<void> {
    const login = contentOf<UI_LoginView>(GConst.WINDOW_MODULE_LOGIN);
    login.m_account.text = account;
    login.m_btnLogin.click();
    await waitUntilDrawn(
      () => GConst.sceneStep === SceneStep.CreateRole && isOpen(GConst.WINDOW_MODULE_CREATEROLE),
    );
    const creation = contentOf<UI_NewRoleView>(GConst.WINDOW_MODULE_CREATEROLE);
    await waitUntilDrawn(() => creation.m_nameTxt.text !== '');
  },

  /** Creates the role and enters the game. Returns the milliseconds from the click until the map is shown. */
  async enterGame(): Promise<number> {
    const clickedAt = performance.now();
    contentOf<UI_NewRoleView>(GConst.WINDOW_MODULE_CREATEROLE).m_newBtn.click();
    const shownAt = await waitUntilDrawn(
      () => isOpen(GConst.WINDOW_MODULE_MAIN) && BaseSceneManager.isWorking && GConst.mapCol > 0,
    );
    return shownAt - clickedAt;
  },

  /** Returns the milliseconds from the map's appearance until the player sees all icons, his own figure and the NPCs. */
  async waitForPictures(): Promise<number> {
    const isMapVisible = () => !Root.shownWindows.some((window) => window instanceof MapCover);
    const shownAt = await waitUntilDrawn(isMapVisible);
    return (await waitUntilDrawn(isNeededDrawn)) - shownAt;
  },

  /** The ids of all windows. */
  windowIds: (): number[] =>
    Object.values(GConst).filter(
      (id): id is number => typeof id === 'number' && registries.windows.get(id) !== undefined,
    ),

  /** Closes all windows and opens one. Throws for windows that need more than an id. */
  openWindow(id: number): void {
    WindowManager.ins().closeAll();
    WindowManager.ins().openWindow(id);
  },
};

/** The client's page with this module. */
export type StartWindow = Window & { start: typeof startDriver };
Object.assign(window, { start: startDriver });
