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

/** The effect that plays when the player arrives somewhere without walking. */
const ARRIVAL_EFFECT = 15;
/** The effect of a new level. */
const LEVEL_UP_EFFECT = 600;
/** Position of the effect of a new level, in pixels below the player's feet. */
const LEVEL_UP_Y = -10;
/** Number of plays that stands for a sound without an end. */
const ENDLESS_SOUND = 0;
/** Percentage of health below which the map shows a warning. */
const LOW_HEALTH = 10;
/** The frame of an attack at which the figure stands still until the next attack. */
const GUARD_FRAME = 2;
/** A walking animation that has ended this often on the same cell is a mistake: the player isn't moving. */
const MOST_PASSES_ON_CELL = 2;

const soundUrl = (name: string) => ResUrl.getSoundByName(name);

/**
 * The own player's figure. Requests for an action go through its state, which decides whether the action may
 * follow the present one.
 */
export class PlayerMyself extends ScenePlayer {
  /** Runs when an action that plays only once has ended. `ActExecuter` sets it. */
  statePlayOverBack: (() => void) | null = null;
  /** Maximum health at the last change; 0 before the first one. */
  lastMaxHp = 0;
  /** Whether a timer is running that heals the player at its end. */
  isAutoUseHpMeterial = false;

  /** The state that decides which actions may follow; null before the first action. */
  private stateMachine: EntityState | null = null;
  /** Where the walking animation last ended, and how often in a row on this cell; null when the player isn't walking. */
  private checkMoveState: { action: number; x: number; y: number; count: number } | null = null;
  private isLocked = false;
  /** The effect that plays when the player arrives somewhere without walking. */
  private transfer: UIMovie | null = null;
  /** The effect that plays when the player reaches a new level; null when it isn't playing. */
  private lvEff: UIMovie | null = null;

  constructor() {
    super();
    if (made) throw new SingletonError(this);
    made = true;
    // `SceneService` writes new data into this object, and never replaces it.
    this.info = SceneService.ins().mySceneInfo;
    Observer.ins().register(VipEvent.GET_VIP_INFO, this, this.onVip);
  }

  static ins(): PlayerMyself {
    return singleton(PlayerMyself);
  }

  /** Whether a step is waiting for the server's answer. */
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

  /** Passes a request to the present state. Without a request, does nothing, except that a new figure starts to stand. */
  override handState(request: StateInput | null = null): void {
    const next = request ?? (this.stateMachine ? null : StateInput.create());
    if (!next) return;
    if (!this.stateMachine) this.setState(EntityStates.getState(next.type ?? StateInputType.idle));
    this.stateMachine?.handleInput(this, next);
  }

  /** Plays an action that the present state has accepted. That state also gives the request back to the pool. */
  override playState(request: StateInput, state: EntityState = EntityStates.Idle): void {
    const { type, dir, isRepeat, callback, mustPlay, stopEnd } = request;
    if (type === null) return;
    this.current = type;
    this.setState(state);
    const hasStarted = this.playAction(type, dir, isRepeat, callback, mustPlay);
    const isWalk = type === StateInputType.walk || type === StateInputType.run;
    if (!isWalk) SoundUtil.stopSound(soundUrl('footstep'));
    else if (hasStarted) SoundUtil.playSound(soundUrl('footstep'), ENDLESS_SOUND);
    if (stopEnd) this.parts.stopAtLast();
    lead.acted.run();
  }

