import { GConst } from '../../../../core/GConst';
import { serverNow } from '../../../../core/serverDate';
import { clockText } from '../../../../core/texts/times';
import { UI_BossTarget } from '../../../../gen/Main';
import type { BossRow } from '../../../../model/boss/records';
import { BattleBossModel } from '../BattleBossModel';

/** Pages of a row: with the number of living bosses, or with the time until the boss revives. */
const Page = { alive: 0, dead: 1 } as const;

/** A row of `BossListPanel`: a kind of boss on the present map. */
export class BossTargetItem extends UI_BossTarget {
  /**
   * Shows the branded boss that the player has on a map of his own. `left` is the number of seconds until the boss
   * revives; −1 while it is alive.
   */
  setOwn(name: string, left: number): void {
    this.m_bossname.text = name;
    this.m_c1.selectedIndex = left < 0 ? Page.alive : Page.dead;
    this.m_count.text = '剩余：1只';
    this.m_timeTxt.text = left > 0 ? clockText(left) : '';
  }

  setData(boss: BossRow): void {
    const model = BattleBossModel.ins();
    const map = GConst.curSceneId;
    const count = model.countOn(map, boss);
    const birth = model.getBossKills(boss.creatureId).find((kill) => kill.map === map)?.birth ?? 0;
    this.m_bossname.text = boss.listName;
    const isKnown = model.hasCounts(map);
    this.m_c1.selectedIndex = isKnown && count === 0 ? Page.dead : Page.alive;
    this.m_count.text = isKnown ? `剩余：${count}只` : '';
    this.m_timeTxt.text = clockText(Math.max(birth - serverNow(), 0));
  }
}

declare module '../../../../toolkit/Extensions' {
  interface Extensions {
    [UI_BossTarget.URL]: BossTargetItem;
  }
}
