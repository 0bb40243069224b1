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
import { showRewards } from '../../../ui/rewards';
import { ClientMovieManager } from '../../../world/ClientMovieManager';
import { reqPlayerPanelTrans } from '../../../world/travel';
import { TaskService } from '../TaskService';
import { CrossBossPage } from './CrossBossPage';
import { HealerPage } from './HealerPage';
import { SPECIAL_TALKS } from './specialTalks';
import { TalkPage } from './TalkPage';

/** After this number of seconds, a finished main task is handed in without a click. */
const SECONDS = 5;
/** The default label of the button. */
const FINISH = '完成任务';
/** Id of the item that stands for experience points in lists of rewards. */
const EXPERIENCE = 1_010_058;
/** Position of the window in pixels, if the stage has its normal size. */
const PLACE = { x: 900, y: 50 };
const EVENT_PREFIX = /^.*?event:/;

/** State of the job task in which the player must kill a boss. */
const CHALLENGE_STATE = 1148;
/** Position and id of the boss for the job task. */
const JOB_CHALLENGE = { scene: GConst.SCENE_JOB_HALL, x: 128, y: 177, target: 30_100_005 };
/** Number of the option with which the player worships the statue. */
const WORSHIP = 100;

/** The action of the button `m_sureBtn`. */
type ButtonAction =
  /** Hands in the main task with this option. When a countdown ends, this happens without a click. */
  | { kind: 'handIn'; option: number }
  /** Takes the player to a place: the transfer is a row of `PlayerPanelTrans`. */
  | { kind: 'travel'; transfer: number }
  /** Sends this option of the NPC to the server. */
  | { kind: 'choose'; option: number };

/**
 * The window in which an NPC talks to the player. It shows the NPC's text, rewards and a button. The player also
 * hands in main tasks here.
 */
export class NpcTalkPanel extends BaseView<UI_talkPanel> {
  npcId = 0;

