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

const COOLDOWN = 30;
/** The error stays until the countdown reaches this second. */
const ERROR_UNTIL = 12;
const FIGURES = 10_000;
const EFFECTS = 11_000;

const errAry: Record<number, string> = {
  1: '名字字数过长',
  2: '角色名已重复',
  3: '最多创建6个角色',
  4: '创建失败',
  5: '名字带有敏感字符，创建失败',
  6: '职业参数错误',
  7: '性别参数错误',
};

const ELSEWHERE =
  "<br><font color='#f3b650'>您的账号在别处登陆</font><br><br>" +
  "<font color='#ddccaa'>如果不是您自己在别处登陆</font><br>" +
  "<font color='#ddccaa'>请及时修改登陆密码，以免账号被盗</font>";

/** Choice of job, sex and name. Without a choice the role is created by itself after 30 seconds. */
export class NewRoleView extends EntranceView<UI_NewRoleView> {
  times = COOLDOWN;
  isStopTimer = false;
  currJob = randomInt(1, 3);
  currSex = 1;
  currName = '';

  private roleMode: UIMovie | null = null;
  private roleEff: UIMovie | null = null;

  constructor() {
    super(UI_NewRoleView);
    NewRoleBinder.bindAll();
  }

  override InitUI(): void {
    const { view } = this;
    view.m_newBtn.onClick(this, this.create);
    view.m_changeBtn.onClick(this, () => {
      this.resetCountdown();
      this.askName();
    });
    view.m_c1.listen('change', this, this.onSexChange);
    view.m_c2.listen('change', this, this.showJob);
    view.m_nameTxt.listen('focus', this, () => {
      this.isStopTimer = true;
      view.m_timeTxt.text = '';
    });
    view.m_nameTxt.listen('blur', this, () => {
      this.times = COOLDOWN;
      this.isStopTimer = false;
    });
    view.m_alert.m_sureBtn.onClick(this, () => shell.restart());
  }

  override onShown(): void {
    const { view, scope } = this;
    view.m_tips.visible = false;
    this.isStopTimer = false;
    view.m_c1.setSilently(this.currSex - 1);
    view.m_c2.setSilently(this.currJob - 1);
    scope.on(LoginGameEvent.GET_ROLE_NAME, (name) => {
      view.m_nameTxt.text = name;
    });
    scope.on(LoginGameEvent.CREATE_ROLE_RESULT, (code) => {
      TimerManager.clear(this, this.onSilence);
      this.resetCountdown(code);
    });
    scope.on(SOCKET_CLOSE, () => this.showAlert('<br><br>服务器连接断开'));
    scope.on(SOCKET_ERROR, () => this.showAlert('<br><br>连接出现问题'));
    scope.on(LoginEvent.EVT_UPDATE_UNLINE, () => this.showAlert(ELSEWHERE));
    scope.on(GameEvent.STILL_OFFLINE, () => {
      this.view.m_alert.m_msgTxt.text = `<br><br>${OFFLINE}`;
    });
    this.askName();
    this.showJob();
  }

  override onHide(): void {
    TimerManager.clear(this, this.tick);
    this.roleMode?.recycle();
    this.roleEff?.recycle();
    this.roleMode = this.roleEff = null;
  }

  protected override onSilence(): void {
    this.showAlert('<br><br>服务器没有响应');
  }

  private askName(): void {
    RoleEnterService.ins().reqRoleName(this.view.m_c1.selectedIndex + 1);
  }

  private onSexChange(): void {
    this.resetCountdown();
  }

  private showJob(): void {
    const { view } = this;
    this.currJob = view.m_c2.selectedIndex + 1;
    if (!this.roleEff) {
      this.roleEff = view.m_ani.addChild(PoolAnimation.createUIMovie());
      this.roleEff.scale.set(1.2);
    }
    this.roleMode ??= view.m_ani.addChild(PoolAnimation.createUIMovie());
    this.roleEff.play(EFFECTS + this.currJob, MovieUIType.EffUI, true);
    this.roleMode.play(FIGURES + this.currJob, MovieUIType.EffUI, true);
    this.resetCountdown();
  }

  private create(): void {
    const { view } = this;
    const name = view.m_nameTxt.text;
    if (name === '') {
      this.showTip('名字不能为空');
      this.resetCountdown();
      return;
    }
    this.currName = name;
    this.currSex = view.m_c1.selectedIndex + 1;
    this.currJob = view.m_c2.selectedIndex + 1;
    const service = RoleEnterService.ins();
    if (!service.isCreating) this.awaitReply();
    service.createRole(this.currJob, this.currSex, name);
  }

  private tick(turns = 1): void {
    if (this.isStopTimer) return;
    this.times -= turns;
    if (this.times <= 0) {
      // Stopped first: a refused creation starts the countdown again.
      TimerManager.clear(this, this.tick);
      this.times = COOLDOWN;
      this.create();
      return;
    }
    if (this.times <= ERROR_UNTIL) this.view.m_tips.visible = false;
    this.showTimes();
  }

  /** Starts the 30 seconds anew, unless the role was created (code 0). */
  private resetCountdown(code = -1): void {
    TimerManager.clear(this, this.tick);
    this.times = COOLDOWN;
    if (code === 0) return;
    if (code > 0) this.showTip(errAry[code] ?? errAry[4]);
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

  /** The first one stays: whoever logs in elsewhere has the server close the connection, too. */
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
