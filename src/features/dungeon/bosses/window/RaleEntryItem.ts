import { Logger } from '../../../../core/Logger';
import { UI_RaleEntryBtn } from '../../../../gen/BossFight';
import type { BossFightMapRow } from '../../../../model/boss/records';
import { BattleBossModel } from '../BattleBossModel';

/** Colour of the level if the player may enter the map. */
const MET = '#5cac54';
/** Colour of the level if the player may not enter the map. */
const UNMET = '#FF2222';

/** An entry in the list of maps on which a boss appears. */
export class RaleEntryItem extends UI_RaleEntryBtn {
  /** `count` is the number of living bosses, and `boss` the id of the boss. */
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

declare module '../../../../toolkit/Extensions' {
  interface Extensions {
    [UI_RaleEntryBtn.URL]: RaleEntryItem;
  }
}
