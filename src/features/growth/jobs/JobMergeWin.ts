import { featurePopups } from '../../../core/windows/featurePopups';
import { Popup } from '../../../core/windows/Popup';
import { JobMergeBinder, UI_JobMergeView } from '../../../gen/JobMerge';
import { MergeJobEvent } from '../../../model/role/MergeJobEvent';
import { RoleModel } from '../../../model/role/RoleModel';
import { otherJobs } from './mergeTables';
import { showTaskAlert } from './mergeWindows';

/** The reincarnation level that the player needs for a second job. */
const NEEDED_TURN = 2;
/** Page for a second job in the pop-up that asks for a higher reincarnation level. */
const MERGE = 5;

/** The window in which the player chooses his second job. */
export class JobMergeWin extends Popup<UI_JobMergeView> {
  constructor() {
    super(UI_JobMergeView);
    JobMergeBinder.bindAll();
  }

  override InitUI(): void {
    for (const [i, button] of [this.view.m_sureBtn1, this.view.m_sureBtn2].entries())
      button.onClick(this, () => this.pick(otherJobs()[i]));
  }

  override onShown(): void {
    this.scope.on(MergeJobEvent.MergeJobUpdate, this.hide);
  }

  protected override fill(): void {
    this.view.m_c1.selectedIndex = RoleModel.ins().info.job - 1;
  }

  private pick(job: number): void {
    if (RoleModel.ins().info.zslevel < NEEDED_TURN) {
      featurePopups.open('TurnNoAlert', (alert) => alert.upAlert(NEEDED_TURN, MERGE, -1));
      return;
    }
    showTaskAlert(job);
    this.hide();
  }
}
