import { BaseClass } from '../../core/BaseClass';
import { MyselfEvent } from '../../core/events/MyselfEvent';
import { GConst } from '../../core/GConst';
import { StateInputType } from '../../core/kinds';
import { Logger } from '../../core/Logger';
import { Observer } from '../../core/Observer';
import { around } from '../around';
import type { StateInput } from './StateInput';

/** The methods of the own player's figure that its states call. */
interface StatedAvatar {
  playState(request: StateInput, state: EntityState): void;
}

const { idle, walk, run, attack, getgood, magic, stuck, dead } = StateInputType;

/** A state of the own player's figure. As long as it lasts, it decides which requested actions are played. */
export abstract class EntityState extends BaseClass {
  readonly isRepeat: boolean = false;
  /** When the state began, in milliseconds of the clock; 0 while the player is in another state. */
  time = 0;
  /** Name for the log. */
  protected abstract readonly name: string;
  /** The actions that may follow this state. */
  protected abstract readonly accepted: readonly StateInputType[];

  setTime(milliseconds: number): void {
    this.time = milliseconds;
  }

  /**
   * Lets the figure play a requested action if it may follow this state. Gives the request back to the pool.
   */
  handleInput(avatar: StatedAvatar, request: StateInput): void {
    const { type } = request;
    if (type !== null && this.accepts(request)) {
      const next = this.prepareNext(type, request.mustPlay);
      if (next) {
        request.isRepeat = next.isRepeat;
        avatar.playState(request, next);
      }
    } else {
      this.notHandler(avatar, request);
    }
    request.recycle();
  }

  /** Writes to the log that a request was refused. */
  notHandler(_avatar: StatedAvatar, { type }: StateInput): void {
    Logger.debug(`${this.name}当前状态机不处理此类行为：${type}`);
  }

  protected accepts({ type }: StateInput): boolean {
    return type !== null && this.accepted.includes(type);
  }

  /**
   * Returns the next state for an accepted action; null when another action is still going on. Every action
   * except walking, picking up and dying ends the player's move; being hit also keeps him from acting for a
   * moment.
   */
  private prepareNext(type: StateInputType, mustPlay: boolean): EntityState | null {
    switch (type) {
      case idle:
        if (around.isExecute() && !mustPlay) return null;
        break;
      case attack:
      case magic:
        break;
      case stuck:
        if (around.isExecute()) {
          Logger.debug('有动作在执行不播放受击');
          return null;
        }
        around.startExecute(GConst.TIME_STUCK);
        break;
      case walk:
      case run:
      case getgood:
      case dead:
        return EntityStates.getState(type);
      default:
        Logger.log('未处理的状态机类型：', type);
        return null;
    }
    Observer.ins().notify(MyselfEvent.CLEARE_MOVE);
    return EntityStates.getState(type);
  }
}

class IdleState extends EntityState {
  override readonly isRepeat = true;
  protected readonly name = 'IdleState';
  protected readonly accepted = [idle, walk, run, attack, getgood, magic, stuck, dead];
}

class WalkState extends EntityState {
  override readonly isRepeat = true;
  protected readonly name = 'WalkState';
  protected readonly accepted = [idle, walk, run, attack, magic, dead];
}

class RunState extends EntityState {
  override readonly isRepeat = true;
  protected readonly name = 'RunState';
  protected readonly accepted = [idle, walk, run, attack, magic, dead];
}

class AttackState extends EntityState {
  protected readonly name = 'AttackState';
  protected readonly accepted = [idle, walk, run, attack, dead];
}

class MagicState extends EntityState {
  protected readonly name = 'MagicState';
  protected readonly accepted = [idle, walk, run, attack, magic, dead];
}

class GetGoodState extends EntityState {
  override readonly isRepeat = true;
  protected readonly name = 'GetGoodState';
  protected readonly accepted = [idle, walk, run, attack, dead];
}

class StuckState extends EntityState {
  protected readonly name = 'StuckState';
  protected readonly accepted = [idle, walk, run, attack, stuck, dead];
}

class DeadState extends EntityState {
  protected readonly name = 'DeadState';
  protected readonly accepted = [idle];

  override notHandler(avatar: StatedAvatar, request: StateInput): void {
    if (request.type === idle) Logger.debug('死亡状态下禁止操作');
    else super.notHandler(avatar, request);
  }

  /** A dead player accepts only a request with `mustPlay`, which comes with his revival. */
  protected override accepts(request: StateInput): boolean {
    return request.mustPlay && super.accepts(request);
  }
}

/** The states of the own player. Other figures only read `isRepeat` from them. */
export const EntityStates = {
  Idle: IdleState.ins(),
  Walk: WalkState.ins(),
  Run: RunState.ins(),
  Attack: AttackState.ins(),
  Dead: DeadState.ins(),
  Magic: MagicState.ins(),
  GetGood: GetGoodState.ins(),
  Stuck: StuckState.ins(),

  getState(type: StateInputType): EntityState {
    return BY_TYPE[type] ?? EntityStates.Idle;
  },
};

const BY_TYPE: Partial<Record<StateInputType, EntityState>> = {
  [walk]: EntityStates.Walk,
  [run]: EntityStates.Run,
  [attack]: EntityStates.Attack,
  [getgood]: EntityStates.GetGood,
  [magic]: EntityStates.Magic,
  [stuck]: EntityStates.Stuck,
  [dead]: EntityStates.Dead,
};
