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

/** Id of the experience dungeon. */
const DUNGEON = 1;
/** Row of `CommonParams` with the energy above which the panel recommends the dungeon, and the highest energy. */
const ENERGY_ROW = 119;

/** The tab of the experience dungeon. The player gains experience there until his energy is used up. */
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
    ExpCopyService.ins().reqEnterNum(DUNGEON);
    this.fill();
  }

  private fill(): void {
    const { energy } = ExperAllMode.ins();
    const [muchEnergy = 0, maxEnergy = 0] = ConfigData.ins().CommonParams[ENERGY_ROW]?.Params ?? [];
    const isRecommended = energy > muchEnergy && ExperienceModel.ins().enterNum > 0;
    showRewards(this.m_list3, ExperAllMode.ins().getExpInfoById()?.showIcon ?? []);
    this.m_c1.selectedIndex = isRecommended ? 1 : 0;
    this.m_txtTimes.text = `${energy}/${maxEnergy}`;
  }

  private enter(): void {
    const refusal = findRefusal();
    if (refusal) {
      notices.tip(refusal);
    } else if (ExperAllMode.ins().energy <= 0) {
      notices.tip(NO_ENERGY);
      this.showTicket();
    } else {
      WindowManager.ins().closeWindow(GConst.WINDOW_MODULE_SINGLEFUBENVIEW);
      ExpCopyService.ins().enterCopy(DUNGEON);
    }
  }

  /** Shows the tip of the item that gives energy. */
  private showTicket(): void {
    TipManager.ins().showPopItemTip(itemOf(TICKET));
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_ExpCopyPage.URL]: ExpCopyPanel;
  }
}

/** The reason why the player can't enter the dungeon from where he is, as a text for him; `undefined` if he can. */
function findRefusal(): string | undefined {
  if (EscortModel.ins().isYaBiaoing()) return '正在运镖中，无法进入其他副本';
  if (GConst.IS_SPANBATTLE) return '跨服期间无法跳转到该副本';
  return GConst.curSceneId === GConst.SCENE_EXP ? '已在副本里，请勿重复点击' : undefined;
}
