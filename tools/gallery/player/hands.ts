import { GConst } from '../../../src/core/GConst';
import { Host, Stage } from '../../../src/engine';
import { BagView } from '../../../src/features/bag/BagView';
import { ChatWin } from '../../../src/features/chat/ChatWin';
import { GameMainView } from '../../../src/features/hud/GameMainView';
import { lead } from '../../../src/world/lead';
import { contentOf, pointOn, waitFor } from '../controls';
import { openWindow } from '../play';

const bagList = () => contentOf(BagView)?.m_list;
const chatField = () => waitFor(() => contentOf(ChatWin)?.m_inputText);

/** Whether a mouse button is pressed on the map. */
export const isMapPressed = () => lead.isMouseDown;

/** A point of the page on the button that opens the bag. */
export const findBagButton = async () =>
  pointOn(await waitFor(() => contentOf(GameMainView)?.m_fight.m_bagBtn));

export const isBagOpen = () => Boolean(bagList()?.numItems);

/** Waits until the bag can be scrolled. Returns a point of the page on it. */
export async function findBagList() {
  await waitFor(() => (bagList()?.scroll?.maxY ?? 0) > 200);
  return pointOn(await waitFor(bagList));
}

/** How far the bag is scrolled, in pixels. */
export const bagScrolled = () => Math.round(bagList()?.scrolled ?? 0);

/** Opens the chat and sets the focus to its text field. */
export async function openChat(): Promise<void> {
  await openWindow(GConst.WINDOW_MODULE_CHAT);
  (await chatField()).focus();
}

/**
 * While the player types, an element of the page lies over the chat's text field. Returns by how many pixels its position
 * and its width differ from those of the field.
 */
export async function compareFieldWithElement() {
  const field = await chatField();
  const corner = field.toStage(0, 0);
  const { x, zoom } = Stage.toPage(corner.x, corner.y);
  const element = (document.activeElement as Element).getBoundingClientRect();
  return { x: Math.round(element.x - x), width: Math.round(element.width - field.width * zoom) };
}

/** Makes the client believe that it runs on a phone. */
export function pretendPhone(): void {
  Object.defineProperty(Host, 'isTouch', { value: true });
}

/** The width of the stage, in its own units and in pixels of the page. */
export const stageWidth = () => ({ own: Stage.width, onPage: Stage.toPage(Stage.width, 0).x });
