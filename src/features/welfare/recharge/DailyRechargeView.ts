import { ActivityEvent } from '../../../core/events/ActivityEvent';
import { DailyRechargeEvent } from '../../../core/events/DailyRechargeEvent';
import { GConst } from '../../../core/GConst';
import { ResUrl } from '../../../core/ResUrl';
import { BaseView } from '../../../core/windows/BaseView';
import { DailyChargeBinder, type UI_Button1, UI_DailyRechargeView } from '../../../gen/DailyCharge';
import { ActivityModel } from '../../../model/day/ActivityModel';
import { PlatHelper } from '../../../model/platform/PlatHelper';
import { ButtonLight, showButtonLight } from '../../../ui/exhibits/buttonLight';
import { flyListitemToPackage, showRewards } from '../../../ui/rewards';
import { DailyRechargeModel, type DailyRechargeRow, TierState } from './DailyRechargeModel';
import { DailyRechargeService } from './DailyRechargeService';

/** Value of `shown` when the window shows no reward. */
const NONE = -1;
/** Milliseconds between a claim and the change to the next reward. */
const CLAIMED_MS = 1000;

const model = () => DailyRechargeModel.ins();
const pictureOf = (name: string) => ResUrl.getUiImageUrl(name, 'dailycharge');
const ingotsToYuan = (ingots: number) => ingots / GConst.YUAN_BAO_BI_LI;

/** The window with the rewards for the amount that the player pays today. */
export class DailyRechargeView extends BaseView<UI_DailyRechargeView> {
  /** Today's rewards, lowest amount first. */
  private rows: readonly DailyRechargeRow[] = [];
  /** Index of the shown reward. */
  private shown = NONE;
  /** True for a moment after the player has claimed the shown reward, until the next reward is shown. */
  private isJustClaimed = false;

  constructor() {
    super(UI_DailyRechargeView);
    this.modal = true;
    DailyChargeBinder.bindAll();
  }

  override InitUI(): void {
    const { m_list1, m_btnLeft, m_btnRight, m_btnRecharge, m_btnGain } = this.view;
    m_list1.itemRenderer = (i, button) => fillButton(button, this.rows[i]);
    m_list1.listen('clickItem', this, ({ index }) => this.showReward(index));
    m_btnLeft.onClick(this, () => this.showReward(this.shown - 1));
    m_btnRight.onClick(this, () => this.showReward(this.shown + 1));
    m_btnRecharge.onClick(this, () => PlatHelper.ins().openRecharge());
    m_btnGain.onClick(this, () => this.claim());
    this.center(true);
  }

  override onShown(): void {
    this.scope.on(ActivityEvent.GET_MY_MONEY, this.draw);
    this.scope.on(DailyRechargeEvent.SHOW_ANI, this.onClaimed);
    this.scope.on(DailyRechargeEvent.GET_DAILY_RECHARGE_DATA, this.onRewardsChanged);
    this.isJustClaimed = false;
    this.showFirstUnclaimed();
  }

  private onRewardsChanged(): void {
    if (this.isJustClaimed) this.draw();
    else this.showFirstUnclaimed();
  }

  /** Shows the first reward that the player hasn't claimed. If he has claimed all, shows the last one. */
  private showFirstUnclaimed(): void {
    this.rows = model().getDailyRechargeCfg();
    const unclaimed = this.rows.findIndex((row) => model().stateOf(row) !== TierState.claimed);
    this.showReward(unclaimed < 0 ? this.rows.length - 1 : unclaimed);
  }

  private showReward(index: number): void {
    if (!this.rows[index]) return;
    this.shown = index;
    this.draw();
    this.view.m_list1.selectedIndex = index;
    this.view.m_list1.scrollTo(index, { animated: true });
  }

  private draw(): void {
    const { view, rows, shown } = this;
    const row = rows[shown];
    view.m_list1.numItems = rows.length;
    view.m_btnLeft.enabled = shown > 0;
    view.m_btnRight.enabled = shown < rows.length - 1;
    const rechargedToday = Math.max(ActivityModel.ins().todayMoney, 0);
    view.m_txtCharge.text = `${Math.floor(ingotsToYuan(rechargedToday))}元`;
    if (!row) return;
    const state = model().stateOf(row);
    const missing = Math.max(Math.ceil(ingotsToYuan(row.rmb - rechargedToday)), 0);
    view.m_c1.selectedIndex = state;
    view.m_txtNeed.text = `${missing}`;
    view.m_loader2.url = pictureOf(row.posterPic);
    showRewards(view.m_list2, row.items);
    showButtonLight(view.m_btnGain, state === TierState.due, ButtonLight.large);
  }

  private claim(): void {
    const row = this.rows[this.shown];
    if (row) DailyRechargeService.ins().claimToday(row.id);
  }

  /** The server has confirmed a claim: the reward flies to the bag, and the next reward is shown after a moment. */
  private onClaimed(id: number): void {
    const row = this.rows[this.shown];
    if (row?.id !== id) return;
    flyListitemToPackage(this.view.m_list2, row.items);
    this.isJustClaimed = true;
    this.scope.once(CLAIMED_MS, this.showNext);
  }

  private showNext(): void {
    const row = this.rows[this.shown];
    this.isJustClaimed = false;
    // If the player has selected another reward in the meantime, keep it.
    if (row && model().stateOf(row) === TierState.claimed) this.showFirstUnclaimed();
  }
}

function fillButton(button: UI_Button1, row: DailyRechargeRow): void {
  button.m_c1.selectedIndex = model().stateOf(row);
  button.m_load1.url = pictureOf(row.greaPic);
  button.title = `${ingotsToYuan(row.rmb)}元`;
}
