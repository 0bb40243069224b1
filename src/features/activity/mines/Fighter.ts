import { type Direction, MovieUIType, StateInputType } from '../../../core/kinds';
import { TimerManager } from '../../../core/TimerManager';
import { StateInput } from '../../../figures/avatar/StateInput';
import type { UIAvatar } from '../../../figures/avatar/UIAvatar';
import { PoolAnimation } from '../../../figures/PoolAnimation';
import type { Holder } from '../../../toolkit';

/** The longest that an action plays: one whose pictures don't come is over then. */
const LONGEST_MS = 1500;
const SCALE = 1.7;

/** One side of a fight in a window: it strikes once for each exchange, then stands or falls. */
export class Fighter {
  private figure: UIAvatar | null = null;
  private exchange = 0;

  constructor(
    private readonly place: Holder,
    private readonly direction: Direction,
  ) {}

  begin(cloth: number, weapon: number): void {
    this.end();
    const figure = PoolAnimation.createUIAvatar();
    figure.scale.set(SCALE);
    figure.setClothId(cloth, MovieUIType.PlayerScene, this.direction);
    figure.setWeaponId(weapon, this.direction);
    this.figure = this.place.addChild(figure);
    this.exchange = 0;
  }

  /** Strikes as often as there are exchanges, but once at least; `onStruck` hears the number of each that there is. */
  fight(exchanges: number, onStruck: (exchange: number) => void, onEnd: () => void): void {
    this.act(StateInputType.attack, () => {
      const { exchange } = this;
      this.exchange++;
      if (exchange < exchanges) onStruck(exchange);
      if (this.exchange < exchanges) this.fight(exchanges, onStruck, onEnd);
      else onEnd();
    });
  }

  stand(): void {
    this.figure?.handState(StateInput.create(StateInputType.idle, this.direction));
  }

  fall(onFallen: () => void): void {
    this.act(StateInputType.dead, onFallen);
  }

  end(): void {
    TimerManager.clearAll(this);
    this.figure?.recycle();
    this.figure = null;
  }

  private act(action: StateInputType, onDone: () => void): void {
    const done = () => {
      TimerManager.clearAll(this);
      // A pass may end again before the next action begins.
      if (isDone || !this.figure) return;
      isDone = true;
      onDone();
    };
    let isDone = false;
    this.figure?.handState(StateInput.create(action, this.direction), done);
    TimerManager.once(LONGEST_MS, this, done);
  }
}