  private action: ButtonAction = { kind: 'choose', option: 0 };
  /** The button's text, without the seconds of the countdown. */
  private buttonLabel = FINISH;
  /** Seconds until the main task is handed in without a click. */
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
    view.m_contentTxt.listen('link', this, ({ href }) => textLinks.follow(href.replace(EVENT_PREFIX, '')));
  }

  override onShown(): void {
    this.scope.on(TaskEvent.UPDATE_ZHILIAO_DATA, this.updateHealer);
    this.scope.on(MyDetailService.MYDETAIL_INFO_UPDATE, this.updateHealer);
    this.scope.on(GameEvent.THE_DAY_UPDATE, this.updateHealer);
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
    this.stopCountdown();
  }

  // The functions in `specialTalks.ts` call the next methods.

  turnTo(page: TalkPage, text: string): void {
    this.view.m_c1.selectedIndex = page;
    this.view.m_contentTxt.text = text;
  }

  showHealer({ talk = '', talkBtn }: CreatureNpcRow): void {
    const { view } = this;
    view.m_c1.selectedIndex = TalkPage.heal;
    view.m_yTxt.text = talk;
    view.m_zhiLiaoBtn.text = talkBtn?.[0] ?? '';
    this.healer.show();
  }

  showCrossBosses(): void {
    this.view.m_c1.selectedIndex = TalkPage.crossBoss;
    this.crossBosses.show();
  }

  showJobTask(): void {
    const model = TaskTraceModel.ins();
    const row = model.getTaskVoById(model.jobTaskId);
    const page = row?.taskState === CHALLENGE_STATE ? TalkPage.job : TalkPage.talk;
    this.turnTo(page, row?.npcTalk ?? '');
  }

  /** Shows what the NPC says, and prepares the button. The player's task comes before the NPC's own text. */
  private showTalk(): void {
    this.stopCountdown();
    const model = TaskTraceModel.ins();
    const currentTask = model.getTaskVoById(model.taskId);
    const task = currentTask?.tagNpcId === this.npcId ? currentTask : undefined;
    const row = model.getNpcTalk(this.npcId);
    this.action = findAction(task, row);
    this.buttonLabel = (task ? undefined : row?.talkBtn?.[0]) ?? FINISH;
    if (task) this.showTask(task);
    else if (row) this.showOwnTalk(row);
    else Logger.log('缺少npc对话数据，npdId:', this.npcId);
    const isHandIn = this.action.kind === 'handIn';
    this.view.m_guide.selectedIndex = isHandIn ? 1 : 0;
    if (isHandIn) this.scope.loop(1000, this.countDown);
    this.showButtonLabel();
  }

  /** Shows the text and the rewards of the task for which the player visits this NPC. */
  private showTask(task: TaskRow): void {
    const rewards = rewardsOf(task);
    if (rewards.length === 0) this.turnTo(TalkPage.choice, task.npcTalk);
    else this.showWithRewards(task.npcTalk, rewards, { text: '任务描述', rewards: '任务奖励' });
  }

  /**
   * Shows the text of an NPC who has nothing to do with the player's task: a special page, the text alone, or the text
   * with the button from the NPC's table row.
   */
  private showOwnTalk(row: CreatureNpcRow): void {
    const { talk = '', talkBtn = [], showAward = [] } = row;
    const hasButton = talkBtn[0] !== undefined;
    const special = SPECIAL_TALKS[this.npcId];
    if (special && (special.replacesButton || !hasButton)) special.show(this, row);
    else if (!hasButton) this.turnTo(TalkPage.talk, talk);
    else if (showAward.length === 0) this.turnTo(TalkPage.choice, talk);
    else this.showWithRewards(talk, showAward, { text: '活动说明', rewards: '活动奖励' });
  }

  private showWithRewards(
    text: string,
    rewards: readonly RewardEntry[],
    titles: { text: string; rewards: string },
  ): void {
    const { view } = this;
    view.m_c1.selectedIndex = TalkPage.reward;
    view.m_talk.text = text;
    view.m_tTitle1.text = titles.text;
    view.m_tTitle2.text = titles.rewards;
    showRewards(
      view.m_reward,
      rewards.map(([, id, num, bind]) => [id, num, bind]),
    );
  }

  private updateHealer(): void {
    if (this.npcId === GConst.MEDIC_NPCID) this.healer.show();
  }

  private countDown(turns = 1): void {
    this.secondsLeft -= turns;
    this.showButtonLabel();
    if (this.secondsLeft <= 0) this.confirm();
  }

  private showButtonLabel(): void {
    const seconds = this.action.kind === 'handIn' ? `(${this.secondsLeft})` : '';
    this.view.m_sureBtn.text = this.buttonLabel + seconds;
  }

  private stopCountdown(): void {
    TimerManager.clear(this, this.countDown);
    this.secondsLeft = SECONDS;
  }

  /** The player has clicked the button, or the countdown has ended. */
  private confirm(): void {
    const { action, npcId } = this;
    if (action.kind === 'travel') {
      reqPlayerPanelTrans(action.transfer);
      return;
    }
    if (action.kind === 'handIn') {
      // The window stays open until the server has answered. Stop the countdown, because it would send the request
      // again.
      TimerManager.clear(this, this.countDown);
      this.view.m_sureBtn.text = this.buttonLabel;
    }
    TaskService.ins().choose(npcId, action.option);
  }

  /** Takes the player to the boss of the job task. */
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

/** Decides what the button does. `task` is the task for which the player visits the NPC, and `row` the NPC's table row. */
function findAction(task: TaskRow | undefined, row: CreatureNpcRow | undefined): ButtonAction {
  if (task && TaskTraceModel.ins().isMainTask(task)) return { kind: 'handIn', option: task.comType };
  if (row?.transid) return { kind: 'travel', transfer: row.transid };
  // The option belongs to the NPC's own text. A side task has none.
  const ownOption = row?.talkBtn?.[2] ?? 0;
  return { kind: 'choose', option: task ? 0 : ownOption };
}

/** The items that a player of this job gets for a task, and the experience points. */
function rewardsOf(task: TaskRow): RewardEntry[] {
  const rewards = [...(itemsOf(task) ?? [])];
  if (task.exp) rewards.push([0, EXPERIENCE, task.exp, 1, 0]);
  return rewards;
}

function itemsOf({ award1, award2, award3 }: TaskRow): readonly RewardEntry[] | undefined {
  const { job } = RoleModel.ins().info;
  if (job === 2) return award2;
  return job === 3 ? award3 : award1;
}
