import { SingletonError, singleton } from '../core/BaseClass';
import { MyselfEvent } from '../core/events/MyselfEvent';
import { VipEvent } from '../core/events/VipEvent';
import { MovieUIType, StateInputType } from '../core/kinds';
import { Logger } from '../core/Logger';
import { Observer } from '../core/Observer';
import { ResUrl } from '../core/ResUrl';
import { SoundUtil } from '../core/SoundUtil';
import { TimerManager } from '../core/TimerManager';
import { Clock } from '../engine';
import { around } from '../figures/around';
import { type EntityState, EntityStates } from '../figures/avatar/EntityStates';
import type { ActionFuncs } from '../figures/avatar/SceneAvatar';
import { ScenePlayer } from '../figures/avatar/ScenePlayer';
import { StateInput } from '../figures/avatar/StateInput';
import type { UIMovie } from '../figures/movies/UIMovie';
import { PoolAnimation } from '../figures/PoolAnimation';
import { ZelMapUtil } from '../grid/ZelMapUtil';
import { RoleModel } from '../model/role/RoleModel';
import { SettingModel } from '../model/settings/SettingModel';
import { BaseSceneManager } from './BaseSceneManager';
import { flee } from './flee';
import { lead } from './lead';
import { SceneService } from './SceneService';

const ARRIVAL = 15;
const LEVEL_UP = 600;
const LEVEL_UP_Y = -10;
/** Per cent below which the scene warns. */
const LOW_HEALTH = 10;
/** Between two strikes the figure rests on this frame. */
const GUARD_FRAME = 2;
/** A walk whose passes end this often on one cell has lost its way. */
const MOST_PASSES = 2;

const sound = (name: string) => ResUrl.getSoundByName(name);

/** The own player. What it is asked to do goes through its states, which know what may follow what. */
export class PlayerMyself extends ScenePlayer {
  /** Set by the executor: an action that plays once is over. */
  statePlayOverBack: (() => void) | null = null;
  lastMaxHp = 0;
  isAutoUseHpMeterial = false;

  private stateMachine: EntityState | null = null;
  /** The walk that goes on, where it stood at the end of its last pass, and how often in a row. */
  private checkMoveState: { action: number; x: number; y: number; count: number } | null = null;
  private isLocked = false;
  private transfer: UIMovie | null = null;
  private lvEff: UIMovie | null = null;

  constructor() {
    super();
    if (made) throw new SingletonError(this);
    made = true;
    // The record is refilled, never replaced.
    this.info = SceneService.ins().mySceneInfo;
    Observer.ins().register(VipEvent.GET_VIP_INFO, this, this.onVip);
  }

  static ins(): PlayerMyself {
    return singleton(PlayerMyself);
  }

  /** True while a step waits for the server's answer. */
  get lockMove(): boolean {
    return this.isLocked;
  }

  set lockMove(value: boolean) {
    if (value === this.isLocked) return;
    this.isLocked = value;
    if (value) Observer.ins().notify(MyselfEvent.MOVE_UNLOCK);
  }

  override isMe(): boolean {
    return true;
  }

  getState(): EntityState | null {
    return this.stateMachine;
  }

  setState(state: EntityState): void {
    this.stateMachine?.setTime(0);
    this.stateMachine = state;
    state.setTime(Clock.now);
  }

  override handState(request: StateInput | null = null): void {
    const first = request ?? (this.stateMachine ? null : StateInput.create());
    if (!first) return;
    if (!this.stateMachine) this.setState(EntityStates.getState(first.type ?? StateInputType.idle));
    this.stateMachine?.handleInput(this, first);
  }

  /** The state gives the request back. */
  override playState(request: StateInput, state: EntityState = EntityStates.Idle): void {
    const { type, dir, isRepeat, callback, mustPlay, stopEnd } = request;
    if (type === null) return;
    this.current = type;
    this.setState(state);
    const plays = this.playAction(type, dir, isRepeat, callback, mustPlay);
    const isWalk = type === StateInputType.walk || type === StateInputType.run;
    if (!isWalk) SoundUtil.stopSound(sound('footstep'));
    else if (plays) SoundUtil.playSound(sound('footstep'), 0);
    if (stopEnd) this.parts.stopAtLast();
    lead.acted.run();
  }

  override isFighting(): boolean {
    const { stateMachine } = this;
    const isStrike = stateMachine === EntityStates.Attack || stateMachine === EntityStates.Magic;
    return isStrike && this.isPlaying();
  }

  override isMoving(): boolean {
    return this.stateMachine === EntityStates.Walk || this.stateMachine === EntityStates.Run;
  }

  isRiding(): boolean {
    return this.canRide();
  }

  isExcutingWaitingAction(): boolean {
    return this.stateMachine !== EntityStates.Idle && this.stateMachine !== EntityStates.GetGood;
  }

  /** Rests between two strikes; false when it fights no more. */
  stayFightAct(): boolean {
    const action = this.info?.actionValue;
    if (action !== StateInputType.attack && action !== StateInputType.magic) return false;
    this.parts.stopAt(GUARD_FRAME);
    return true;
  }

