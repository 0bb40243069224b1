import { Popup } from '../../../core/windows/Popup';
import { JobMergeBinder, UI_JobMergeSuccView } from '../../../gen/JobMerge';
import { mergeRow } from '../../../model/role/merging';
import { RoleModel } from '../../../model/role/RoleModel';
import { showRewards } from '../../../ui/rewards';

/** Congratulates the player on his second job, and shows its rewards. */
export class JobMergeSuccView extends Popup<UI_JobMergeSuccView> {
  constructor() {
    super(UI_JobMergeSuccView);
    JobMergeBinder.bindAll();
  }

  override InitUI(): void {
    this.view.m_sureBtn.onClick(this, this.hide);
  }

  protected override fill(): void {
    const { job_blend: second } = RoleModel.ins().info;
    this.view.m_c1.selectedIndex = second - 1;
    showRewards(this.view.m_rewardList, mergeRow(second)?.mergeAward ?? []);
  }
}
