import { CrossEvent } from '../../../../core/events/CrossEvent';
import { Lang } from '../../../../core/texts/Lang';
import { wholeNumberText } from '../../../../core/texts/numbers';
import { Panel } from '../../../../core/windows/Panel';
import { UI_YaoShenPage, type UI_YaoShenPlace } from '../../../../gen/Main';
import { itemOf } from '../../../../model/item/SItem';
import type { UiObject } from '../../../../toolkit';
import type { ItemGrid } from '../../../../ui/cells/ItemGrid';
import { CrossModel } from '../CrossModel';
import { threshold } from './threshold';

/** Places with a reward of their own; the last stands for all after them. */
const PLACES = 21;
const [ENOUGH, SHORT] = ['00ff00', 'ff0000'];

/** Beside the fight with the demon god: who has done the most to him, and who earns a reward. */
export class YaoShenPage extends Panel(UI_YaoShenPage) {
  protected override onConstruct(): void {
    super.onConstruct();
    this.m_list.renderOwner = this;
    this.m_list.itemRenderer = this.showPlace;
  }

  override onShown(): void {
    this.scope.on(CrossEvent.UPDATE_YAOSHENG_RANK, this.upYaoShen);
    this.upYaoShen();
  }

  upYaoShen(): void {
    const { hasRewardNum, myhurtValue, myRank } = CrossModel.ins();
    const needed = Math.trunc((this.highest * threshold()) / 100);
    const colour = myhurtValue >= needed ? ENOUGH : SHORT;
    this.m_rewarded.text = Lang.get('Auction_8', hasRewardNum);
    this.m_own.text = Lang.get('Auction_9', colour, wholeNumberText(myhurtValue), wholeNumberText(needed));
    this.m_rank.text = Lang.get('Auction_10', myRank || '未上榜');
    this.m_list.numItems = PLACES;
  }

  private get highest(): number {
    return CrossModel.ins().hurtList[0]?.value ?? 0;
  }

  private showPlace(index: number, item: UiObject): void {
    const place = item as UI_YaoShenPlace;
    const rank = index + 1;
    const isRest = rank === PLACES;
    const hurt = CrossModel.ins().hurtList[index];
    const share = hurt && this.highest > 0 ? hurt.value / this.highest : 0;
    place.m_medal.selectedIndex = rank <= 3 ? rank : 0;
    place.m_rank.text = isRest ? `${PLACES}-999` : `${rank}`;
    place.m_name.text = hurt?.name ?? (isRest ? '' : '虚位以待');
    place.m_value.text = hurt ? wholeNumberText(hurt.value) : '';
    const earns = share >= threshold() / 100;
    place.m_bar.visible = hurt !== undefined;
    place.m_bar.width = Math.trunc(share * place.width);
    place.m_earned.visible = hurt !== undefined && earns;
    place.m_earned.width = Math.trunc((threshold() / 100) * place.width);
    const [reward = 0, count = 0, bind = 0] = CrossModel.ins().getRankRewardByRank(rank)?.item ?? [];
    (place.m_item as ItemGrid).setData(reward ? itemOf(reward, 1, bind) : null);
    place.m_count.text = count > 1 ? `${count}` : '';
  }
}
