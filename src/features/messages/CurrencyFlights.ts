import { ItemConst } from '../../core/constants/ItemConst';
import { GConst } from '../../core/GConst';
import { MovieUIType } from '../../core/kinds';
import { TimerManager } from '../../core/TimerManager';
import { type DisplayNode, Tween } from '../../engine';
import type { UIMovie } from '../../figures/movies/UIMovie';
import { PoolAnimation } from '../../figures/PoolAnimation';

/** Ids of the animations for each kind of money: a flash in the middle of the screen, and a coin. */
const EFFECTS: Record<number, { flash: number; coin: number }> = {
  [ItemConst.JIN_BI]: { flash: 7032, coin: 7033 },
  [ItemConst.YUAN_BAO]: { flash: 7034, coin: 7035 },
  [ItemConst.DIAMOND]: { flash: 7036, coin: 7037 },
};
const COINS = 4;
/** Coins appear at most this far from the flash, in pixels. */
const SPREAD = 100;
const APPEAR_MS = 400;
/** Milliseconds after one coin has started to fly until the next one starts. */
const INTERVAL_MS = 220;
const FLY_MS = 500;
/** Distance in pixels from the left or upper edge of the bag's button to its middle. */
const BUTTON_MIDDLE = 30;

/** An animation for money that the player gets: coins appear in the middle of the screen and fly into the bag. */
export class CurrencyFlights {
  /** Whether coins are flying. */
  isFly = false;
  /** The flash in the middle of the screen. */
  private getMoney: UIMovie | null = null;
  /** The kinds of money whose coins will fly next. */
  private readonly pointArr: number[] = [];
  /** The coins that are on the screen. */
  private readonly loadArr = new Set<UIMovie>();
  /** Called when the last coin has reached the bag. */
  private onLanded: (() => void) | null = null;

  constructor(private readonly layer: DisplayNode) {}

  /** Shows the coins for several kinds of money, one kind after the other. */
  playFlyArr(currencies: readonly number[]): void {
    this.pointArr.push(...currencies);
    if (!this.isFly) this.playNext();
  }

  /** Shows the coins for one kind of money. `onEnd` is called when all coins have reached the bag. */
  playCurrencyFlyEff(currency: number, onEnd: (() => void) | null = null): void {
    const effects = EFFECTS[currency];
    if (!effects) {
      onEnd?.();
      return;
    }
    const { x, y } = GConst.GOLD_POS;
    this.getMoney ??= PoolAnimation.createUIMovie();
    this.getMoney.moveTo(x, y);
    this.getMoney.play(effects.flash, MovieUIType.EffUI);
    this.layer.addChild(this.getMoney);
    this.onLanded = onEnd;
    for (let i = 0; i < COINS; i++) this.addCoin(effects.coin, APPEAR_MS + INTERVAL_MS * i);
  }

  /** Removes all coins from the screen, and cancels those that would fly next. */
  clearFlyArr(): void {
    this.isFly = false;
    this.pointArr.length = 0;
    this.onLanded = null;
    for (const coin of this.loadArr) this.removeCoin(coin);
  }

  private playNext(): void {
    const currency = this.pointArr.shift();
    this.isFly = currency !== undefined;
    if (currency !== undefined) this.playCurrencyFlyEff(currency, () => this.playNext());
  }

  /** Adds a coin near the flash. It starts to fly after `delay` milliseconds. */
  private addCoin(effect: number, delay: number): void {
    const randomOffset = () => (Math.random() * 2 - 1) * SPREAD;
    const coin = PoolAnimation.createUIMovie();
    const { x, y } = GConst.GOLD_POS;
    coin.moveTo(x + randomOffset(), y + randomOffset());
    coin.alpha = 0;
    coin.play(effect, MovieUIType.EffUI, true);
    this.layer.addChild(coin);
    this.loadArr.add(coin);
    Tween.to(coin, { alpha: 1 }, APPEAR_MS);
    // Use the coin as the timer's owner. `removeCoin` then stops the timer, too.
    TimerManager.once(delay, coin, flyToBag, [() => this.land(coin)]);
  }

  private land(coin: UIMovie): void {
    this.removeCoin(coin);
    if (this.loadArr.size > 0) return;
    const { onLanded } = this;
    this.onLanded = null;
    onLanded?.();
  }

  private removeCoin(coin: UIMovie): void {
    this.loadArr.delete(coin);
    TimerManager.clearAll(coin);
    Tween.kill(coin);
    coin.recycle();
  }
}

/** Moves a coin to the bag. A timer calls this function with the coin as `this`. */
function flyToBag(this: UIMovie, onEnd: () => void): void {
  const { x, y } = GConst.PACK_POS;
  const goal = { x: x + BUTTON_MIDDLE, y: y + BUTTON_MIDDLE };
  this.alpha = 1;
  Tween.to(this as { x: number; y: number }, goal, FLY_MS, { ease: 'cubicIn', onEnd });
}
