import { HeroCopyEvent } from '../../../core/events/HeroCopyEvent';
import { clockText } from '../../../core/texts/times';
import { BaseView } from '../../../core/windows/BaseView';
import { HeroFubenBinder, type UI_Hangup, UI_HangVIew, UI_Scene } from '../../../gen/HeroFuben';
import { itemOf } from '../../../model/item/SItem';
import { Packages } from '../../../toolkit';
import type { ItemMiniGrid } from '../../../ui/cells/ItemMiniGrid';
import { flyListitemToPackage, requireRoomFor, showRewards } from '../../../ui/rewards';
import { HangScene } from './HangScene';
import { HeroCopyService } from './HeroCopyService';
import { MiJingTowerModel } from './MiJingTowerModel';

const MINUTE = 60;
const [INCOME, NONE] = [0, 1];

/** What the companions earn in the secret realm while the player is elsewhere. */
export class HeroFubenHangWin extends BaseView<UI_HangVIew> {
  private readonly model = MiJingTowerModel.ins();
  private wasRed = false;
  /** For which income was asked for. */
  private minutes = 0;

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
    const scene = this.view.m_cartoon as HangScene;
    scene.show();
    this.scope.onRelease(() => scene.hide());
    this.scope.on(HeroCopyEvent.UPDATE_HANG_AWARD, this.fill);
    this.scope.on(HeroCopyEvent.UPDATE_FACE_INFO, this.fill);
    this.scope.loop(1000, this.tick);
    this.fill();
    this.minutes = Math.floor(this.model.hangTime / MINUTE);
    HeroCopyService.ins().checkHangAward();
  }

  private fill(): void {
    const { view, model } = this;
    const rates = model.getHangRates();
    view.m_hangList.itemRenderer = (i, cell) => {
      const { m_item, m_num } = cell as UI_Hangup;
      const [id, amount] = rates[i];
      (m_item as ItemMiniGrid).setData(itemOf(id));
      m_num.text = `${amount}/分钟`;
    };
    view.m_hangList.numItems = rates.length;
    const income = model.getHangIncome();
    view.m_c1.selectedIndex = income.length > 0 ? INCOME : NONE;
    view.m_rewardTxt.text = model.isHanging
      ? '收益正在积攒，请稍后再来'
      : '通关第十层后，秘境中的幻神会为你积攒收益';
    view.m_getBtn.enabled = income.length > 0;
    showRewards(view.m_rewardList, income);
    this.wasRed = model.hangHasRed();
    this.showTime();
  }

  private tick(): void {
    const { hangTime } = this.model;
    this.showTime();
    const minutes = Math.floor(hangTime / MINUTE);
    if (minutes > this.minutes) HeroCopyService.ins().checkHangAward();
    this.minutes = minutes;
    if (!this.wasRed && this.model.hangHasRed()) this.notify(HeroCopyEvent.UPDATE_FACE_INFO);
  }

  private showTime(): void {
    this.view.m_time.text = clockText(this.model.hangTime);
  }

  private claim(): void {
    const income = this.model.getHangIncome();
    if (income.length === 0 || !requireRoomFor(income)) return;
    const service = HeroCopyService.ins();
    if (!service.reGuajiAward()) return;
    flyListitemToPackage(this.view.m_rewardList, income);
    this.model.hangTime = 0;
    service.checkHangAward();
    this.notify(HeroCopyEvent.UPDATE_FACE_INFO);
  }
}
