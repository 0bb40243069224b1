import { GameEvent } from '../../core/events/GameEvent';
import { LoginEvent } from '../../core/events/LoginEvent';
import { LoginGameEvent } from '../../core/events/LoginGameEvent';
import { MovieUIType } from '../../core/kinds';
import { randomInt } from '../../core/random';
import { shell } from '../../core/shell';
import { TimerManager } from '../../core/TimerManager';
import type { UIMovie } from '../../figures/movies/UIMovie';
import { PoolAnimation } from '../../figures/PoolAnimation';
import { NewRoleBinder, UI_NewRoleView } from '../../gen/NewRole';
import { SOCKET_CLOSE, SOCKET_ERROR } from '../../net/CSSocket';
import { EntranceView, OFFLINE } from './EntranceView';
import { RoleEnterService } from './RoleEnterService';

/** Seconds after which the character is created without a click. */
const COOLDOWN = 30;
/** An error message disappears when the countdown reaches this second. */
const ERROR_UNTIL = 12;
/** Returns the id of the effect that shows a character of this job. */
const figureOf = (job: number) => 10_000 + job;
/** Returns the id of the effect that shows the light behind this character. */
const lightOf = (job: number) => 11_000 + job;

/** Messages for the server's error codes. */
const errAry: Record<number, string> = {
  1: '名字字数过长',
  2: '角色名已重复',
  3: '最多创建6个角色',
  4: '创建失败',
  5: '名字带有敏感字符，创建失败',
  6: '职业参数错误',
  7: '性别参数错误',
};

/** Shown when somebody logs in with the same account on another device. */
const ELSEWHERE =
  "<br><font color='#f3b650'>您的账号在别处登陆</font><br><br>" +
  "<font color='#ddccaa'>如果不是您自己在别处登陆</font><br>" +
  "<font color='#ddccaa'>请及时修改登陆密码，以免账号被盗</font>";

/** Lets a new player choose the job, sex and name of his character. After 30 seconds the character is created anyway. */
export class NewRoleView extends EntranceView<UI_NewRoleView> {
  /** Seconds until the character is created. */
  times = COOLDOWN;
  /** Whether the countdown is paused, because the player is typing a name. */
  isStopTimer = false;
  currJob = randomInt(1, 3);
  /** 1 for a man, 2 for a woman. */
  currSex = 1;
  currName = '';
  /** Whether the player has typed a name since the last request for a random one. */
  private hasTyped = false;

  /** The figure that shows the job. */
  private roleMode: UIMovie | null = null;
  /** The light behind the figure. */
  private roleEff: UIMovie | null = null;

  constructor() {
    super(UI_NewRoleView);
    NewRoleBinder.bindAll();
  }

  override InitUI(): void {
    const { view } = this;
    view.m_newBtn.onClick(this, this.create);
    view.m_changeBtn.onClick(this, this.changeName);
    view.m_c1.listen('change', this, this.onSexChange);
    view.m_c2.listen('change', this, this.showJob);
    view.m_nameTxt.listen('input', this, this.noteTyping);
    view.m_nameTxt.listen('focus', this, this.pauseCountdown);
    view.m_nameTxt.listen('blur', this, this.continueCountdown);
    view.m_alert.m_sureBtn.onClick(this, () => shell.restart());
  }

  override onShown(): void {
    const { view, scope } = this;
    view.m_tips.visible = false;
    this.isStopTimer = false;
    view.m_c1.setSilently(this.currSex - 1);
    view.m_c2.setSilently(this.currJob - 1);
    scope.on(LoginGameEvent.GET_ROLE_NAME, this.showName);
    scope.on(LoginGameEvent.CREATE_ROLE_RESULT, this.onCreated);
    scope.on(SOCKET_CLOSE, () => this.showAlert('<br><br>服务器连接断开'));
    scope.on(SOCKET_ERROR, () => this.showAlert('<br><br>连接出现问题'));
    scope.on(LoginEvent.EVT_UPDATE_UNLINE, () => this.showAlert(ELSEWHERE));
    scope.on(GameEvent.STILL_OFFLINE, this.showOffline);
    this.askName();
    this.showJob();
  }

  override onHide(): void {
    TimerManager.clear(this, this.tick);
    this.roleMode?.recycle();
    this.roleEff?.recycle();
    this.roleMode = null;
    this.roleEff = null;
  }

