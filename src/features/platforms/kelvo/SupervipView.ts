import { ActivityEvent } from '../../../core/events/ActivityEvent';
import { BaseView } from '../../../core/windows/BaseView';
import { SupervipBinder, UI_SupervipView } from '../../../gen/Supervip';
import { ActivityModel } from '../../../model/day/ActivityModel';
import { PlatEnum } from '../../../model/platform/PlatEnum';
import { PlatHelper } from '../../../model/platform/PlatHelper';

/** Ingots that a player must recharge to become a super VIP, by platform. */
const GOALS: Readonly<Record<string, number>> = { [PlatEnum.pKelvo]: 200_000 };

/** Shows how much the player must still recharge to become a super VIP of his platform. */
export class SupervipView extends BaseView<UI_SupervipView> {
  constructor() {
    super(UI_SupervipView);
    this.modal = true;
    SupervipBinder.bindAll();
  }

  override InitUI(): void {
    this.view.m_chargebtn.onClick(this, () => PlatHelper.ins().openRecharge());
    this.center(true);
  }

  override onShown(): void {
    this.scope.on(ActivityEvent.GET_MY_MONEY, this.draw);
    this.draw();
  }

  private draw(): void {
    const goal = GOALS[PlatHelper.ins().plat];
    if (goal === undefined) return;
    const missing = Math.max(goal - Math.max(ActivityModel.ins().money, 0), 0);
    this.view.m_numtxt.text = `${missing}`;
    this.view.m_c1.selectedIndex = missing > 0 ? 0 : 1;
  }
}
