import { ConfigData } from '../../core/ConfigData';
import { EnumPlayerAction } from '../../core/enums';
import { GameGlobal } from '../../core/GameGlobal';
import { GConst } from '../../core/GConst';
import { GOperation } from '../../core/GOperation';
import { notices } from '../../core/notices';
import { TimerManager } from '../../core/TimerManager';
import { Utils } from '../../core/Utils';
import { linkedItem } from '../../model/item/linkedItem';
import { neighbours } from '../../model/neighbours';
import { ActMyseflManager } from '../../play/actions/ActMyseflManager';
import { OnHookManager } from '../../play/auto/OnHookManager';
import { MapManager } from '../../play/MapManager';
import { PopMenuManager } from '../../ui/menus/PopMenuManager';
import { TipManager } from '../../ui/tips/TipManager';
import { SceneService } from '../../world/SceneService';

const WAIT_FRAMES = 2;
/** Whoever hasn't arrived by then was refused. */
const LONGEST_WAIT_MS = 10_000;
const WALK_MS = 300;
/** The map where players of several servers meet, and the way there. */
const [MEETING_MAP, TO_MEETING, MEETING_MS] = [190, 195, 1000];
const { TEXTLINK_TRACE_SCENE } = EnumPlayerAction;

/** A walk that begins once the player has come to another map. */
const pending = { from: 0, scene: 0, x: 0, y: 0, until: 0 };

function checkArrived(): void {
  const { curSceneId: here } = GConst;
  if (Utils.getTimerms() > pending.until || (here !== pending.from && here !== pending.scene)) cancelWalk();
  if (here !== pending.scene || !MapManager.ins().loadOver) return;
  cancelWalk();
  OnHookManager.ins.stop();
  TimerManager.once(WALK_MS, pending, walk);
}

function walk(): void {
  ActMyseflManager.ins().executeAction(TEXTLINK_TRACE_SCENE, pending.scene, pending.x, pending.y);
}

/** Gives up a walk that waits for its map. */
export function cancelWalk(): void {
  TimerManager.clear(pending, checkArrived);
}

function goTo([scene, x, y]: readonly number[]): void {
  if (!scene) return;
  cancelWalk();
  if (GConst.IS_SPANBATTLE) {
    notices.tip('跨服期间无法传送');
    return;
  }
  if (scene === GConst.curSceneId) {
    GOperation.opLinkText([TEXTLINK_TRACE_SCENE, scene, x, y].join(','));
    return;
  }
  const name = ConfigData.ins.WorldMapInfo[scene]?.areaName ?? '';
  const question = GameGlobal.ins.getLang('chat_chuansong', name, x, y);
  const go = () => {
    Object.assign(pending, { from: GConst.curSceneId, scene, x, y });
    pending.until = Utils.getTimerms() + LONGEST_WAIT_MS;
    SceneService.ins().reqInfoTran(scene, x, y);
    TimerManager.frameLoop(WAIT_FRAMES, pending, checkArrived);
  };
  notices.confirm(question, pending, go, 2);
}

/** Follows a link on the map where servers meet; from elsewhere the player is led there first. */
function goToMeeting(link: string): void {
  if (GConst.IS_SPANBATTLE) {
    GOperation.opLinkText(link);
    return;
  }
  SceneService.ins().reqPlayerPanelTrans(TO_MEETING);
  TimerManager.once(MEETING_MS, goToMeeting, followThere, [link]);
}

function followThere(link: string): void {
  if (GConst.IS_SPANBATTLE) GOperation.opLinkText(link);
}

/** What links in lines do, by their first word. Nothing else that a line asks for is done. */
const ANSWERS: Record<string, (fields: readonly string[], link: string) => void> = {
  thing: (fields) => TipManager.ins.showPopItemTip(linkedItem('thing', fields)),
  sthing: (fields) => TipManager.ins.showPopItemTip(linkedItem('sthing', fields)),
  gps: (fields) => goTo(fields.map(Number)),
  position([head, ...place]) {
    if (head !== TEXTLINK_TRACE_SCENE) return;
    const link = [head, ...place.map(Number)].join(',');
    if (Number(place[0]) === MEETING_MAP) goToMeeting(link);
    else if (GConst.IS_SPANBATTLE) notices.tip('跨服期间无法传送');
    else GOperation.opLinkText(link);
  },
  operate(_fields, link) {
    if (GConst.IS_SPANBATTLE) notices.tip('跨服期间无法使用此功能');
    else GOperation.opLinkText(link);
  },
  player: ([id, name]) =>
    PopMenuManager.ins.showMenu(null, PopMenuManager.MENU_CHAT, 0, { id: Number(id), name }),
  jointeam: ([leader, name, type, team]) =>
    neighbours.social.askToJoin({ leader: Number(leader), name, type: Number(type), team: Number(team) }),
};
ANSWERS[GOperation.CHAT_EVENT_PLAYERMENU] = ANSWERS.player;

export function followChatLink(href: string): void {
  if (/^https?:\/\//.test(href)) {
    GOperation.openWeb(href);
    return;
  }
  const link = href.replace(/^event:/, '');
  const [head, ...fields] = link.split(',');
  if (Object.hasOwn(ANSWERS, head)) ANSWERS[head](fields, link);
}
