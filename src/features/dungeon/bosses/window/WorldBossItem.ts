import { ResUrl } from '../../../../core/ResUrl';
import { serverNow } from '../../../../core/serverDate';
import { filledUnitsText } from '../../../../core/texts/times';
import { UI_worldBtn } from '../../../../gen/BossFight';
import { type BossWorldRow, WorldBossModel } from '../../../../model/boss/WorldBossModel';

/** Pages of an entry: the player may not fight the boss yet, the boss is alive, or it is dead. */
const Page = { locked: 0, alive: 1, dead: 2 } as const;

/** An entry in the list of world bosses. For a dead boss it shows when the boss revives. */
export class WorldBossItem extends UI_worldBtn {
  setData(boss: BossWorldRow): void {
    const model = WorldBossModel.ins();
    const returnsAt = model.returnsAt(boss);
    this.icon = ResUrl.getImageUrl(boss.mod);
    this.m_level.text = `${boss.grade}级`;
    this.m_level1.text = `${boss.grade}级`;
    if (!model.isOpen(boss)) this.m_c1.selectedIndex = Page.locked;
    else this.m_c1.selectedIndex = returnsAt ? Page.dead : Page.alive;
    this.m_reTime.text = returnsAt ? filledUnitsText(returnsAt - serverNow()) : '';
  }
}

declare module '../../../../toolkit/Extensions' {
  interface Extensions {
    [UI_worldBtn.URL]: WorldBossItem;
  }
}
