import { ItemConst } from '../../../core/constants/ItemConst';
import { JobEnum } from '../../../core/enums';
import { TransferJobEvent } from '../../../core/events/TransferJobEvent';
import { notices } from '../../../core/notices';
import { ResUrl } from '../../../core/ResUrl';
import { Lang } from '../../../core/texts/Lang';
import { BaseView } from '../../../core/windows/BaseView';
import { TransferJobBinder, type UI_SkillBtn, UI_TransferJobView } from '../../../gen/TransferJob';
import { BagModel } from '../../../model/item/BagModel';
import { BagEvent } from '../../../model/item/events';
import { itemOf } from '../../../model/item/SItem';
import { jobColors, jobNames } from '../../../model/role/jobs';
import { RoleModel } from '../../../model/role/RoleModel';
import { SkillModel } from '../../../model/skill/SkillModel';
import type { SkillsRow } from '../../../model/skill/skillTables';
import { SkillPreviewSprite } from './SkillPreviewSprite';
import { TransferJobModel } from './TransferJobModel';
import { TransferJobService } from './TransferJobService';

/** Folder of the pictures. */
const FOLDER = 'transferjob';
/** Value for a skill that can't be shown, because it is passive. */
const NONE = -1;
/** Position of the preview, and of the target in it. */
const PREVIEW = { x: -50, target: 200 };
/** Opacity of the play button while the preview runs. */
const PLAYING_ALPHA = 0.1;
/** Colour of the number of cards when the player has one. */
const ENOUGH = '#00ff00';
/** Colour of the number of cards when the player has none. */
const SHORT = '#ff0000';
/** Page of the window for the player's own job, which he can't change to. */
const OWN = 1;
/** Page of the window for another job. */
const OTHER = 0;

/** Shows the jobs with their skills. With a card, the player can change to another job. */
export class TransferJobView extends BaseView<UI_TransferJobView> {
  private skills: readonly SkillsRow[] = [];
  private readonly preview = new SkillPreviewSprite();
  /** The skill in the preview; −1 for a passive skill, null before a skill was chosen. */
  private currSkinId: number | null = null;
  private isPlaying = false;

  constructor() {
    super(UI_TransferJobView);
    TransferJobBinder.bindAll();
    this.center(true);
  }

  override InitUI(): void {
    const { view } = this;
    view.m_tradecard.m_item.setData(itemOf(ItemConst.CHANGE_JOB));
    view.m_tradecard.m_usebtn.onClick(this, this.change);
    view.m_tab.listen('change', this, this.showJob);
    view.m_list.itemRenderer = (i, row) => showSkillRow(row, this.skills[i].id);
    view.m_list.listen('clickItem', this, this.showSkill);
    view.m_playbtn.onClick(this, () => this.play(!this.isPlaying));
    this.preview.position.x = PREVIEW.x;
    view.m_video.addChild(this.preview);
  }

  override onShown(): void {
    this.scope.on(BagEvent.BAG_DATA_UPDATE, this.countCards);
    this.scope.on(TransferJobEvent.TRANSFERJOB_SUCCESS, this.hide);
    this.countCards();
    this.showRewards();
    const { job } = RoleModel.ins().info;
    const firstOther = job === JobEnum.Warrior ? JobEnum.Master : JobEnum.Warrior;
    this.view.m_tab.setSilently(firstOther - 1);
    this.showJob();
  }

  override onHide(): void {
    this.currSkinId = null;
    this.preview.clear();
  }

  /** The job that the window shows. */
  private get currJob(): number {
    return this.view.m_tab.selectedIndex + 1;
  }

  private showJob(): void {
    const { currJob, view } = this;
    view.m_c1.selectedIndex = currJob === RoleModel.ins().info.job ? OWN : OTHER;
    view.m_BgJob.url = ResUrl.getUiImageUrl(`bg_job${currJob}`, FOLDER, true);
    this.skills = SkillModel.ins().learned.getSkillUIByTab(0, currJob);
    view.m_list.numItems = this.skills.length;
    view.m_list.selectedIndex = 0;
    view.m_list.scrollTo(0);
    this.showSkill();
  }

  private showSkill(): void {
    const skill = this.skills[this.view.m_list.selectedIndex];
    const description = skill
      ? `${skill.name}<br>LV1:<br>${SkillModel.ins().records.getSkillDec(skill.id, 1)}`
      : '';
    this.view.m_TxtSkill.text = description;
    this.showPlay(skill && skill.subType !== 0 ? skill.id : NONE);
  }

  /** Starts the preview of a skill, or hides the preview for `NONE`. */
  private showPlay(skill: number): void {
    if (skill === this.currSkinId) return;
    this.currSkinId = skill;
    const hasPreview = skill !== NONE;
    this.preview.visible = hasPreview;
    this.view.m_playbtn.visible = hasPreview;
    this.play(hasPreview);
  }

  private play(on: boolean): void {
    this.isPlaying = on;
    this.view.m_playbtn.alpha = on ? PLAYING_ALPHA : 1;
    this.preview.changeMsg(PREVIEW.target, this.currJob);
    if (on && this.currSkinId) this.preview.showSkill(this.currSkinId);
    else this.preview.stopMove();
  }

  private countCards(): void {
    const count = BagModel.ins().getItemCount(ItemConst.CHANGE_JOB);
    this.view.m_tradecard.m_count.color = count > 0 ? ENOUGH : SHORT;
  }

  /** Lists the items that the player gets back for his skills. */
  private showRewards(): void {
    const { m_rewardList, m_msgTxt, m_none } = this.view;
    const rewards = TransferJobModel.ins().getReward();
    m_rewardList.itemRenderer = (i, cell) => {
      const [item, count, bind] = rewards[i];
      cell.setData(Object.assign(itemOf(item, count), { bind }), 0, BagModel.ID_PACK);
    };
    m_rewardList.numItems = rewards.length;
    m_msgTxt.visible = rewards.length > 0;
    m_none.visible = rewards.length === 0;
  }

  private change(): void {
    const { currJob } = this;
    if (currJob === RoleModel.ins().info.job) return;
    const text = Lang.get('TransferJob_tips1', jobColors[currJob], jobNames[currJob]);
    notices.confirm(text, this, () => TransferJobService.ins().changeJob(currJob));
  }
}

function showSkillRow(row: UI_SkillBtn, skill: number): void {
  row.m_skillicon.url = ResUrl.getUiImageUrl(skill, 'skill', true);
  row.m_skillicon.grayed = !TransferJobModel.ins().isLignt(skill);
  row.m_name.url = ResUrl.getUiImageUrl(`jineng2_${skill}`, FOLDER);
}
