import { ConfigData } from '../../../core/ConfigData';
import type { UIAvatar } from '../../../figures/avatar/UIAvatar';
import { PoolAnimation } from '../../../figures/PoolAnimation';
import { UI_PlayItem } from '../../../gen/Team';
import type { TeamMemberVo } from './records';

const Page = { empty: 0, member: 1, captain: 2 } as const;

/** A place in the own team, with who stands there. */
export class PlayItem extends UI_PlayItem {
  declare data: TeamMemberVo | null;
  private avatar: UIAvatar | null = null;

  setData(member: TeamMemberVo | null): void {
    this.data = member;
    this.clearFigure();
    if (!member) {
      this.m_c1.selectedIndex = Page.empty;
      return;
    }
    this.m_c1.selectedIndex = member.isleader ? Page.captain : Page.member;
    this.m_mapname.text = ConfigData.ins.WorldMapInfo[member.mapId]?.areaName ?? '';
    this.m_playName.text = member.name;
    this.m_lv.text = `${member.level}级`;
    this.m_txtPower.text = `${member.attack}`;
    this.showFigure(member);
  }

  protected override onConstruct(): void {
    this.data = null;
    this.listen('hidden', this, this.clearFigure);
  }

  private showFigure({ clothtid, swordid, dragonid, shieldid, hatid }: TeamMemberVo): void {
    const avatar = PoolAnimation.createUIAvatar();
    this.avatar = avatar;
    this.m_model.node = avatar;
    avatar.setClothId(clothtid);
    avatar.setWeaponId(swordid);
    avatar.setDragonId(dragonid || -1);
    avatar.setShieldId(shieldid);
    avatar.setHatId(hatid);
  }

  private clearFigure(): void {
    this.m_model.node = null;
    this.avatar?.recycle();
    this.avatar = null;
  }
}
