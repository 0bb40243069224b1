import { ConfigData } from '../../../core/ConfigData';
import { Scope } from '../../../core/Scope';
import { HtmlText } from '../../../core/texts/HtmlText';
import { dateText } from '../../../core/texts/times';
import { type UI_FoeItem, UI_FoeList } from '../../../gen/Email';
import { escapeMarkup } from '../../../toolkit';
import { FriendEvent } from './FriendEvent';
import { FriendModel } from './FriendModel';
import type { KillPlayInfo } from './KillPlayInfo';

const PLACE_COLOUR = '#5cac54';
const KILLER_COLOUR = '#f0d04f';
/** Shown instead of a map's name if the map no longer exists. Records of deaths may be older than the present maps. */
const UNKNOWN_PLACE = '未知之地';

/** Says where the own player was killed, and by whom. */
export function killText({ mapid, pname }: KillPlayInfo): string {
  const place = ConfigData.ins().WorldMapInfo[mapid]?.areaName ?? UNKNOWN_PLACE;
  const killer = HtmlText.createColor(escapeMarkup(pname), KILLER_COLOUR);
  return `你在${HtmlText.createColor(place, PLACE_COLOUR)}被${killer}击杀`;
}

/** The list of the own player's deaths: who killed him, where and when. */
export class FoeListView extends UI_FoeList {
  private readonly scope = new Scope(this);

  show(): void {
    this.scope.on(FriendEvent.GET_KILL_INFO, this.draw);
    this.draw();
  }

  hide(): void {
    this.scope.release();
  }

  protected override onConstruct(): void {
    this.m_list.itemRenderer = (i, cell) => this.showKill(FriendModel.ins().killInfo[i], cell);
  }

  private showKill(kill: KillPlayInfo, row: UI_FoeItem): void {
    row.m_desc.text = killText(kill);
    row.m_time.text = dateText(kill.time);
  }

  private draw(): void {
    const { length } = FriendModel.ins().killInfo;
    this.m_c1.selectedIndex = length > 0 ? 1 : 0;
    this.m_list.numItems = length;
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_FoeList.URL]: FoeListView;
  }
}
