/*
 * Fills a pop-up from the job_blend in the role data, which JobMergeService sets before it runs
 * its merged hook, so no job has to be passed in.
 */
import { Popup } from '../../../core/windows/Popup';
import { JobMergeBinder, UI_JobMergeSuccView } from '../../../gen/JobMerge';
import { mergeRow } from '../../../model/role/merging';
import { RoleModel } from '../../../model/role/RoleModel';
import { SkillModel } from '../../../model/skill/SkillModel';
import { showRewards } from '../../../ui/rewards';

/** Congratulates the player on his second job, and shows its skill and its rewards. */
export class JobMergeSuccView extends Popup<UI_JobMergeSuccView> {
  constructor() {
    super(UI_JobMergeSuccView);
    JobMergeBinder.bindAll();
  }

  override InitUI(): void {
    this.view.m_sureBtn.onClick(this, this.hide);
  }

  protected override fill(): void {
    const second = RoleModel.ins().info.job_blend;
    // Jobs count from 1 but pages from 0, so job 2 selects page 1.
    this.view.m_c1.selectedIndex = second - 1;
    // Without a row for the job, the skill id is 0 and the reward list is empty.
    const { mergeSkill = 0, mergeAward = [] } = mergeRow(second) ?? {};
    const skill = SkillModel.ins().records.getSkillNewById(mergeSkill);
    this.view.m_skillTxt.text = skill ? `学会新技能：${skill.name}` : '';
    showRewards(this.view.m_rewardList, mergeAward);
  }
}
