import { EnumPlayerAction } from '../../../core/enums';
import { GameEvent } from '../../../core/events/GameEvent';
import { TaskEvent } from '../../../core/events/TaskEvent';
import { GConst } from '../../../core/GConst';
import { Logger } from '../../../core/Logger';
import { TimerManager } from '../../../core/TimerManager';
import { textLinks } from '../../../core/textLinks';
import { BaseView } from '../../../core/windows/BaseView';
import { Stage } from '../../../engine';
import type { CreatureNpcRow } from '../../../figures/records';
import { TalkNpcBinder, UI_talkPanel } from '../../../gen/TalkNpc';
import { MyDetailService } from '../../../model/role/MyDetailService';
import { RoleModel } from '../../../model/role/RoleModel';
import { TaskTraceModel } from '../../../model/task/TaskTraceModel';
import type { RewardEntry, TaskRow } from '../../../model/task/taskRows';
import { ActMyseflManager } from '../../../play/actions/ActMyseflManager';
import type { LinkInfo } from '../../../toolkit';
import { showRewards } from '../../../ui/rewards';
import { ClientMovieManager } from '../../../world/ClientMovieManager';
import { reqPlayerPanelTrans } from '../../../world/travel';
import { TaskService } from '../TaskService';
import { CrossBossPage } from './CrossBossPage';
import { HealerPage } from './HealerPage';
import { Page } from './Page';
import { SPECIAL_TALKS } from './specialTalks';

const SECONDS = 5;
const FINISH = '完成任务';
const EXPERIENCE = 1_010_058;
const PLACE = { x: 900, y: 50 };
const EVENT_PREFIX = /^.*?event:/;
/** State of the job task in which its boss is to be challenged, and where. */
const CHALLENGE_STATE = 1148;
const JOB_CHALLENGE = { scene: GConst.SCENE_JOB_HALL, x: 128, y: 177, target: 30_100_005 };
const WORSHIP = 100;

/** What somebody in the world has to say, and what he gives for a task that is done. */
export class NpcTalkPanel extends BaseView<UI_talkPanel> {
  npcId = 0;
  private isHandIn = false;
  private comType = 0;
  /** The choice of the townsperson's own button; it stays until another has one. */
  private choice = 0;
  private sureLabel = FINISH;
  private secondsLeft = SECONDS;
  private healer!: HealerPage;
  private crossBosses!: CrossBossPage;

  constructor() {
    super(UI_talkPanel);
    this.modal = true;
    this.name = GConst.ALERT_KEY;
    this.isClearRes = false;
    TalkNpcBinder.bindAll();
  }

  override InitUI(): void {
    const { view } = this;
    view.m_talk.setSize(275, 126);
    view.m_talk.align = 'left';
    this.healer = new HealerPage(view);
    this.crossBosses = new CrossBossPage(view);
    view.m_sureBtn.onClick(this, this.confirm);
    view.m_goBtn.onClick(this, this.goToJobTask);
    view.m_mobaiBtn.onClick(this, this.worship);
    view.m_contentTxt.listen<LinkInfo>('link', this, ({ href }) =>
      textLinks.follow(href.replace(EVENT_PREFIX, '')),
    );
  }

  override onShown(): void {
    this.scope.on(TaskEvent.UPDATE_ZHILIAO_DATA, this.showHealing);
    this.scope.on(MyDetailService.MYDETAIL_INFO_UPDATE, this.showHealing);
    this.scope.on(GameEvent.THE_DAY_UPDATE, this.showHealing);
    this.onResize();
  }

  override onResize(): void {
    this.setXY(
      Math.round((Stage.width / GConst.UI_WIDTH) * PLACE.x),
      Math.round((Stage.height / GConst.UI_HEIGHT) * PLACE.y),
    );
  }

  override onUpdate(): void {
    this.npcId = Number((this.data as { npcId?: unknown } | null)?.npcId) || 0;
    if (this.npcId === GConst.MEDIC_NPCID) TaskService.ins().askForFreeHealings();
    this.view.m_frame.text = ClientMovieManager.ins().getNpcInfo(this.npcId)?.name ?? '';
    this.showTalk();
  }

  override onHide(): void {
    this.view.m_guide.selectedIndex = 0;
    this.stopCount();
  }

  // What other pages show

  turnTo(page: Page, text: string): void {
    this.view.m_c1.selectedIndex = page;
    this.view.m_contentTxt.text = text;
  }

