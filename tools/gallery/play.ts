import { MapCover } from '../../src/app/login/MapCover';
import { EnumPlayerAction, SceneStep } from '../../src/core/enums';
import { GConst } from '../../src/core/GConst';
import type { BaseView } from '../../src/core/windows/BaseView';
import { WindowManager } from '../../src/core/windows/WindowManager';
import { Stage } from '../../src/engine';
import { ChatService } from '../../src/features/chat/ChatService';
import type { UI_LoginView } from '../../src/gen/Login';
import type { UI_NewRoleView } from '../../src/gen/NewRole';
import { ActMyseflManager } from '../../src/play/actions/ActMyseflManager';
import { OnHookManager } from '../../src/play/auto/OnHookManager';
import { Root } from '../../src/toolkit';

/** Drives the client from outside, for screenshots: it runs in the client's page and shares its modules. */

async function until(what: string, test: () => boolean): Promise<void> {
  for (let waited = 0; !test(); waited += 50) {
    if (waited > 40_000) throw new Error(`${what} didn't come`);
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
  await until('the role', () => GConst.sceneStep > SceneStep.Login);
  if (GConst.sceneStep === SceneStep.CreateRole) {
    const creation = await shown<UI_NewRoleView>(GConst.WINDOW_MODULE_CREATEROLE);
    await until('a name', () => creation.m_nameTxt.text !== '');
    creation.m_newBtn.click();
    await shown(GConst.WINDOW_MODULE_WELCOME);
    WindowManager.ins().closeWindow(GConst.WINDOW_MODULE_WELCOME);
  }
  await until('the game', () => GConst.sceneStep === SceneStep.Game && GConst.curSceneId > 0);
  await until('the map', () => !Root.shownWindows.some((window) => window instanceof MapCover));
}

/** Where the own player stands. */
export function place(): { scene: number; x: number; y: number } {
  return { scene: GConst.curSceneId, x: GConst.curSceneX, y: GConst.curSceneY };
}

/** Waits until the own player stands elsewhere, or on another map. */
export async function moved(from: ReturnType<typeof place>, sameScene = true): Promise<void> {
  await until('a step', () => {
    const { scene, x, y } = place();
    return sameScene ? x !== from.x || y !== from.y : scene !== from.scene;
  });
}

export async function openWindow(id: number): Promise<void> {
  WindowManager.ins().closeAll();
  WindowManager.ins().openWindow(id);
  await shown(id);
}

/** A game master's line. */
export function command(line: string): void {
  ChatService.ins().sendPublicChat(2, `gm_run_${line}`);
}

/** On maps of bosses fights start by themselves; whoever wants to walk ends them first. */
export function walkTo(x: number, y: number): void {
  OnHookManager.ins().stop();
  const { TEXTLINK_TRACE_SCENE } = EnumPlayerAction;
  ActMyseflManager.ins().executeAction(TEXTLINK_TRACE_SCENE, GConst.curSceneId, x, y);
}

/** Where a stage point is on the page. */
export const onPage = (x: number, y: number): { x: number; y: number } => Stage.toPage(x, y);

/** Where a window's tab is on the page, the first one being 1. */
export function tabOnPage(id: number, tab: number): { x: number; y: number } {
  const { view } = WindowManager.ins().getView(id) as BaseView;
  const tabs = view.children.filter((child) => /^tab/i.test(child.name) && child.visible);
  const button = tabs[tab - 1];
  if (!button) throw new Error(`window ${id} has ${tabs.length} tabs`);
  const { x, y } = button.toStage(button.width / 2, button.height / 2);
  return onPage(x, y);
}