  override updateState(state: number): void {
    const wasDead = this.isDead();
    super.updateState(state);
    // Told again how he lies, he hasn't died again.
    if (wasDead || !this.isDead()) return;
    lead.died.run();
    this.disarmHeal();
  }

  override setBuff(id: number, left: number, on: boolean, clearing = false): void {
    super.setBuff(id, left, on, clearing);
    Observer.ins().notify(MyselfEvent.BUFF_CHANGE);
  }

  override updateBuffList(): void {
    super.updateBuffList();
    Observer.ins().notify(MyselfEvent.BUFF_CHANGE);
  }

  /** Health, and what the player wants done when it falls. */
  override updateHp(hp = 0, maxhp = 0): void {
    const fell = hp < (this.info?.hp ?? 0);
    super.updateHp(hp, maxhp);
    if (this.getHpPer() < LOW_HEALTH) BaseSceneManager.assets.showLastBlood();
    const { hpAuto, autoHealSkillValue, hpTime } = SettingModel.ins().data;
    const rose = this.lastMaxHp !== 0 && this.lastMaxHp < maxhp;
    this.lastMaxHp = maxhp;
    if (!hpAuto || rose || hp === 0 || this.getHpPer() >= autoHealSkillValue) {
      this.disarmHeal();
    } else if (hpTime > 0 && !this.isAutoUseHpMeterial) {
      this.isAutoUseHpMeterial = true;
      TimerManager.once(hpTime, this, this.heal);
    }
    // The dead use no scrolls, and buy none.
    if (fell && hp > 0) flee(this.getHpPer());
  }

  override updateMp(): void {}

  getHpPer(): number {
    const { hp = 0, maxhp = 0 } = this.info ?? {};
    return maxhp > 0 ? Math.floor(100 * Math.min(1, hp / maxhp)) : 100;
  }

  override onUpdatePos(): void {
    BaseSceneManager.updateMyLocalPos();
  }

  /** Whoever moves it decides when it stands. */
  override onMoveDone(): void {
    this.checkAlpha();
    BaseSceneManager.updateMyLocalPos();
  }

  override onSettingOne(): void {}

  playTransferEff(): void {
    this.transfer ??= PoolAnimation.createUIMovie();
    this.addChild(this.transfer);
    this.transfer.play(ARRIVAL, MovieUIType.SceneEff);
    SoundUtil.playSound(sound('delivery'));
  }

  playLevel(): void {
    this.lvEff ??= PoolAnimation.createUIMovie();
    this.lvEff.moveTo(0, LEVEL_UP_Y);
    this.lvEff.onceRecycle = true;
    this.addChild(this.lvEff);
    this.lvEff.play(LEVEL_UP, MovieUIType.SceneEff, false, () => {
      this.lvEff = null;
    });
    SoundUtil.playSound(sound('lvlup'));
  }

  /** A click on the own cell only turns the figure toward the pointer. */
  isChangeDirAtMyPos(): boolean {
    const { assets } = BaseSceneManager;
    const { x, y } = assets.getMouseLogicPos();
    if (x !== this.logicPos.x || y !== this.logicPos.y) return false;
    const pointer = assets.getMousePos();
    if (!around.isExecute())
      this.setDir(ZelMapUtil.getDirByXY(Math.trunc(this.x), Math.trunc(this.y), pointer.x, pointer.y));
    return true;
  }

  /** There is one, and it is never pooled. */
  override recycle(): void {}

  protected override setActOverCall(): ActionFuncs {
    return {};
  }

  protected override playerOver(): void {
    super.playerOver();
    if (this.stateMachine?.isRepeat) {
      this.checkWalk();
    } else {
      this.checkMoveState = null;
      this.statePlayOverBack?.();
    }
    this.stayFightAct();
  }

  private checkWalk(): void {
    const { logicPos, checkMoveState: last } = this;
    const action = this.info?.actionValue ?? StateInputType.idle;
    if (action !== StateInputType.walk && action !== StateInputType.run) {
      this.checkMoveState = null;
    } else if (!last) {
      this.checkMoveState = { action, ...logicPos, count: 1 };
    } else if (last.action !== action || last.x !== logicPos.x || last.y !== logicPos.y) {
      this.checkMoveState = null;
    } else if (last.count++ >= MOST_PASSES) {
      Logger.info('PlayerMyself.playerOver : 发生了原地踏步，已清除异常状态', action);
      this.handState(StateInput.create(StateInputType.idle, -1, null, true));
      this.checkMoveState = null;
    }
  }

  private onVip(): void {
    if (this.info) this.info.viplevel = RoleModel.ins().info.viplevel;
    this.showVip();
  }

  private disarmHeal(): void {
    this.isAutoUseHpMeterial = false;
    TimerManager.clear(this, this.heal);
  }

  private heal(): void {
    this.isAutoUseHpMeterial = false;
    lead.hurt.run();
  }
}

let made = false;

PoolAnimation.registerSingle(PlayerMyself);