  showHealer({ talk = '', talkBtn }: CreatureNpcRow): void {
    const { view } = this;
    view.m_c1.selectedIndex = Page.heal;
    view.m_guide.selectedIndex = 0;
    view.m_yTxt.text = talk;
    this.sureLabel = `${talkBtn?.[0] ?? ''}`;
    view.m_zhiLiaoBtn.text = this.sureLabel;
    this.healer.show();
  }

  showCrossBosses(): void {
    this.view.m_c1.selectedIndex = Page.crossBoss;
    this.crossBosses.show();
  }

  showJobTask(): void {
    const model = TaskTraceModel.ins();
    const row = model.getTaskVoById(model.jobTaskId);
    this.comType = 0;
    this.turnTo(row?.taskState === CHALLENGE_STATE ? Page.job : Page.talk, row?.npcTalk ?? '');
  }

  // The talk

  private showTalk(): void {
    const model = TaskTraceModel.ins();
    this.stopCount();
    this.sureLabel = FINISH;
    this.isHandIn = false;
    this.choice = 0;
    this.view.m_guide.selectedIndex = 0;
    const task = model.getTaskVoById(model.taskId);
    const row = model.getNpcTalk(this.npcId);
    if (task?.tagNpcId === this.npcId) this.showTask(task);
    else if (row) this.showOwnTalk(row);
    else Logger.log('缺少npc对话数据，npdId:', this.npcId);
    if (this.isHandIn) this.scope.loop(1000, this.tick);
    this.showLabel();
  }

  private showTask(task: TaskRow): void {
    const { job } = RoleModel.ins().info;
    const rewards = [...((job === 2 ? task.award2 : job === 3 ? task.award3 : task.award1) ?? [])];
    if (task.exp) rewards.push([0, EXPERIENCE, task.exp, 1, 0]);
    if (rewards.length === 0) this.turnTo(Page.choice, task.npcTalk);
    else this.offer(task.npcTalk, rewards, '任务描述', '任务奖励');
    if (!TaskTraceModel.ins().isMainTask(task)) return;
    this.isHandIn = true;
    this.comType = task.comType;
    this.view.m_guide.selectedIndex = 1;
  }

  private showOwnTalk(row: CreatureNpcRow): void {
    const { talk = '', talkBtn = [], showAward = [] } = row;
    const [label, , choice] = talkBtn;
    const special = SPECIAL_TALKS[this.npcId];
    if (special && (special.isFirst || label === undefined)) {
      special.show(this, row);
    } else if (label !== undefined) {
      if (showAward.length > 0) this.offer(talk, showAward, '活动说明', '活动奖励');
      else this.turnTo(Page.choice, talk);
      this.sureLabel = label;
      this.choice = choice ?? 0;
    } else {
      this.turnTo(Page.talk, talk);
    }
  }

  private offer(text: string, rewards: readonly RewardEntry[], textTitle: string, rewardTitle: string): void {
    const { view } = this;
    view.m_c1.selectedIndex = Page.reward;
    view.m_talk.text = text;
    view.m_tTitle1.text = textTitle;
    view.m_tTitle2.text = rewardTitle;
    showRewards(
      view.m_reward,
      rewards.map(([, id, num, bind]) => [id, num, bind]),
    );
  }

  private showHealing(): void {
    if (this.npcId === GConst.MEDIC_NPCID) this.healer.show();
  }

  // The count-down and the answer

  private tick(turns = 1): void {
    this.secondsLeft -= turns;
    this.showLabel();
    if (this.secondsLeft <= 0) this.confirm();
  }

  private showLabel(): void {
    this.view.m_sureBtn.text = this.isHandIn ? `${this.sureLabel}(${this.secondsLeft})` : this.sureLabel;
  }

  private stopCount(): void {
    TimerManager.clear(this, this.tick);
    this.secondsLeft = SECONDS;
  }

  private confirm(): void {
    const service = TaskService.ins();
    if (this.isHandIn) {
      // One answer is enough, however long the server's takes.
      TimerManager.clear(this, this.tick);
      this.view.m_sureBtn.text = this.sureLabel;
      service.choose(this.npcId, this.comType);
      return;
    }
    const { transid } = TaskTraceModel.ins().getNpcTalk(this.npcId) ?? {};
    if (transid) reqPlayerPanelTrans(transid);
    else service.choose(this.npcId, this.choice);
  }

  private goToJobTask(): void {
    this.hide();
    TaskService.ins().choose(this.npcId, 0);
    const { scene, x, y, target } = JOB_CHALLENGE;
    ActMyseflManager.ins().executeAction(EnumPlayerAction.TEXTLINK_TRACE_AUTOFIGHT, scene, x, y, target);
  }

  private worship(): void {
    this.hide();
    TaskService.ins().choose(this.npcId, WORSHIP);
  }
}
