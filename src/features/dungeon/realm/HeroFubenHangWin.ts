import { HeroCopyEvent } from '../../../core/events/HeroCopyEvent';
import { clockText } from '../../../core/texts/times';
import { BaseView } from '../../../core/windows/BaseView';
import { HeroFubenBinder, UI_HangVIew, UI_Scene } from '../../../gen/HeroFuben';
import { itemOf } from '../../../model/item/SItem';
import { Packages } from '../../../toolkit';
import { flyListitemToPackage, requireRoomFor, showRewards } from '../../../ui/rewards';
import { HangScene } from './HangScene';
import { HeroCopyService } from './HeroCopyService';
import { MiJingTowerModel } from './MiJingTowerModel';

const MINUTE = 60;
/** Pages of the list of rewards: there is an income, or none. */
const Page = { income: 0, none: 1 } as const;

/** Shows the income that the companions earn in the secret realm while the player does other things. */
export class HeroFubenHangWin extends BaseView<UI_HangVIew> {
  private readonly model = MiJingTowerModel.ins();
  /** Whether there was a red dot for the income when the window was last filled. */
  private hadRed = false;
  /** The minutes of income when the server was last asked. */
  private askedMinutes = 0;

  constructor() {
    super(UI_HangVIew);
    HeroFubenBinder.bindAll();
    Packages.bind(UI_Scene.URL, HangScene);
    this.modal = true;
    this.center(true);
  }

  override InitUI(): void {
    this.view.m_getBtn.onClick(this, this.claim);
  }

  override onShown(): void {
    const scene = this.view.m_cartoon;
    scene.show();
    this.scope.onRelease(() => scene.hide());
    this.scope.on(HeroCopyEvent.UPDATE_HANG_AWARD, this.fill);
    this.scope.on(HeroCopyEvent.UPDATE_FACE_INFO, this.fill);
    this.scope.loop(1000, this.tick);
    this.fill();
    this.askedMinutes = Math.floor(this.model.hangTime / MINUTE);
    HeroCopyService.ins().checkHangAward();
  }

  private fill(): void {
    const { view, model } = this;
    this.showRates();
    const income = model.getIncome();
    view.m_c1.selectedIndex = income.length > 0 ? Page.income : Page.none;
    view.m_rewardTxt.text = model.hasIncome
      ? '收益正在积攒，请稍后再来'
      : '通关第十层后，秘境中的幻神会为你积攒收益';
    view.m_getBtn.enabled = income.length > 0;
    showRewards(view.m_rewardList, income);
    this.hadRed = model.hangHasRed();
    this.showTime();
  }

  /** Shows what the companions earn in a minute. */
  private showRates(): void {
    const { view, model } = this;
    const rates = model.getIncomeRates();
    view.m_hangList.itemRenderer = (i, cell) => {
      const { m_item, m_num } = cell;
      const [id, amount] = rates[i];
      m_item.setData(itemOf(id));
      m_num.text = `${amount}/分钟`;
    };
    view.m_hangList.numItems = rates.length;
  }

  /** Runs every second. Asks the server for the income after each full minute. */
  private tick(): void {
    this.showTime();
    const minutes = Math.floor(this.model.hangTime / MINUTE);
    if (minutes > this.askedMinutes) HeroCopyService.ins().checkHangAward();
    this.askedMinutes = minutes;
    // This event updates the red dot on the realm's icon.
    if (!this.hadRed && this.model.hangHasRed()) this.notify(HeroCopyEvent.UPDATE_FACE_INFO);
  }

  private showTime(): void {
    this.view.m_time.text = clockText(this.model.hangTime);
  }

  private claim(): void {
    const income = this.model.getIncome();
    if (income.length === 0 || !requireRoomFor(income)) return;
    const service = HeroCopyService.ins();
    if (!service.reGuajiAward()) return;
    flyListitemToPackage(this.view.m_rewardList, income);
    this.model.hangTime = 0;
    service.checkHangAward();
    this.notify(HeroCopyEvent.UPDATE_FACE_INFO);
  }
}
