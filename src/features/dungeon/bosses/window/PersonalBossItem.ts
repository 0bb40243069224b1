import { ResUrl } from '../../../../core/ResUrl';
import { UI_personBtn } from '../../../../gen/BossFight';
import { type BossPersonRow, PersonalBossModel } from '../../../../model/boss/PersonalBossModel';

/** An entry in the list of the bosses that each player fights alone. */
export class PersonalBossItem extends UI_personBtn {
  setData(boss: BossPersonRow): void {
    this.icon = ResUrl.getImageUrl(boss.mod);
    this.m_level.text = `${boss.level}级`;
    this.m_level1.text = `${boss.level}级`;
    this.m_c1.selectedIndex = PersonalBossModel.ins().isOpen(boss) ? 1 : 0;
  }
}

declare module '../../../../toolkit/Extensions' {
  interface Extensions {
    [UI_personBtn.URL]: PersonalBossItem;
  }
}
