import { Logger } from '../../../../core/Logger';
import { UI_RaleEntryBtn } from '../../../../gen/BossFight';
import type { BossFightMapRow } from '../../../../model/boss/records';
import { BattleBossModel } from '../BattleBossModel';

const [MET, UNMET] = ['#5cac54', '#FF2222'];

/** A map on which a boss lives. */
export class RaleEntryItem extends UI_RaleEntryBtn {
  setData({ mapId, name, level }: BossFightMapRow, count: number, boss: number): void {
    const model = BattleBossModel.ins();
    if (!model.getBossDataByBossID(boss)) {
      Logger.error(`BOSS属性配置表里面没有bossId: ${boss}`);
      return;
    }
    this.m_txt1.text = name;
    this.m_txt2.text = level;
    this.m_txt2.color = model.canEnter(mapId) ? MET : UNMET;
    this.m_txt3.text = `(${count}只)`;
  }
}
