import { type Direction, MovieUIType, StateInputType } from '../../../core/kinds';
import { TimerManager } from '../../../core/TimerManager';
import { StateInput } from '../../../figures/avatar/StateInput';
import type { UIAvatar } from '../../../figures/avatar/UIAvatar';
import { PoolAnimation } from '../../../figures/PoolAnimation';
import type { Holder } from '../../../toolkit';

/** An action ends after this time at the latest, also if its pictures can't be loaded. */
const MAX_ACTION_MS = 1500;
const SCALE = 1.7;

/** A player's figure in a window that plays a fight. It attacks once in each round. */
export class Fighter {
  private figure: UIAvatar | null = null;
  /** Number of rounds that are over. */
  private roundsDone = 0;

  constructor(
    private readonly place: Holder,
    private readonly direction: Direction,
  ) {}

  /** Creates the figure. */
  begin(cloth: number, weapon: number): void {
    this.end();
    const figure = PoolAnimation.createUIAvatar();
    figure.scale.set(SCALE);
    figure.setClothId(cloth, MovieUIType.PlayerScene, this.direction);
    figure.setWeaponId(weapon, this.direction);
    this.figure = this.place.addChild(figure);
    this.roundsDone = 0;
  }

  /**
   * Plays the attacks of all rounds. `onHit` is called after each one with the index of the round, and `onEnd` after the
   * last one. In a fight without rounds, the figure attacks once, and only `onEnd` is called.
   */
  fight(rounds: number, onHit: (round: number) => void, onEnd: () => void): void {
    this.play(StateInputType.attack, () => {
      const round = this.roundsDone;
      this.roundsDone++;
      if (round < rounds) onHit(round);
      if (this.roundsDone < rounds) this.fight(rounds, onHit, onEnd);
      else onEnd();
    });
  }

  stand(): void {
    this.figure?.handState(StateInput.create(StateInputType.idle, this.direction));
  }

  die(onDead: () => void): void {
    this.play(StateInputType.dead, onDead);
  }

  /** Removes the figure. */
  end(): void {
    TimerManager.clearAll(this);
    this.figure?.recycle();
    this.figure = null;
  }

  private play(action: StateInputType, onDone: () => void): void {
    let isDone = false;
    const finish = () => {
      TimerManager.clearAll(this);
      // The figure may report the end of the same action a second time.
      if (isDone || !this.figure) return;
      isDone = true;
      onDone();
    };
    this.figure?.handState(StateInput.create(action, this.direction), finish);
    TimerManager.once(MAX_ACTION_MS, this, finish);
  }
}
