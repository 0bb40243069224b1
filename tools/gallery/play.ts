import { MapCover } from '../../src/app/login/MapCover';
import { EnumPlayerAction, SceneStep } from '../../src/core/enums';
import { GConst } from '../../src/core/GConst';
import type { BaseView } from '../../src/core/windows/BaseView';
import { WindowManager } from '../../src/core/windows/WindowManager';
import { Stage } from '../../src/engine';
import { Chat } from '../../src/features/chat/Chat';
import { ChatService } from '../../src/features/chat/ChatService';
import type { UI_LoginView } from '../../src/gen/Login';
import type { UI_NewRoleView } from '../../src/gen/NewRole';
import { ActMyseflManager } from '../../src/play/actions/ActMyseflManager';
import { OnHookManager } from '../../src/play/auto/OnHookManager';
import { Root } from '../../src/toolkit';

// Functions that play the game for tests, screenshots and benchmarks. They run in the client's page.

const MAX_WAIT_MS = 40_000;
const CHECK_INTERVAL_MS = 50;

interface Place {
  scene: number;
  x: number;
  y: number;
}

/** Waits until `test` returns true. `name` says in the error message what didn't come. */
async function waitFor(name: string, test: () => boolean): Promise<void> {
  for (let waited = 0; !test(); waited += CHECK_INTERVAL_MS) {
    if (waited > MAX_WAIT_MS) throw new Error(`${name} didn't come`);
    await new Promise((resolve) => setTimeout(resolve, CHECK_INTERVAL_MS));
  }
}

/** Waits until a window is open and complete. Returns its content. */
async function waitForWindow<View>(id: number): Promise<View> {
  const manager = WindowManager.ins();
  await waitFor(`window ${id}`, () => manager.isShow(id) && manager.getView(id)?.initedOk === true);
  return (manager.getView(id) as BaseView & { view: View }).view;
}

/** Logs in, creates a role if the account has none, and waits until the map is shown. */
export async function enterGame(account: string): Promise<void> {
  const login = await waitForWindow<UI_LoginView>(GConst.WINDOW_MODULE_LOGIN);
  login.m_account.text = account;
  login.m_btnLogin.click();
  await waitFor('the role', () => GConst.sceneStep > SceneStep.Login);
  if (GConst.sceneStep === SceneStep.CreateRole) await createRole();
  await waitFor('the game', () => GConst.sceneStep === SceneStep.Game && GConst.curSceneId > 0);
  await waitFor('the map', () => !Root.shownWindows.some((window) => window instanceof MapCover));
}

/** Creates the role that the window proposes, and closes the welcome that follows. */
async function createRole(): Promise<void> {
  const creation = await waitForWindow<UI_NewRoleView>(GConst.WINDOW_MODULE_CREATEROLE);
  await waitFor('a name', () => creation.m_nameTxt.text !== '');
  creation.m_newBtn.click();
  await waitForWindow(GConst.WINDOW_MODULE_WELCOME);
  WindowManager.ins().closeWindow(GConst.WINDOW_MODULE_WELCOME);
}

/** The player's map and cell. */
export function place(): Place {
  return { scene: GConst.curSceneId, x: GConst.curSceneX, y: GConst.curSceneY };
}

/** Waits until the player stands on another cell than `from`. */
export async function leaveCell(from: Place): Promise<void> {
  await waitFor('a step', () => place().x !== from.x || place().y !== from.y);
}

/** Waits until the player is on another map than `from`. */
export async function leaveMap(from: Place): Promise<void> {
  await waitFor('another map', () => place().scene !== from.scene);
}

/** Closes all windows, opens one, and waits until it is complete. */
export async function openWindow(id: number): Promise<void> {
  WindowManager.ins().closeAll();
  WindowManager.ins().openWindow(id);
  await waitForWindow(id);
}

/** Runs a game master's command, such as `add_level_50`. */
export function command(line: string): void {
  ChatService.ins().sendPublicChat(Chat.CHAT_CHANNEL_WORLD, `gm_run_${line}`);
}

/** Lets the player walk to a cell of his map. An automatic fight, which starts by itself on maps of bosses, is stopped. */
export function walkTo(x: number, y: number): void {
  OnHookManager.ins().stop();
  const { TEXTLINK_TRACE_SCENE } = EnumPlayerAction;
  ActMyseflManager.ins().executeAction(TEXTLINK_TRACE_SCENE, GConst.curSceneId, x, y);
}

/** Turns a point of the stage into a point of the page. */
export const onPage = (x: number, y: number): { x: number; y: number } => Stage.toPage(x, y);

/** The middle of a window's tab, as a point of the page. The first tab has number 1. */
export function tabOnPage(id: number, tab: number): { x: number; y: number } {
  const { view } = WindowManager.ins().getView(id) as BaseView;
  const tabs = view.children.filter((child) => /^tab/i.test(child.name) && child.visible);
  const button = tabs[tab - 1];
  if (!button) throw new Error(`window ${id} has ${tabs.length} tabs`);
  const { x, y } = button.toStage(button.width / 2, button.height / 2);
  return onPage(x, y);
}
