import { ColorConst } from '../../../core/ColorConst';
import { UI_rankItem } from '../../../gen/ServerStart';
import { showRewards } from '../../../ui/rewards';
import { ServerStartActModel } from './ServerStartActModel';

const MEDALS = 3;

/** A place of a ranking: who holds it, or what it takes. */
export class RankItem extends UI_rankItem {
  /** Places count from 1. */
  setPlace(place: number): void {
    const { rankings } = ServerStartActModel.ins();
    const { prizes, race } = rankings;
    const prize = prizes[Math.min(place, prizes.length) - 1];
    const holder = rankings.playerAt(place);
    const needed = `上榜条件：<font color='${ColorConst.UI_GREEN}'>${prize?.num ?? 0}${race.unit}</font>`;
    this.m_c1.selectedIndex = Math.min(place - 1, MEDALS);
    this.m_rankText.text = `第${place}名`;
    this.m_name.text = holder?.name || '虚位以待';
    this.m_conText.text = holder ? (prize?.awardText ?? '').replace('%u', holder.num) : needed;
    showRewards(this.m_rankReward, prize?.reward ?? []);
  }
}
