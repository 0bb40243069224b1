import { ColorConst } from '../../../core/ColorConst';
import { UI_rankItem } from '../../../gen/ServerStart';
import { showRewards } from '../../../ui/rewards';
import { ServerStartActModel } from './ServerStartActModel';

/** Number of places with a medal. Each has a page of its own, and all later places share one. */
const MEDALS = 3;

/** A place of a ranking race: the player who holds it and his reward, or the condition for an empty place. */
export class RankItem extends UI_rankItem {
  /** Shows a place of the ranking. `place` is 1 for the first. */
  setPlace(place: number): void {
    const { rankings } = ServerStartActModel.ins();
    const { prizes, race } = rankings;
    const prize = prizes[Math.min(place, prizes.length) - 1];
    const holder = rankings.playerAt(place);
    const condition = `上榜条件：<font color='${ColorConst.UI_GREEN}'>${prize?.num ?? 0}${race.unit}</font>`;
    this.m_c1.selectedIndex = Math.min(place - 1, MEDALS);
    this.m_rankText.text = `第${place}名`;
    this.m_name.text = holder?.name || '虚位以待';
    this.m_conText.text = holder ? (prize?.awardText ?? '').replace('%u', holder.num) : condition;
    showRewards(this.m_rankReward, prize?.reward ?? []);
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_rankItem.URL]: RankItem;
  }
}