  protected override onSilence(): void {
    this.showAlert('<br><br>服务器没有响应');
  }

  private changeName(): void {
    this.restartCountdown();
    this.askName();
  }

  /** Asks the server for a random name. */
  private askName(): void {
    this.hasTyped = false;
    RoleEnterService.ins().reqRoleName(this.view.m_c1.selectedIndex + 1);
  }

  private noteTyping(): void {
    this.hasTyped = true;
  }

  /** Shows the random name that the server has sent, unless it comes too late: the player's own name stays. */
  private showName(name: string): void {
    if (!this.hasTyped) this.view.m_nameTxt.text = name;
  }

  /** Handles the server's answer to the creation of the character. `code` is 0 for a success. */
  private onCreated(code: number): void {
    TimerManager.clear(this, this.onSilence);
    if (code === 0) {
      this.stopCountdown();
      return;
    }
    if (code > 0) this.showTip(errAry[code] ?? errAry[4]);
    this.restartCountdown();
  }

  private showOffline(): void {
    this.view.m_alert.m_msgTxt.text = `<br><br>${OFFLINE}`;
  }

  private pauseCountdown(): void {
    this.isStopTimer = true;
    this.view.m_timeTxt.text = '';
  }

  private continueCountdown(): void {
    this.times = COOLDOWN;
    this.isStopTimer = false;
  }

  private onSexChange(): void {
    this.restartCountdown();
  }

  private showJob(): void {
    const { view } = this;
    this.currJob = view.m_c2.selectedIndex + 1;
    if (!this.roleEff) {
      this.roleEff = view.m_ani.addChild(PoolAnimation.createUIMovie());
      this.roleEff.scale.set(1.2);
    }
    this.roleMode ??= view.m_ani.addChild(PoolAnimation.createUIMovie());
    this.roleEff.play(lightOf(this.currJob), MovieUIType.EffUI, true);
    this.roleMode.play(figureOf(this.currJob), MovieUIType.EffUI, true);
    this.restartCountdown();
  }

  private create(): void {
    const { view } = this;
    const name = view.m_nameTxt.text;
    if (name === '') {
      this.showTip('名字不能为空');
      this.restartCountdown();
      return;
    }
    this.currName = name;
    this.currSex = view.m_c1.selectedIndex + 1;
    this.currJob = view.m_c2.selectedIndex + 1;
    const service = RoleEnterService.ins();
    if (!service.isCreating) this.awaitReply();
    service.createRole(this.currJob, this.currSex, name);
  }

  /** `turns` is the number of seconds since the last call. */
  private tick(turns = 1): void {
    if (this.isStopTimer) return;
    this.times -= turns;
    if (this.times <= 0) {
      // This must come before `create`, which starts the countdown again if the name is empty.
      this.stopCountdown();
      this.create();
      return;
    }
    if (this.times <= ERROR_UNTIL) this.view.m_tips.visible = false;
    this.showTimes();
  }

  private stopCountdown(): void {
    TimerManager.clear(this, this.tick);
    this.times = COOLDOWN;
  }

  private restartCountdown(): void {
    this.stopCountdown();
    this.showTimes();
    TimerManager.loop(1000, this, this.tick);
  }

  private showTimes(): void {
    if (!this.isStopTimer) this.view.m_timeTxt.text = `${this.times}&nbsp;秒之后进入游戏`;
  }

  private showTip(text: string): void {
    const { m_tips, m_nameTxt } = this.view;
    m_tips.m_tipsTxt.text = text;
    m_tips.m_bg.width = m_tips.m_tipsTxt.width + 6;
    m_tips.x = Math.round(m_nameTxt.x + (m_nameTxt.width - m_tips.m_bg.width) / 2);
    m_tips.visible = true;
  }

  /**
   * Shows a message after which the player can only load the page again. The first message stays: after a login from
   * another device the server also closes the connection, which would replace the reason.
   */
  private showAlert(text: string): void {
    const { view } = this;
    if (view.m_c3.selectedIndex === 1) return;
    TimerManager.clear(this, this.tick);
    view.m_timeTxt.text = '';
    view.m_tips.visible = false;
    view.m_c3.selectedIndex = 1;
    view.m_alert.m_msgTxt.text = text;
  }
}
