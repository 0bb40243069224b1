import { EnumPlayerAction } from '../../core/enums';
import { ZelAstar } from '../../grid/ZelAstar';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { ClientMovieManager } from '../../world/ClientMovieManager';
import { lead } from '../../world/lead';
import { NewSkillManager } from '../skill/NewSkillManager';
import { ActMyseflManager } from './ActMyseflManager';
import { controllers } from './controllers';
import type { Runner } from './Runner';
import type { Steps } from './Steps';

const { EXECUTE_ACTION_PICK, EXECUTE_MOVE_ONCE_MOUSE } = EnumPlayerAction;

/** The part of `ActExecuter` that this class needs besides `Runner`. */
interface FollowUpRunner extends Runner {
  readonly attack: { attackContinueCheck(): boolean; castWaitingSupport(): boolean };
  readonly lockedFighter: object | null;
  readonly isBound: boolean;
  isPicking(): boolean;
  isAttackAction(): boolean;
  resetIdel(): void;
  reParseAction(): void;
  steer(): boolean;
  startDelayed(): boolean;
}

/** Decides what the own player does after a step, attack or cast has ended. */
export class FollowUp {
  constructor(
    private readonly executer: FollowUpRunner,
    private readonly steps: Steps,
  ) {}

  /** Updates the player after a step, attack or cast, and chooses what follows. */
  afterAction(): void {
    const { executer } = this;
    const me = BaseSceneManager.myPlayer;
    me.checkAlpha();
    if (NewSkillManager.ins().currSpeciaSkill) return;
    const { x, y } = me.logicPos;
    if (!executer.isPicking()) controllers.pickUp?.autoPickUnderFeet(x, y);
    if (!this.isFighting && ClientMovieManager.ins().getPortInfoByXY(x, y)) {
      executer.clearQueueAndTarget();
      executer.resetIdel();
      return;
    }
    this.chooseNext();
  }

  /**
   * Chooses the next action. First comes an action that the player has asked for during the last one, then manual
   * control, and only then what goes on by itself.
   */
  chooseNext(): void {
    const { executer, steps } = this;
    if (this.startRequested() || executer.steer()) return;
    if (executer.isAttackAction() && executer.attack.attackContinueCheck()) return;
    if (steps.isOffCourse && executer.agenda.length > 0) executer.reParseAction();
    else if (!this.avoidBlock() && !this.followControllers()) executer.doAction();
  }

  /**
   * Starts a cast or action that the player has asked for. Returns false if there was none, or if it came to nothing
   * while the player steers: then he takes his next step.
   */
  private startRequested(): boolean {
    const { attack } = this.executer;
    if (!attack.castWaitingSupport() && !this.executer.startDelayed()) return false;
    return !controllers.manual.isSteering || this.steps.isMoving || ActMyseflManager.ins().isExecute();
  }

  /**
   * Whether the player fights, looks for his next target or picks up drops. Then he passes a portal without leaving
   * the map.
   */
  private get isFighting(): boolean {
    const { executer } = this;
    const isSearching = lead.type !== null && !executer.isBound;
    return lead.isRunning || isSearching || executer.isAttackAction() || executer.isPicking();
  }

  /**
   * Finds a new way if somebody stands on the next cell. Returns false if the way is free, or if the player gives up
   * a drop because it lies under that figure.
   */
  private avoidBlock(): boolean {
    const { executer } = this;
    const { canPassMonster, canPassPlayer } = BaseSceneManager.assets;
    if (!lead.isAutoPath || (canPassMonster && canPassPlayer)) return false;
    const { next } = executer.agenda;
    const isStep = next?.action === EXECUTE_MOVE_ONCE_MOUSE;
    if (!isStep || !ZelAstar.isBlock({ x: next.tx, y: next.ty })) return false;
    const { action, tx, ty } = executer.goal;
    const isDropCovered = action === EXECUTE_ACTION_PICK && tx === next.tx && ty === next.ty;
    if (isDropCovered) {
      executer.clearQueueAndTarget();
      return false;
    }
    executer.reParseAction();
    return true;
  }

  /**
   * Lets the pick-up or the automatic fight choose the next action, unless the player has a goal of his own. Returns
   * false if neither has anything to do.
   */
  private followControllers(): boolean {
    const { executer } = this;
    const { pickUp, autoFight } = controllers;
    if (executer.isBound) return false;
    if (pickUp?.autoOnHookPick()) {
      // Without a goal, the drops are flying to the player: he stands. Otherwise he walks on meanwhile.
      if (executer.goal.isEmpty) executer.resetIdel();
      return executer.goal.isEmpty || executer.isPicking();
    }
    if (executer.isAttackAction() && !executer.lockedFighter) return false;
    if (!autoFight?.checkContinuDo()) return false;
    return autoFight.isKillMonster();
  }
}
