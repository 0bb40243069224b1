import { ExpCopyEvent } from '../../../core/events/ExpCopyEvent';
import { operationEvents } from '../../../core/events/operationEvents';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { clockText } from '../../../core/texts/times';
import { BaseView } from '../../../core/windows/BaseView';
import { ExperienceBinder, UI_ExperienceView } from '../../../gen/Experience';
import { itemOf } from '../../../model/item/SItem';
import { journey } from '../../../model/map/journey';
import { TaskTraceModel } from '../../../model/task/TaskTraceModel';
import { showRewards } from '../../../ui/rewards';
import { TipManager } from '../../../ui/tips/TipManager';
import { ExpCopyService, NO_ENTRIES } from './ExpCopyService';
import { ExperAllMode } from './ExperAllMode';
import { ExperienceModel } from './ExperienceModel';

/** Id of the item that gives the player another entry. */
export const TICKET = 1_010_301;
export const NO_ENERGY = '精力不足，无法进入泡点';
const MOST_REWARDS = 4;
/** Id of a guide. While the main task shows it, an arrow points at the window's button. */
const GUIDE_ARROW = 50;

/** The window in which the player enters the experience dungeon for his level. */
export class ExperienceView extends BaseView<UI_ExperienceView> {
  constructor() {
    super(UI_ExperienceView);
    ExperienceBinder.bindAll();
    this.modal = true;
    this.center(true);
  }

  override InitUI(): void {
    this.view.m_enterBtn.onClick(this, this.enter);
    this.view.m_addBtn.onClick(this, this.showTicket);
  }

  override onShown(): void {
    const { scope, view } = this;
    scope.on(operationEvents.PLAYER_LEVEL_UP, () => this.ask());
    scope.on(ExpCopyEvent.GET_EXP_INFO, this.fill);
    scope.on(ExpCopyEvent.UPDATE_ROLE_ENERGY, this.fill);
    const task = TaskTraceModel.ins().getTaskVoById(TaskTraceModel.ins().taskId);
    view.m_guide.selectedIndex = task?.arrow?.includes(GUIDE_ARROW) ? 1 : 0;
    ExpCopyService.ins().reqEnergy();
    this.ask();
  }

  /** Asks how often the player can enter the dungeon for his level. Each dungeon counts its own entries. */
  private ask(): void {
    const row = ExperAllMode.ins().getExpInfoById();
    if (row) ExpCopyService.ins().reqEnterNum(row.id);
    this.fill();
  }

  private fill(): void {
    const { view } = this;
    const row = ExperAllMode.ins().getExpInfoById();
    view.m_txtTimes.text = `${ExperienceModel.ins().enterNum}`;
    view.m_energy.text = `精力 ${clockText(ExperAllMode.ins().energy)}`;
    view.m_enterBtn.grayed = row === undefined;
    showRewards(view.m_list3, row?.showIcon.slice(0, MOST_REWARDS) ?? []);
  }

  private enter(): void {
    const row = ExperAllMode.ins().getExpInfoById();
    if (!row) notices.tip('当前副本进入等级不足');
    else if (GConst.IS_SPANBATTLE) notices.tip('跨服期间无法跳转到该副本');
    else if (ExperAllMode.ins().energy <= 0) this.refuse(NO_ENERGY);
    else if (ExperienceModel.ins().enterNum <= 0) this.refuse(NO_ENTRIES);
    else {
      journey.leave(() => {
        this.hide();
        ExpCopyService.ins().enterCopy(row.id);
      });
    }
  }

  private refuse(reason: string): void {
    notices.tip(reason);
    this.showTicket();
  }

  /** Shows the item that gives the player another entry. */
  private showTicket(): void {
    TipManager.ins().showPopItemTip(itemOf(TICKET));
  }
}
