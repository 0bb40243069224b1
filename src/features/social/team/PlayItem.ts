import { ConfigData } from '../../../core/ConfigData';
import { UI_PlayItem } from '../../../gen/Team';
import type { TeamMemberVo } from '../../../model/team/records';
import { playerLook, UiFigure } from '../../../ui/exhibits/UiFigure';

/** The looks of a place in the team. */
const Page = { free: 0, member: 1, captain: 2 } as const;

/** One place in the own team. It shows the member's figure, or a button to invite a player. */
export class PlayItem extends UI_PlayItem {
  declare data: TeamMemberVo | null;
  private figure!: UiFigure;

  /** Shows a member of the team. With null, shows a free place. */
  setData(member: TeamMemberVo | null): void {
    this.data = member;
    if (!member) {
      this.figure.clear();
      this.m_c1.selectedIndex = Page.free;
      return;
    }
    this.m_c1.selectedIndex = member.isleader ? Page.captain : Page.member;
    this.m_mapname.text = ConfigData.ins().WorldMapInfo[member.mapId]?.areaName ?? '';
    this.m_playName.text = member.name;
    this.m_lv.text = `${member.level}级`;
    this.m_txtPower.text = `${member.attack}`;
    this.figure.show(playerLook(member));
  }

  protected override onConstruct(): void {
    this.data = null;
    this.figure = new UiFigure(this.m_model);
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_PlayItem.URL]: PlayItem;
  }
}
