import { ConfigData } from '../../../core/ConfigData';
import { type DrawReward, HeroDrawEvent } from '../../../core/events/HeroDrawEvent';
import { TimerManager } from '../../../core/TimerManager';
import { BaseView, PackageSource } from '../../../core/windows/BaseView';
import { BagBinder, UI_HuanHeroCard } from '../../../gen/Bag';
import { TipManager } from '../../../ui/tips/TipManager';
import { DrawnList } from './DrawnList';
import { DrawService } from './DrawService';

const CHECK_FRAMES = 2;
const CHANGE_MS = 100;
const SHATTERS = 17;

/** What the card of a companion turns into when the player has that one already. */
function shardsOf(item: number): readonly [companion: number, ...into: DrawReward] | null {
  const params = ConfigData.ins().ItemCfg[item]?.useParams?.map(Number) ?? [];
  const [companion, shard, count] = params;
  return params.length >= 3 ? [companion, shard, count] : null;
}

/** Lists what a draw has brought; cards of companions that are there already turn into something else. */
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
    this.scope.on(HeroDrawEvent.UPDATE_DRAW_REWARD_SHOW, this.present);
    this.present((this.data as readonly DrawReward[] | null) ?? []);
  }

  override onResize(): void {
    this.fillStage();
  }

  override onHide(): void {
    TimerManager.clearAll(this);
    this.list.show([]);
  }

  private present(rewards: readonly DrawReward[]): void {
    TimerManager.clearAll(this);
    this.draw(rewards);
    TimerManager.frameOnce(CHECK_FRAMES, this, this.shatter);
  }

  private draw(rewards: readonly DrawReward[]): void {
    this.rewards = rewards;
    this.list.show(rewards);
  }

  private shatter(): void {
    // Whoever came with this very draw is new once only.
    const owned = new Set(DrawService.ins().ownedBefore);
    const changed = this.rewards.map((reward, i) => {
      const shards = shardsOf(reward[0]);
      if (!shards) return reward;
      const [companion, shard, count] = shards;
      if (!owned.has(companion)) {
        owned.add(companion);
        return reward;
      }
      this.list.getCell(i)?.showGridEff(SHATTERS);
      return [shard, count] as const;
    });
    if (changed.some((reward, i) => reward !== this.rewards[i]))
      TimerManager.once(CHANGE_MS, this, this.draw, [changed]);
  }
}
