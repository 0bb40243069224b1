import { EnumPlayerAction } from '../../core/enums';
import { ZelAstar } from '../../grid/ZelAstar';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { ClientMovieManager } from '../../world/ClientMovieManager';
import { lead } from '../../world/lead';
import { NewSkillManager } from '../skill/NewSkillManager';
import { ActMyseflManager } from './ActMyseflManager';
import type { Runner } from './Runner';
import type { Steps } from './Steps';
import { whatNext } from './whatNext';

const { EXECUTE_ACTION_PICK, EXECUTE_MOVE_ONCE_MOUSE } = EnumPlayerAction;

/** What it asks of whom it leads on. */
interface OnwardRunner extends Runner {
  readonly attack: { attackContinueCheck(): boolean; castAside(): boolean };
  readonly lockedFighter: object | null;
  readonly isBound: boolean;
  isPicking(): boolean;
  isAttackAction(): boolean;
  resetIdel(): void;
  reParseAction(): void;
  steer(): boolean;
  doDelayed(): boolean;
}

/** Finds what follows when a step, a strike or a cast of the own player is over. */
export class Onward {
  constructor(
    private readonly executer: OnwardRunner,
    private readonly steps: Steps,
  ) {}

  go(): void {
    const { executer } = this;
    const { myPlayer: me } = BaseSceneManager;
    me.checkAlpha();
    if (NewSkillManager.ins().currSpeciaSkill) return;
    const { x, y } = me.logicPos;
    if (!executer.isPicking()) whatNext.gatherer?.autoPickUnderFeet(x, y);
    if (!this.isFighting && ClientMovieManager.ins().getPortInfoByXY(x, y)) {
      executer.clearQueueAndTarget();
      executer.resetIdel();
      return;
    }
    this.next();
  }

  /** What the player's hands have asked for comes first, then where they lead; only then what goes on by itself. */
  next(): void {
    const { executer, steps } = this;
    if (this.doAsked() || executer.steer()) return;
    if (executer.isAttackAction() && executer.attack.attackContinueCheck()) return;
    if (steps.isOffCourse && executer.agenda.length > 0) executer.reParseAction();
    else if (!this.avoidBlock() && !this.followOthers()) executer.doAction();
  }

  /** @returns false when there was nothing, or it came to nothing and his hands lead on. */
  private doAsked(): boolean {
    const { attack } = this.executer;
    if (!attack.castAside() && !this.executer.doDelayed()) return false;
    return !whatNext.hands.isSteering || this.steps.isMoving || ActMyseflManager.ins().isExecute();
  }

  /** Whoever fights, or looks for the next, leaves through no portal. */
  private get isFighting(): boolean {
    const { executer } = this;
    const looksOn = lead.type !== null && !executer.isBound;
    return lead.isRunning || looksOn || executer.isAttackAction() || executer.isPicking();
  }

  /** Somebody has come to stand where the next step leads. @returns whether the player goes round him. */
  private avoidBlock(): boolean {
    const { executer } = this;
    const { canPassMonster, canPassPlayer } = BaseSceneManager.assets;
    if (!lead.isAutoPath || (canPassMonster && canPassPlayer)) return false;
    const { next } = executer.agenda;
    if (next?.action !== EXECUTE_MOVE_ONCE_MOUSE || !ZelAstar.isBlock({ x: next.tx, y: next.ty }))
      return false;
    const { action, tx, ty } = executer.goal;
    const isLost = action === EXECUTE_ACTION_PICK && tx === next.tx && ty === next.ty;
    if (isLost) executer.clearQueueAndTarget();
    else executer.reParseAction();
    return !isLost;
  }

  /** Drops and fights lead on whoever has nothing else to do. */
  private followOthers(): boolean {
    const { executer } = this;
    const { gatherer, hunter } = whatNext;
    if (executer.isBound) return false;
    if (gatherer?.autoOnHookPick()) {
      // He needn't go anywhere for what flies to him, nor wait for it on his way.
      if (executer.goal.isEmpty) executer.resetIdel();
      return executer.goal.isEmpty || executer.isPicking();
    }
    if (executer.isAttackAction() && !executer.lockedFighter) return false;
    return (hunter?.checkContinuDo() && hunter.isKillMonster()) || false;
  }
}
