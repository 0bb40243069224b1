import { BaseClass, SingletonError } from '../../core/BaseClass';
import { MyselfEvent } from '../../core/events/MyselfEvent';
import { Observer } from '../../core/Observer';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { ActExecuter } from '../actions/ActExecuter';
import { ActMyseflManager } from '../actions/ActMyseflManager';
import { NewSkillManager } from '../skill/NewSkillManager';

const made = new Set<unknown>();

/** A skill that moves or hides people. While the own player is one of them its other doings are held still. */
export abstract class SpecialSkill extends BaseClass {
  constructor() {
    super();
    if (made.has(this.constructor)) throw new SingletonError(this);
    made.add(this.constructor);
  }

  protected get isHolding(): boolean {
    return NewSkillManager.ins().currSpeciaSkill === this;
  }

  /** Plays what the server tells. */
  abstract onResponse(...reply: never[]): void;

  /** A new map ends it. */
  onMapLoading(): void {
    this.release();
  }

  /** The own player is free: what it did before goes on. */
  onMyActionDone(): void {
    this.release();
    ActExecuter.ins().onActionDone(true);
    Observer.ins().notify(MyselfEvent.SKILL_RELEASE_SKILL);
  }

  /** The own player is free, and does nothing yet. */
  reset(): void {
    this.release();
    Observer.ins().notify(MyselfEvent.SKILL_RELEASE_SKILL);
  }

  protected hold(milliseconds: number): void {
    ActMyseflManager.ins().startExecute(milliseconds);
    NewSkillManager.ins().currSpeciaSkill = this;
  }

  /** Its time is over, and the last frame of its way may still be due. */
  protected arrive(): void {
    const { myPlayer } = BaseSceneManager;
    myPlayer.stopTween();
    myPlayer.updatePos();
    myPlayer.onUpdatePos();
  }

  private release(): void {
    NewSkillManager.ins().currSpeciaSkill = null;
  }
}
