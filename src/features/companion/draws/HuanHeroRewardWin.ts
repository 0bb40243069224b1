import { ConfigData } from '../../../core/ConfigData';
import { type DrawReward, HeroDrawEvent } from '../../../core/events/HeroDrawEvent';
import { TimerManager } from '../../../core/TimerManager';
import { BaseView, PackageSource } from '../../../core/windows/BaseView';
import { BagBinder, UI_HuanHeroCard } from '../../../gen/Bag';
import { TipManager } from '../../../ui/tips/TipManager';
import { DrawnList } from './DrawnList';
import { DrawService } from './DrawService';

/** Frames between the list's first appearance and the exchange of the cards. */
const EXCHANGE_FRAMES = 2;
/** Milliseconds from the start of the exchange effect until the new items appear. */
const CHANGE_MS = 100;
/** Id of the effect that plays over a card while it is exchanged. */
const EXCHANGE_EFFECT = 17;

interface Exchange {
  /** The companion that the card brings. */
  companion: number;
  /** The items that replace the card of a companion that the player already has. */
  into: DrawReward;
}

/** Describes the exchange of a companion's card; null for other items. */
function exchangeOf(item: number): Exchange | null {
  const params = ConfigData.ins().ItemCfg[item]?.useParams?.map(Number) ?? [];
  if (params.length < 3) return null;
  const [companion, shard, count] = params;
  return { companion, into: [shard, count] };
}

/**
 * Lists the items that a draw has brought. Cards of companions that the player already has turn into other items before
 * his eyes.
 */
export class HuanHeroRewardWin extends BaseView<UI_HuanHeroCard> {
  private rewards: readonly DrawReward[] = [];
  private list!: DrawnList;

  constructor() {
    super(UI_HuanHeroCard);
    this.addSource(new PackageSource('HeroDraw'));
    this.modal = true;
    this.isClearRes = false;
    BagBinder.bindAll();
  }

  override InitUI(): void {
    this.list = new DrawnList(this.view.m_rewardList, (id) => TipManager.ins().alertHuanTips(id));
    this.view.m_confirmBtn.onClick(this, this.hideImmediately);
  }

  override onShown(): void {
    this.fillStage();
    this.scope.on(HeroDrawEvent.UPDATE_DRAW_REWARD_SHOW, this.showDraw);
    this.showDraw((this.data as readonly DrawReward[] | null) ?? []);
  }

  override onResize(): void {
    this.fillStage();
  }

  override onHide(): void {
    TimerManager.clearAll(this);
    this.list.show([]);
  }

  /** Shows the items of a draw as they were drawn, and exchanges the cards a moment later. */
  private showDraw(rewards: readonly DrawReward[]): void {
    TimerManager.clearAll(this);
    this.showRewards(rewards);
    TimerManager.frameOnce(EXCHANGE_FRAMES, this, this.exchangeCards);
  }

  private showRewards(rewards: readonly DrawReward[]): void {
    this.rewards = rewards;
    this.list.show(rewards);
  }

  /** Exchanges the cards of companions that the player had before, or that are in the list a second time. */
  private exchangeCards(): void {
    const owned = new Set(DrawService.ins().ownedBefore);
    const rewards = [...this.rewards];
    let isChanged = false;
    for (const [i, [item]] of this.rewards.entries()) {
      const exchange = exchangeOf(item);
      if (!exchange) continue;
      if (!owned.has(exchange.companion)) {
        owned.add(exchange.companion);
        continue;
      }
      this.list.getCell(i)?.showGridEff(EXCHANGE_EFFECT);
      rewards[i] = exchange.into;
      isChanged = true;
    }
    if (isChanged) TimerManager.once(CHANGE_MS, this, this.showRewards, [rewards]);
  }
}
