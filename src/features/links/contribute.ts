import { EnumPlayerAction } from '../../core/enums';
import { GameEvent } from '../../core/events/GameEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { Observer } from '../../core/Observer';
import { GuideWinVo } from '../../core/records/GuideWinVo';
import { textLinks } from '../../core/textLinks';
import { reqPlayerPanelTrans } from '../../world/travel';
import { MainTaskManager } from '../task/MainTaskManager';
import { openLinkedWindow } from './openLinkedWindow';
import { walkTo, walkToNpc } from './walkLinks';

/** Links that lead to a cell of a map. The word says what the player does there. */
const WALKS = [
  EnumPlayerAction.TEXTLINK_TRACE_COLLECT,
  EnumPlayerAction.TEXTLINK_TRACE_SCENE,
  EnumPlayerAction.TEXTLINK_TRACE_BC,
  EnumPlayerAction.TEXTLINK_TRACE_AUTOFIGHT,
  EnumPlayerAction.TEXTLINK_MONSTER_AUTOFIGHT,
  EnumPlayerAction.EXECUTE_ACTION_TRANSIT,
];

/** Links that do nothing. They are registered because texts contain them, and unknown links are logged. */
const IGNORED = [
  EnumPlayerAction.TEXTLINK_TRACE_SHOP,
  EnumPlayerAction.TEXTLINK_TRACE_STORE,
  EnumPlayerAction.NEWBIE_CARD,
  EnumPlayerAction.send2666,
  'jobssec_reset',
  'EVENT_JUMP_TO',
];

/** Links can't choose the first three options of this NPC. */
const RESTRICTED_NPC = 2001;
const RESTRICTED_OPTIONS = [1, 2, 3];

/** Adds the links that texts and tables of the game contain. */
export function contribute(): void {
  addWalks();
  addRequests();
  textLinks.add(EnumPlayerAction.operate, openLinkedWindow);
  textLinks.add(EnumPlayerAction.GUIDE_TASK_LINK, showGuide);
  for (const word of IGNORED) textLinks.add(word, () => {});
}

function addWalks(): void {
  for (const action of WALKS)
    textLinks.add(action, (parts, way, jump) => walkTo(action, { parts, way, jump }));
  const toNpc = EnumPlayerAction.TEXTLINK_TRACE_NPC;
  textLinks.add(toNpc, (parts, _way, jump) => walkToNpc(toNpc, { parts, way: [], jump }));
  const alongWay = EnumPlayerAction.EXECUTE_ACTION_SET_PATHS;
  textLinks.add(alongWay, (parts, way, jump) => {
    if (way.length > 0) walkToNpc(alongWay, { parts, way, jump });
  });
}

/** Adds the links that send a request to the server. */
function addRequests(): void {
  const options = { isRequest: true };
  textLinks.add('M2402', chooseNpcOption, options);
  textLinks.add('M2409', requestWindow, options);
  textLinks.add('M2411', (parts, _way, jump) => MainTaskManager.ins().reachTarget(parts, jump), options);
  textLinks.add(
    EnumPlayerAction.TEXTLINK_TRANSFER,
    ([id]) => reqPlayerPanelTrans(Number.parseInt(id, 10)),
    options,
  );
}

function chooseNpcOption([npc = '0', option = '0']: readonly string[]): void {
  const isRestricted = Number(npc) === RESTRICTED_NPC && RESTRICTED_OPTIONS.includes(Number(option));
  if (!isRestricted) Observer.ins().notify(operationEvents.SEND_M2402, [npc, option]);
}

/** Asks the server to open a window. */
function requestWindow([window = '0', value = '0']: readonly string[]): void {
  Observer.ins().notify(operationEvents.SEND_M2409, [window, value]);
}

/** Shows an arrow that points at a window and its tabs. */
function showGuide(parts: readonly string[]): void {
  const [window, ...tabs] = parts.map(Number);
  const guide = Object.assign(new GuideWinVo(), { winIds: [window], subIdx: tabs });
  Observer.ins().notify(GameEvent.GUIDE_NEW_COME, [guide]);
}