  override isFighting(): boolean {
    const { stateMachine } = this;
    const isAttack = stateMachine === EntityStates.Attack || stateMachine === EntityStates.Magic;
    return isAttack && this.isPlaying();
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

  /**
   * After an attack, keeps the figure in its fighting pose until the next one. Returns false when the last
   * action was no attack.
   */
  stayFightAct(): boolean {
    const action = this.info?.actionValue;
    if (action !== StateInputType.attack && action !== StateInputType.magic) return false;
    this.parts.stopAt(GUARD_FRAME);
    return true;
  }

  override updateState(state: number): void {
    const wasDead = this.isDead();
    super.updateState(state);
    // The server may report a dead player again, in another state.
    if (wasDead || !this.isDead()) return;
    lead.died.run();
    this.stopHealTimer();
  }

  override setBuff(id: number, left: number, on: boolean, clearing = false): void {
    super.setBuff(id, left, on, clearing);
    Observer.ins().notify(MyselfEvent.BUFF_CHANGE);
  }

  override updateBuffList(): void {
    super.updateBuffList();
    Observer.ins().notify(MyselfEvent.BUFF_CHANGE);
  }

  /**
   * Shows the new health. Then starts what the player has set for low health: a heal after some time, and a
   * scroll.
   */
  override updateHp(hp = 0, maxhp = 0): void {
    const hasLostHealth = hp < (this.info?.hp ?? 0);
    super.updateHp(hp, maxhp);
    if (this.getHpPer() < LOW_HEALTH) BaseSceneManager.assets.showLastBlood();
    this.updateHealTimer(hp, maxhp);
    // A dead player neither uses nor buys a scroll.
    if (hasLostHealth && hp > 0) flee(this.getHpPer());
  }

  private updateHealTimer(hp: number, maxhp: number): void {
    const { hpAuto, autoHealSkillValue, hpTime } = SettingModel.ins().data;
    // A higher maximum lowers the percentage although the player wasn't hurt.
    const hasHigherMaximum = this.lastMaxHp !== 0 && this.lastMaxHp < maxhp;
    this.lastMaxHp = maxhp;
    const isWell = this.getHpPer() >= autoHealSkillValue;
    if (!hpAuto || hasHigherMaximum || hp === 0 || isWell) {
      this.stopHealTimer();
    } else if (hpTime > 0 && !this.isAutoUseHpMeterial) {
      this.isAutoUseHpMeterial = true;
      TimerManager.once(hpTime, this, this.heal);
    }
  }

  /** Does nothing: no mana is shown over the own player's head. */
  override updateMp(): void {}

  /** Health in percent of the maximum, rounded down. */
  getHpPer(): number {
    const { hp = 0, maxhp = 0 } = this.info ?? {};
    return maxhp > 0 ? Math.floor(100 * Math.min(1, hp / maxhp)) : 100;
  }

  override onUpdatePos(): void {
    BaseSceneManager.updateMyLocalPos();
  }

  /**
   * Doesn't let the figure stand still, as other figures do after a step: `ActExecuter` decides what follows.
   */
  override onMoveDone(): void {
    this.checkAlpha();
    BaseSceneManager.updateMyLocalPos();
  }

  /** Does nothing: the settings hide other players only. */
  override onSettingOne(): void {}

  /** Plays the effect for a player who arrives somewhere without walking. */
  playTransferEff(): void {
    this.transfer ??= PoolAnimation.createUIMovie();
    this.addChild(this.transfer);
    this.transfer.play(ARRIVAL_EFFECT, MovieUIType.SceneEff);
    SoundUtil.playSound(soundUrl('delivery'));
  }

  /** Plays the effect for a player who has reached a new level. */
  playLevel(): void {
    this.lvEff ??= PoolAnimation.createUIMovie();
    this.lvEff.moveTo(0, LEVEL_UP_Y);
    this.lvEff.onceRecycle = true;
    this.addChild(this.lvEff);
    this.lvEff.play(LEVEL_UP_EFFECT, MovieUIType.SceneEff, false, () => {
      this.lvEff = null;
    });
    SoundUtil.playSound(soundUrl('lvlup'));
  }

  /**
   * When the pointer is on the player's own cell, turns the figure toward it. Returns whether the pointer is
   * there.
   */
  isChangeDirAtMyPos(): boolean {
    const { assets } = BaseSceneManager;
    const { x, y } = assets.getMouseLogicPos();
    if (x !== this.logicPos.x || y !== this.logicPos.y) return false;
    if (around.isExecute()) return true;
    const pointer = assets.getMousePos();
    this.setDir(ZelMapUtil.getDirByXY(Math.trunc(this.x), Math.trunc(this.y), pointer.x, pointer.y));
    return true;
  }

  /** Does nothing: there is only one own player, and he never goes to the pool. */
  override recycle(): void {}

  /** Nothing follows an action by itself: `statePlayOverBack` decides. */
  protected override setActOverCall(): ActionFuncs {
    return {};
  }

  /** The animation of an action has ended. An action that repeats starts again. */
  protected override playerOver(): void {
    super.playerOver();
    if (this.stateMachine?.isRepeat) {
      this.stopWalkOnCell();
    } else {
      this.checkMoveState = null;
      this.statePlayOverBack?.();
    }
    this.stayFightAct();
  }

  /** Lets the figure stand when its walking animation has ended several times in a row on the same cell. */
  private stopWalkOnCell(): void {
    const { logicPos, checkMoveState: last } = this;
    const action = this.info?.actionValue ?? StateInputType.idle;
    if (action !== StateInputType.walk && action !== StateInputType.run) {
      this.checkMoveState = null;
      return;
    }
    if (!last) {
      this.checkMoveState = { action, x: logicPos.x, y: logicPos.y, count: 1 };
      return;
    }
    const isSameWalk = last.action === action && last.x === logicPos.x && last.y === logicPos.y;
    if (isSameWalk && last.count < MOST_PASSES_ON_CELL) {
      last.count++;
      return;
    }
    if (isSameWalk) {
      Logger.info('PlayerMyself.playerOver : 发生了原地踏步，已清除异常状态', action);
      this.handState(StateInput.create(StateInputType.idle, -1, null, true));
    }
    this.checkMoveState = null;
  }

  private onVip(): void {
    if (this.info) this.info.viplevel = RoleModel.ins().info.viplevel;
    this.showVip();
  }

  private stopHealTimer(): void {
    this.isAutoUseHpMeterial = false;
    TimerManager.clear(this, this.heal);
  }

  private heal(): void {
    this.isAutoUseHpMeterial = false;
    lead.hurt.run();
  }
}

/** Whether the one own player has been created. */
let made = false;

PoolAnimation.registerSingle(PlayerMyself);
