import { GConst } from '../../../../core/GConst';
import { serverNow } from '../../../../core/serverDate';
import { clockText } from '../../../../core/texts/times';
import { UI_BossTarget } from '../../../../gen/Main';
import type { BossRow } from '../../../../model/boss/records';
import { BattleBossModel } from '../BattleBossModel';

const [ALIVE, WAITING] = [0, 1];

/** A kind of boss on the map: how many live, or when it returns. */
export class BossTargetItem extends UI_BossTarget {
  /** The branded boss that the player has for himself on its map; a time that has passed isn't shown. */
  setOwn(name: string, left: number): void {
    this.m_bossname.text = name;
    this.m_c1.selectedIndex = left < 0 ? ALIVE : WAITING;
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
    this.m_c1.selectedIndex = isKnown && count === 0 ? WAITING : ALIVE;
    this.m_count.text = isKnown ? `剩余：${count}只` : '';
    this.m_timeTxt.text = clockText(Math.max(birth - serverNow(), 0));
  }
}
