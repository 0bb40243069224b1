import { ActivityEvent } from '../../../core/events/ActivityEvent';
import { DailyRechargeEvent } from '../../../core/events/DailyRechargeEvent';
import { GConst } from '../../../core/GConst';
import { ResUrl } from '../../../core/ResUrl';
import { BaseView } from '../../../core/windows/BaseView';
import { DailyChargeBinder, type UI_Button1, UI_DailyRechargeView } from '../../../gen/DailyCharge';
import { ActivityModel } from '../../../model/day/ActivityModel';
import { PlatHelper } from '../../../model/platform/PlatHelper';
import type { ItemClick } from '../../../toolkit';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { flyListitemToPackage, showRewards } from '../../../ui/rewards';
import { DailyRechargeModel, type DailyRechargeRow, TierState } from './DailyRechargeModel';
import { DailyRechargeService } from './DailyRechargeService';

const WAITING = 2;
const NONE = -1;
/** A gift that was taken stays so long, before the next one comes in its place. */
const TAKEN_MS = 1000;
const model = () => DailyRechargeModel.ins();
const pictureOf = (name: string) => ResUrl.getUiImageUrl(name, 'dailycharge');
const yuan = (ingots: number) => ingots / GConst.YUAN_BAO_BI_LI;

/** What recharging brings today, a tier for each amount. */
export class DailyRechargeView extends BaseView<UI_DailyRechargeView> {
  private rows: readonly DailyRechargeRow[] = [];
  private chosen = NONE;
  private hasJustTaken = false;

  constructor() {
    super(UI_DailyRechargeView);
    this.modal = true;
    DailyChargeBinder.bindAll();
  }

  override InitUI(): void {
    const { m_list1, m_btnLeft, m_btnRight, m_btnRecharge, m_btnGain } = this.view;
    m_list1.itemRenderer = (i, node) => this.showTier(node as UI_Button1, this.rows[i]);
    m_list1.listen<ItemClick>('clickItem', this, ({ index }) => this.choose(index));
    m_btnLeft.onClick(this, () => this.choose(this.chosen - 1));
    m_btnRight.onClick(this, () => this.choose(this.chosen + 1));
    const recharge = () => PlatHelper.ins().openRecharge();
    const claim = () => {
      const row = this.rows[this.chosen];
      if (row) DailyRechargeService.ins().claimToday(row.id);
    };
    m_btnRecharge.onClick(this, recharge);
    m_btnGain.onClick(this, claim);
    this.center(true);
  }

  override onShown(): void {
    this.scope.on(ActivityEvent.GET_MY_MONEY, this.draw);
    this.scope.on(DailyRechargeEvent.SHOW_ANI, this.onTaken);
    this.scope.on(DailyRechargeEvent.GET_DAILY_RECHARGE_DATA, () =>
      this.hasJustTaken ? this.draw() : this.begin(),
    );
    this.hasJustTaken = false;
    this.begin();
  }

  /** Turns to the first tier that isn't taken. */
  private begin(): void {
    this.rows = model().getDailyRechargeCfg();
    const open = this.rows.findIndex((row) => model().stateOf(row) !== TierState.claimed);
    this.choose(open < 0 ? this.rows.length - 1 : open);
  }

  private choose(tier: number): void {
    if (!this.rows[tier]) return;
    this.chosen = tier;
    this.draw();
    this.view.m_list1.selectedIndex = tier;
    this.view.m_list1.scrollTo(tier, { animated: true });
  }

  private draw(): void {
    const { view, rows, chosen } = this;
    const row = rows[chosen];
    view.m_list1.numItems = rows.length;
    view.m_btnLeft.enabled = chosen > 0;
    view.m_btnRight.enabled = chosen < rows.length - 1;
    const today = Math.max(ActivityModel.ins().todayMoney, 0);
    view.m_txtCharge.text = `${Math.floor(yuan(today))}元`;
    if (!row) return;
    const state = model().stateOf(row);
    view.m_c1.selectedIndex = state;
    view.m_txtNeed.text = `${Math.max(Math.ceil(yuan(row.rmb - today)), 0)}`;
    view.m_loader2.url = pictureOf(row.posterPic);
    showRewards(view.m_list2, row.items);
    const { m_btnGain: button } = view;
    if (state === TierState.due)
      UiEffect.at(button).loop(WAITING, { x: button.width / 2, y: button.height / 2 });
    else UiEffect.at(button).clear();
  }

  private showTier(button: UI_Button1, row: DailyRechargeRow): void {
    button.m_c1.selectedIndex = model().stateOf(row);
    button.m_load1.url = pictureOf(row.greaPic);
    button.title = `${yuan(row.rmb)}元`;
  }

  private onTaken(id: number): void {
    const row = this.rows[this.chosen];
    if (row?.id !== id) return;
    flyListitemToPackage(this.view.m_list2, row.items);
    this.hasJustTaken = true;
    this.scope.once(TAKEN_MS, this.goOn);
  }

  /** The player may have turned to another tier meanwhile. */
  private goOn(): void {
    const row = this.rows[this.chosen];
    this.hasJustTaken = false;
    if (row && model().stateOf(row) === TierState.claimed) this.begin();
  }
}
