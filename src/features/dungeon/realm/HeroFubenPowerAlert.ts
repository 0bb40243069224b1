import { BaseView } from '../../../core/windows/BaseView';
import type { DisplayNode } from '../../../engine';
import { HeroFubenBinder, UI_PowerMessageAlert } from '../../../gen/HeroFuben';
import { GuideIDEnum } from '../../task/guide/guideTables';
import { TaskGuideManager } from '../../task/guide/TaskGuideManager';
import { checkSuitAndChallenge, powerText } from './challenge';
import { HeroCopyService } from './HeroCopyService';
import { isInRealm } from './isInRealm';
import { MiJingTowerModel } from './MiJingTowerModel';

/** Before this floor, a guide points at the button with which the player leaves the realm. */
const GUIDED_FLOOR = 4;

/** Warns a player who may be too weak for the next floor. He can go on or leave the realm. */
export class HeroFubenPowerAlert extends BaseView<UI_PowerMessageAlert> {
  constructor() {
    super(UI_PowerMessageAlert);
    HeroFubenBinder.bindAll();
    this.modal = true;
    this.center(true);
  }

  override InitUI(): void {
    this.view.m_sureBtn.onClick(this, this.goOn);
    this.view.m_cancelBtn.onClick(this, this.turnBack);
  }

  override onShown(): void {
    const { row } = this;
    if (!row) return;
    this.view.m_msgTxt.text = `本关卡推荐战力: ${powerText(row)}<br>继续挑战会有危险,推荐您提升战力后再次挑战。`;
    if (isInRealm() && row.floor === GUIDED_FLOOR)
      TaskGuideManager.ins().showGuideId(GuideIDEnum.hangshengPower, 0, true);
  }

  /** The button at which the guide points. */
  getcancelBtn(): DisplayNode {
    return this.view.m_cancelBtn;
  }

  private get row() {
    return MiJingTowerModel.ins().getShowLayers();
  }

  private goOn(): void {
    const { row } = this;
    this.hide();
    if (row) checkSuitAndChallenge(row);
  }

  private turnBack(): void {
    this.hide();
    if (isInRealm()) HeroCopyService.ins().quitMap();
  }
}
