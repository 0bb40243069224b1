import { LoginView } from '../../src/app/login/LoginView';
import { MapCover } from '../../src/app/login/MapCover';
import { NewRoleView } from '../../src/app/login/NewRoleView';
import { EnumPlayerAction, SceneStep } from '../../src/core/enums';
import { GConst } from '../../src/core/GConst';
import type { BaseView } from '../../src/core/windows/BaseView';
import { WindowManager } from '../../src/core/windows/WindowManager';
import { Stage } from '../../src/engine';
import { Chat } from '../../src/features/chat/Chat';
import { ChatService } from '../../src/features/chat/ChatService';
import { BagModel } from '../../src/model/item/BagModel';
import { RoleModel } from '../../src/model/role/RoleModel';
import { CSSocket } from '../../src/net/CSSocket';
import { ActMyseflManager } from '../../src/play/actions/ActMyseflManager';
import { Root } from '../../src/toolkit';
import { contentOf, waitFor } from './controls';

// Functions that play the game for tests, screenshots and benchmarks. They run in the client's page.

interface Place {
  scene: number;
  x: number;
  y: number;
}

/** Logs in, creates a role if the account has none, and waits until the map is shown. */
export async function enterGame(account: string): Promise<void> {
  const login = await waitFor(() => contentOf(LoginView));
  login.m_account.text = account;
  login.m_btnLogin.click();
  await waitFor(() => GConst.sceneStep > SceneStep.Login);
  if (GConst.sceneStep === SceneStep.CreateRole) await createRole();
  await waitFor(() => GConst.sceneStep === SceneStep.Game && GConst.curSceneId > 0);
  await waitFor(() => !Root.shownWindows.some((window) => window instanceof MapCover));
}

/** Creates the role that the window proposes, and closes the welcome that follows. */
async function createRole(): Promise<void> {
  const creation = await waitFor(() => contentOf(NewRoleView));
  await waitFor(() => creation.m_nameTxt.text);
  creation.m_newBtn.click();
  await waitForWindow(GConst.WINDOW_MODULE_WELCOME);
  WindowManager.ins().closeWindow(GConst.WINDOW_MODULE_WELCOME);
}

/** Waits until a window is open and complete. */
async function waitForWindow(id: number): Promise<void> {
  await waitFor(() => WindowManager.ins().getShown(id)?.initedOk);
}

/** The player's map and cell. */
export function place(): Place {
  return { scene: GConst.curSceneId, x: GConst.curSceneX, y: GConst.curSceneY };
}

/** Some of the own player's values. */
export function role() {
  const { name, job, level, hp, gold, ingot, diamond } = RoleModel.ins().info;
  return { name, job, level, hp, gold, ingot, diamond };
}

/** How many of an item the player has in the bag. */
export const countItems = (id: number): number => BagModel.ins().getItemCount(id);

/** Waits until the player stands on another cell than `from`. */
export async function leaveCell(from: Place): Promise<void> {
  await waitFor(() => place().x !== from.x || place().y !== from.y);
}

/** Waits until the player is on another map than `from`. */
export async function leaveMap(from: Place): Promise<void> {
  await waitFor(() => place().scene !== from.scene);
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

/** Closes the connection to the server. */
export const disconnect = (): void => CSSocket.ins().close();

/** Lets the player walk to a cell of his map. That ends an automatic fight, which starts by itself on maps of bosses. */
export function walkTo(x: number, y: number): void {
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
