import { CrossEvent } from '../../../../core/events/CrossEvent';
import { Lang } from '../../../../core/texts/Lang';
import { wholeNumberText } from '../../../../core/texts/numbers';
import { Panel } from '../../../../core/windows/Panel';
import { UI_YaoShenPage, type UI_YaoShenPlace } from '../../../../gen/Main';
import { itemOf } from '../../../../model/item/SItem';
import { CrossModel } from '../CrossModel';
import { rewardThreshold } from './rewardThreshold';

/** Number of rows in the ranking. The last one stands for place 21 and all later places, which get the same reward. */
const ROWS = 21;
/** Number of places that have a medal. */
const MEDALS = 3;
/** Colours of the player's own damage: enough for a reward, or too low. */
const DamageColor = { enough: '00ff00', tooLow: 'ff0000' } as const;

/** The panel beside the fight with the demon god: the damage ranking, and how much damage a reward needs. */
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
    const needed = Math.trunc((this.highestDamage * rewardThreshold()) / 100);
    const colour = myhurtValue >= needed ? DamageColor.enough : DamageColor.tooLow;
    this.m_rewarded.text = Lang.get('Auction_8', hasRewardNum);
    this.m_own.text = Lang.get('Auction_9', colour, wholeNumberText(myhurtValue), wholeNumberText(needed));
    this.m_rank.text = Lang.get('Auction_10', myRank || '未上榜');
    this.m_list.numItems = ROWS;
  }

  private get highestDamage(): number {
    return CrossModel.ins().hurtList[0]?.value ?? 0;
  }

  private showPlace(index: number, row: UI_YaoShenPlace): void {
    const rank = index + 1;
    const isLastRow = rank === ROWS;
    const player = CrossModel.ins().hurtList[index];
    row.m_medal.selectedIndex = rank <= MEDALS ? rank : 0;
    row.m_rank.text = isLastRow ? `${ROWS}-999` : `${rank}`;
    const nameOfEmptyPlace = isLastRow ? '' : '虚位以待';
    row.m_name.text = player?.name ?? nameOfEmptyPlace;
    row.m_value.text = player ? wholeNumberText(player.value) : '';
    this.showBars(row, player?.value);
    const [reward = 0, count = 0, bind = 0] = CrossModel.ins().getRankRewardByRank(rank)?.item ?? [];
    row.m_item.setData(reward ? itemOf(reward, 1, bind) : null);
    row.m_count.text = count > 1 ? `${count}` : '';
  }

  /**
   * Shows the damage as a bar. A second bar, as long as the damage that a reward needs, shows that the player has done
   * enough. `damage` is undefined for an empty place.
   */
  private showBars(row: UI_YaoShenPlace, damage: number | undefined): void {
    const threshold = rewardThreshold() / 100;
    const share = damage !== undefined && this.highestDamage > 0 ? damage / this.highestDamage : 0;
    row.m_bar.visible = damage !== undefined;
    row.m_bar.width = Math.trunc(share * row.width);
    row.m_earned.visible = damage !== undefined && share >= threshold;
    row.m_earned.width = Math.trunc(threshold * row.width);
  }
}

declare module '../../../../toolkit/Extensions' {
  interface Extensions {
    [UI_YaoShenPage.URL]: YaoShenPage;
  }
}
