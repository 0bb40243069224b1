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

/** The map where players of several servers meet, and the way there. */
const [MEETING_MAP, TO_MEETING] = [190, 195];
const { TEXTLINK_TRACE_SCENE } = EnumPlayerAction;

function goTo([scene, x, y]: readonly number[]): void {
  if (!scene) return;
  if (GConst.IS_SPANBATTLE) {
    notices.tip('跨服期间无法传送');
    return;
  }
  const link = [TEXTLINK_TRACE_SCENE, scene, x, y].join();
  if (scene === GConst.curSceneId) {
    textLinks.follow(link);
    return;
  }
  const name = ConfigData.ins().WorldMapInfo[scene]?.areaName ?? '';
  const question = Lang.get('chat_chuansong', name, x, y);
  const go = () => followOn(scene, () => SceneService.ins().reqInfoTran(scene, x, y), link);
  notices.confirm(question, followChatLink, go);
}

/** Follows a link on the map where servers meet; from elsewhere the player is led there first. */
function goToMeeting(link: string): void {
  if (GConst.IS_SPANBATTLE) textLinks.follow(link);
  else followOn(MEETING_MAP, () => flyByTransfer(TO_MEETING), link);
}

/** What links in lines do, by their first word. Features add theirs; nothing else that a line asks for is done. */
export const chatAnswers: Record<string, (fields: readonly string[], link: string) => void> = {
  thing: (fields) => TipManager.ins().showPopItemTip(linkedItem('thing', fields)),
  sthing: (fields) => TipManager.ins().showPopItemTip(linkedItem('sthing', fields)),
  gps: (fields) => goTo(fields.map(Number)),
  position([head, ...place]) {
    if (head !== TEXTLINK_TRACE_SCENE) return;
    const link = [head, ...place.map(Number)].join(',');
    if (Number(place[0]) === MEETING_MAP) goToMeeting(link);
    else if (GConst.IS_SPANBATTLE) notices.tip('跨服期间无法传送');
    else textLinks.follow(link);
  },
  operate(_fields, link) {
    if (GConst.IS_SPANBATTLE) notices.tip('跨服期间无法使用此功能');
    else textLinks.follow(link);
  },
  player: ([id, name]) =>
    PopMenuManager.ins().showMenu(null, PopMenuManager.MENU_CHAT, 0, { id: Number(id), name }),
};
chatAnswers[PLAYER_MENU] = chatAnswers.player;

export function followChatLink(href: string): void {
  if (/^https?:\/\//.test(href)) {
    if (!Host.openWeb(href)) notices.tip('无法打开该网页');
    return;
  }
  const link = href.replace(/^event:/, '');
  const [head, ...fields] = link.split(',');
  if (Object.hasOwn(chatAnswers, head)) chatAnswers[head](fields, link);
}
