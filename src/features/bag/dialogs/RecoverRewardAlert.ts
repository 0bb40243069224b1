import { ItemConst } from '../../../core/constants/ItemConst';
import { TimerManager } from '../../../core/TimerManager';
import { Popup } from '../../../core/windows/Popup';
import { BagBinder, UI_RecoverRewardAlert } from '../../../gen/Bag';
import { BagBinderEx } from '../BagBinderEx';

type Reward = readonly [itemId: number, count: number];

/** Time between two steps of the amounts, which grow before the player's eyes. */
const COUNT_UP_MS = 80;
/** Number of steps until an amount is complete. */
const STEPS = 20;
/** Seconds until the pop-up closes by itself when it shows only money. */
const SECONDS = 3;
const SECOND_MS = 1000;
const Page = { items: 0, money: 2 } as const;
/** Pages for the kinds of money that the player gets. */
const Money = { none: -1, gold: 0, diamonds: 1, both: 2 } as const;

/** The amount that the pop-up shows after `steps` more steps, while it counts up from `shown` to `amount`. */
function grow(shown: number, amount: number, steps: number): number {
  const step = Math.max(Math.trunc(amount / STEPS), 1);
  return Math.min(shown + step * steps, amount);
}

/** Shows what the player gets for recycled equipment. If it is only money, the pop-up closes by itself. */
export class RecoverRewardAlert extends Popup<UI_RecoverRewardAlert> {
  /** The rewards without the money. */
  private _reward: Reward[] = [];
  private coin = 0;
  private diamond = 0;
  /** The amounts that are shown now. They grow until they reach `coin` and `diamond`. */
  private coinShow = 0;
  private diamondShow = 0;
  /** Seconds until the pop-up closes. */
  private hasTimers = SECONDS;

  constructor() {
    super(UI_RecoverRewardAlert);
    BagBinder.bindAll();
    BagBinderEx.bindAll();
  }

  override InitUI(): void {
    this.view.m_list.itemRenderer = (i, cell) => cell.setData(...this._reward[i]);
  }

  /** Sets the rewards. Call `show` afterwards. */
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
    const { view } = this;
    const hasItems = this._reward.length > 0;
    view.m_c1.selectedIndex = hasItems ? Page.items : Page.money;
    view.m_c2.selectedIndex = this.getMoneyPage();
    view.m_list.numItems = this._reward.length;
    this.coinShow = 0;
    this.diamondShow = 0;
    this.showAmounts();
    TimerManager.loop(COUNT_UP_MS, this, this.countUp);
    this.hasTimers = SECONDS;
    view.m_timeTxt.text = `${SECONDS}`;
    TimerManager.clear(this, this.countDown);
    if (!hasItems) TimerManager.loop(SECOND_MS, this, this.countDown);
  }

  private getMoneyPage(): number {
    if (this.coin > 0) return this.diamond > 0 ? Money.both : Money.gold;
    return this.diamond > 0 ? Money.diamonds : Money.none;
  }

  private showAmounts(): void {
    this.view.m_coinText.text = `${this.coinShow}`;
    this.view.m_diamondText.text = `${this.diamondShow}`;
  }

  /** `turns` is above 1 when the page was too slow to call the timer each time. */
  private countUp(turns = 1): void {
    this.coinShow = grow(this.coinShow, this.coin, turns);
    this.diamondShow = grow(this.diamondShow, this.diamond, turns);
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
