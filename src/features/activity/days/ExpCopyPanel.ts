import { ConfigData } from '../../../core/ConfigData';
import { ExpCopyEvent } from '../../../core/events/ExpCopyEvent';
import { operationEvents } from '../../../core/events/operationEvents';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { Panel } from '../../../core/windows/Panel';
import { WindowManager } from '../../../core/windows/WindowManager';
import { UI_ExpCopyPage } from '../../../gen/Experience';
import { itemOf } from '../../../model/item/SItem';
import { EscortModel } from '../../../model/map/EscortModel';
import { showRewards } from '../../../ui/rewards';
import { TipManager } from '../../../ui/tips/TipManager';
import { ExpCopyService } from '../../dungeon/experience/ExpCopyService';
import { ExperAllMode } from '../../dungeon/experience/ExperAllMode';
import { ExperienceModel } from '../../dungeon/experience/ExperienceModel';
import { NO_ENERGY, TICKET } from '../../dungeon/experience/ExperienceView';

const COPY = 1;
/** Row of `CommonParams` with the energy that counts as much, and the most there is. */
const ENERGY = 119;

/** Leads to the copy where one gains experience for as long as the energy lasts. */
export class ExpCopyPanel extends Panel(UI_ExpCopyPage) {
  protected override onConstruct(): void {
    this.m_enterBtn.onClick(this, this.enter);
    this.m_addBtn.onClick(this, this.showTicket);
  }

  override onShown(): void {
    this.scope.on(ExpCopyEvent.UPDATE_ROLE_ENERGY, this.fill);
    this.scope.on(ExpCopyEvent.GET_EXP_INFO, this.fill);
    this.scope.on(operationEvents.PLAYER_LEVEL_UP, () => this.fill());
    ExpCopyService.ins().reqEnergy();
    ExpCopyService.ins().reqEnterNum(COPY);
    this.fill();
  }

  private fill(): void {
    const { energy } = ExperAllMode.ins();
    const [much = 0, most = 0] = ConfigData.ins().CommonParams[ENERGY]?.Params ?? [];
    showRewards(this.m_list3, ExperAllMode.ins().getExpInfoById()?.showIcon ?? []);
    this.m_c1.selectedIndex = energy > much && ExperienceModel.ins().enterNum > 0 ? 1 : 0;
    this.m_txtTimes.text = `${energy}/${most}`;
  }

  private enter(): void {
    const refusal = refusalToEnter();
    if (refusal) notices.tip(refusal);
    else if (ExperAllMode.ins().energy <= 0) {
      notices.tip(NO_ENERGY);
      this.showTicket();
    } else {
      WindowManager.ins().closeWindow(GConst.WINDOW_MODULE_SINGLEFUBENVIEW);
      ExpCopyService.ins().enterCopy(COPY);
    }
  }

  private showTicket(): void {
    TipManager.ins().showPopItemTip(itemOf(TICKET));
  }
}

function refusalToEnter(): string | undefined {
  if (EscortModel.ins().isYaBiaoing()) return '正在运镖中，无法进入其他副本';
  if (GConst.IS_SPANBATTLE) return '跨服期间无法跳转到该副本';
  return GConst.curSceneId === GConst.SCENE_EXP ? '已在副本里，请勿重复点击' : undefined;
}
