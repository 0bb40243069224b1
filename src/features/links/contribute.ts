import { EnumPlayerAction } from '../../core/enums';
import { GameEvent } from '../../core/events/GameEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { GConst } from '../../core/GConst';
import { Observer } from '../../core/Observer';
import { GuideWinVo } from '../../core/records/GuideWinVo';
import { textLinks } from '../../core/textLinks';
import { reqPlayerPanelTrans } from '../../world/travel';
import { MainTaskManager } from '../task/MainTaskManager';
import { operate } from './operate';
import { walk } from './walk';

/** Links that lead to a cell of a map, and what is done there. */
const WALKS = [
  EnumPlayerAction.TEXTLINK_TRACE_COLLECT,
  EnumPlayerAction.TEXTLINK_TRACE_SCENE,
  EnumPlayerAction.TEXTLINK_TRACE_BC,
  EnumPlayerAction.TEXTLINK_TRACE_AUTOFIGHT,
  EnumPlayerAction.TEXTLINK_MONSTER_AUTOFIGHT,
  EnumPlayerAction.EXECUTE_ACTION_TRANSIT,
];

/** Known, though nothing follows them. */
const SILENT = [
  EnumPlayerAction.TEXTLINK_TRACE_SHOP,
  EnumPlayerAction.TEXTLINK_TRACE_STORE,
  EnumPlayerAction.NEWBIE_CARD,
  EnumPlayerAction.send2666,
  'jobssec_reset',
  'EVENT_JUMP_TO',
];

/** An NPC that doesn't take the first three of its options from links. */
const SHY_NPC = 2001;
const isRefused = (npc: string, option: string) =>
  Number(npc) === SHY_NPC && [1, 2, 3].includes(Number(option));

/** Walks to somebody, whom the way to another map may depend on. */
function walkToNpc(...[action, parts, ...way]: Parameters<typeof walk>): void {
  GConst.curAutoTraceNpcId = Number.parseInt(parts.at(-1) ?? '', 10) || 0;
  walk(action, parts, ...way);
}

/** Brings the links of texts and tables: walks, windows, guides, teleports and talks. */
export function contribute(): void {
  const bus = Observer.ins();
  const request = (head: string, ask: (parts: readonly string[], jump: string) => void) =>
    textLinks.add(head, (parts, _paths, jump) => ask(parts, jump), { isRequest: true });
  request('M2402', ([npc = '0', option = '0']) => {
    if (!isRefused(npc, option)) bus.notify(operationEvents.SEND_M2402, [npc, option]);
  });
  request('M2409', ([a = '0', b = '0']) => bus.notify(operationEvents.SEND_M2409, [a, b]));
  request('M2411', (parts, jump) => MainTaskManager.ins().reachTarget(parts, jump));

  for (const action of WALKS) textLinks.add(action, (...link) => walk(action, ...link));
  const toNpc = EnumPlayerAction.TEXTLINK_TRACE_NPC;
  textLinks.add(toNpc, (parts, _paths, jump) => walkToNpc(toNpc, parts, [], jump));
  const byPaths = EnumPlayerAction.EXECUTE_ACTION_SET_PATHS;
  textLinks.add(byPaths, (parts, paths, jump) => {
    if (paths.length > 0) walkToNpc(byPaths, parts, paths, jump);
  });

  textLinks.add(EnumPlayerAction.GUIDE_TASK_LINK, (parts) => {
    const [window, ...tabs] = parts.map(Number);
    bus.notify(GameEvent.GUIDE_NEW_COME, Object.assign(new GuideWinVo(), { winIds: [window], subIdx: tabs }));
  });
  request(EnumPlayerAction.TEXTLINK_TRANSFER, ([id]) => reqPlayerPanelTrans(Number.parseInt(id, 10)));
  textLinks.add(EnumPlayerAction.operate, operate);
  for (const head of SILENT) textLinks.add(head, () => {});
}
