import { ItemConst } from '../../../core/constants/ItemConst';
import { TimerManager } from '../../../core/TimerManager';
import { Popup } from '../../../core/windows/Popup';
import { BagBinder, UI_RecoverRewardAlert } from '../../../gen/Bag';
import { BagBinderEx } from '../BagBinderEx';
import type { RecRewardNode } from '../RecRewardNode';

type Reward = readonly [itemId: number, count: number];

const COUNT_UP_MS = 80;
/** An amount is counted up in about so many steps. */
const STEPS = 20;
const SECONDS = 3;
const Page = { items: 0, money: 2 } as const;

const grown = (shown: number, amount: number, steps: number) =>
  Math.min(shown + Math.max(Math.trunc(amount / STEPS), 1) * steps, amount);

/** Shows what a recycling brought; money alone goes by itself. */
export class RecoverRewardAlert extends Popup<UI_RecoverRewardAlert> {
  private _reward: Reward[] = [];
  private coin = 0;
  private diamond = 0;
  private coinShow = 0;
  private diamondShow = 0;
  private hasTimers = SECONDS;

  constructor() {
    super(UI_RecoverRewardAlert);
    BagBinder.bindAll();
    BagBinderEx.bindAll();
  }

  override InitUI(): void {
    this.view.m_list.itemRenderer = (i, cell) => (cell as RecRewardNode).setData(...this._reward[i]);
  }

  upRecReward(rewards: readonly Reward[]): void {
    const amountOf = (money: number) => rewards.find(([id]) => id === money)?.[1] ?? 0;
    this.coin = amountOf(ItemConst.JIN_BI);
    this.diamond = amountOf(ItemConst.DIAMOND);
    this._reward = rewards.filter(([id]) => id !== ItemConst.JIN_BI && id !== ItemConst.DIAMOND);
    if (this.view && this.isShowing) this.fill();
  }

  override onHide(): void {
    this._reward = [];
    this.view.m_list.numItems = 0;
    TimerManager.clear(this, this.countUp);
    TimerManager.clear(this, this.countDown);
  }

  protected override fill(): void {
    const { coin, diamond, view } = this;
    const hasItems = this._reward.length > 0;
    view.m_c1.selectedIndex = hasItems ? Page.items : Page.money;
    view.m_c2.selectedIndex = coin > 0 && diamond > 0 ? 2 : coin > 0 ? 0 : diamond > 0 ? 1 : -1;
    view.m_list.numItems = this._reward.length;
    this.coinShow = this.diamondShow = 0;
    this.showAmounts();
    TimerManager.loop(COUNT_UP_MS, this, this.countUp);
    this.hasTimers = SECONDS;
    view.m_timeTxt.text = `${SECONDS}`;
    TimerManager.clear(this, this.countDown);
    if (!hasItems) TimerManager.loop(1000, this, this.countDown);
  }

  private showAmounts(): void {
    this.view.m_coinText.text = `${this.coinShow}`;
    this.view.m_diamondText.text = `${this.diamondShow}`;
  }

  private countUp(turns = 1): void {
    this.coinShow = grown(this.coinShow, this.coin, turns);
    this.diamondShow = grown(this.diamondShow, this.diamond, turns);
    this.showAmounts();
    if (this.coinShow === this.coin && this.diamondShow === this.diamond)
      TimerManager.clear(this, this.countUp);
  }

  private countDown(turns = 1): void {
    this.hasTimers -= turns;
    this.view.m_timeTxt.text = this.hasTimers > 0 ? `${this.hasTimers}` : '已结束';
    if (this.hasTimers <= 0) this.hideImmediately();
  }
}
