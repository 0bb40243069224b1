import { ResUrl } from '../../../../core/ResUrl';
import { serverNow } from '../../../../core/serverDate';
import { filledUnitsText } from '../../../../core/texts/times';
import { UI_worldBtn } from '../../../../gen/BossFight';
import { type BossWorldRow, WorldBossModel } from '../../../../model/boss/WorldBossModel';

const State = { locked: 0, open: 1, dead: 2 } as const;

/** A boss whom all fight together, in the list of them; a dead one says when it returns. */
export class WorldBossItem extends UI_worldBtn {
  setData(boss: BossWorldRow): void {
    const model = WorldBossModel.ins();
    const returnsAt = model.returnsAt(boss);
    this.icon = ResUrl.getImageUrl(boss.mod);
    this.m_level.text = this.m_level1.text = `${boss.grade}级`;
    this.m_c1.selectedIndex = !model.isOpen(boss) ? State.locked : returnsAt ? State.dead : State.open;
    this.m_reTime.text = returnsAt ? filledUnitsText(returnsAt - serverNow()) : '';
  }
}
