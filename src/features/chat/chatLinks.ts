import { ConfigData } from '../../core/ConfigData';
import { EnumPlayerAction } from '../../core/enums';
import { GConst } from '../../core/GConst';
import { notices } from '../../core/notices';
import { textLinks } from '../../core/textLinks';
import { Lang } from '../../core/texts/Lang';
import { Host } from '../../engine';
import { linkedItem } from '../../model/item/linkedItem';
import { PopMenuManager } from '../../ui/menus/PopMenuManager';
import { TipManager } from '../../ui/tips/TipManager';
import { SceneService } from '../../world/SceneService';
import { flyByTransfer, followOn } from '../../world/travel';
import { PLAYER_MENU } from './chatMarkup';

/** Id of the map on which players of several servers meet. */
const MEETING_MAP = 190;
/** Id of the transfer that takes the player to this map. */
const MEETING_TRANSFER = 195;
const { TEXTLINK_TRACE_SCENE } = EnumPlayerAction;

/** A function that is called when a chat link is clicked. `fields` are the parts of the link after its first word. */
type LinkHandler = (fields: readonly string[], link: string) => void;

/**
 * The function for each kind of chat link, by the link's first word. Other features add their own. Links with other
 * words do nothing, because a player may have written them.
 */
export const chatLinkHandlers: Record<string, LinkHandler> = {
  thing: (fields) => TipManager.ins().showPopItemTip(linkedItem('thing', fields)),
  sthing: (fields) => TipManager.ins().showPopItemTip(linkedItem('sthing', fields)),
  gps: (fields) => goToSharedPlace(fields.map(Number)),
  position: ([action, ...place]) => goToPosition(action, place.map(Number)),
  operate: (_fields, link) => openWindow(link),
  player: openPlayerMenu,
  [PLAYER_MENU]: openPlayerMenu,
};

/** Handles a click on a link in the chat: opens a web page, or calls the function for this kind of link. */
export function followChatLink(href: string): void {
  if (/^https?:\/\//.test(href)) {
    if (!Host.openWeb(href)) notices.tip('无法打开该网页');
    return;
  }
  const link = href.replace(/^event:/, '');
  const [head, ...fields] = link.split(',');
  if (Object.hasOwn(chatLinkHandlers, head)) chatLinkHandlers[head](fields, link);
}

/**
 * The own player walks to a place that another player has shared. If it is on another map, he is asked before he
 * travels there.
 */
function goToSharedPlace([map, x, y]: readonly number[]): void {
  if (!map) return;
  if (GConst.IS_SPANBATTLE) {
    notices.tip('跨服期间无法传送');
    return;
  }
  const link = [TEXTLINK_TRACE_SCENE, map, x, y].join();
  if (map === GConst.curSceneId) {
    textLinks.follow(link);
    return;
  }
  const mapName = ConfigData.ins().WorldMapInfo[map]?.areaName ?? '';
  const fly = () => followOn(map, () => SceneService.ins().reqInfoTran(map, x, y), link);
  notices.confirm(Lang.get('chat_chuansong', mapName, x, y), followChatLink, fly);
}

/** The own player goes to a place that is named in a message of the server. */
function goToPosition(action: string, place: readonly number[]): void {
  if (action !== TEXTLINK_TRACE_SCENE) return;
  const link = [action, ...place].join();
  const isOnMeetingMap = place[0] === MEETING_MAP;
  if (isOnMeetingMap) goToMeetingMap(link);
  else if (GConst.IS_SPANBATTLE) notices.tip('跨服期间无法传送');
  else textLinks.follow(link);
}

/**
 * The own player goes to a place on the map where players of several servers meet. If he isn't on that map yet, he
 * travels there first.
 */
function goToMeetingMap(link: string): void {
  if (GConst.IS_SPANBATTLE) textLinks.follow(link);
  else followOn(MEETING_MAP, () => flyByTransfer(MEETING_TRANSFER), link);
}

function openWindow(link: string): void {
  if (GConst.IS_SPANBATTLE) notices.tip('跨服期间无法使用此功能');
  else textLinks.follow(link);
}

function openPlayerMenu([id, ...name]: readonly string[]): void {
  // A name may contain commas.
  const player = { id: Number(id), name: name.join(',') };
  PopMenuManager.ins().showMenu(null, PopMenuManager.MENU_CHAT, 0, player);
}
