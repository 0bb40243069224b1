import { BaseClass, SingletonError } from '../../core/BaseClass';
import { MyselfEvent } from '../../core/events/MyselfEvent';
import { Observer } from '../../core/Observer';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { ActExecuter } from '../actions/ActExecuter';
import { ActMyseflManager } from '../actions/ActMyseflManager';
import { NewSkillManager } from '../skill/NewSkillManager';

/** The classes of special skills of which an instance exists. */
const made = new Set<unknown>();

/** A skill that moves or hides players. While it moves or hides the own player, he can't do anything else. */
export abstract class SpecialSkill extends BaseClass {
  constructor() {
    super();
    if (made.has(this.constructor)) throw new SingletonError(this);
    made.add(this.constructor);
  }

  protected get isHolding(): boolean {
    return NewSkillManager.ins().currSpeciaSkill === this;
  }

  /** Shows the skill as the server reports it. */
  abstract onResponse(...reply: never[]): void;

  /** A new map begins to load: the skill ends. */
  onMapLoading(): void {
    this.release();
  }

  /** The skill has ended: the own player continues with his last action. */
  onMyActionDone(): void {
    this.release();
    ActExecuter.ins().onActionDone(true);
    Observer.ins().notify(MyselfEvent.SKILL_RELEASE_SKILL);
  }

  /** Ends the skill. The own player can act again, but does nothing yet. */
  reset(): void {
    this.release();
    Observer.ins().notify(MyselfEvent.SKILL_RELEASE_SKILL);
  }

  /** Lets the own player do nothing else for some milliseconds, and until the skill ends. */
  protected hold(milliseconds: number): void {
    ActMyseflManager.ins().startExecute(milliseconds);
    NewSkillManager.ins().currSpeciaSkill = this;
  }

  /** Puts the own player on the cell where his movement ends: its last frame may still be missing. */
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
