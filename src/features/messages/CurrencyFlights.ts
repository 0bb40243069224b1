import { ItemConst } from '../../core/constants/ItemConst';
import { GConst } from '../../core/GConst';
import { MovieUIType } from '../../core/kinds';
import { TimerManager } from '../../core/TimerManager';
import { type DisplayNode, Tween } from '../../engine';
import type { UIMovie } from '../../figures/movies/UIMovie';
import { PoolAnimation } from '../../figures/PoolAnimation';

/** The burst of each kind of money, and its coins. */
const EFFECTS: Record<number, readonly [burst: number, coin: number]> = {
  [ItemConst.JIN_BI]: [7032, 7033],
  [ItemConst.YUAN_BAO]: [7034, 7035],
  [ItemConst.DIAMOND]: [7036, 7037],
};
const COINS = 4;
const SPREAD = 100;
const APPEAR_MS = 400;
const APART_MS = 220;
const FLY_MS = 500;
/** Coins land in the middle of the bag's button. */
const INTO_BAG = 30;

/** Money that came in bursts from the middle of the screen and flies into the bag, one kind after the other. */
export class CurrencyFlights {
  isFly = false;
  private getMoney: UIMovie | null = null;
  private readonly pointArr: number[] = [];
  /** Coins that haven't arrived. */
  private readonly loadArr = new Set<UIMovie>();
  private onLanded: (() => void) | null = null;

  constructor(private readonly layer: DisplayNode) {}

  playFlyArr(currencies: readonly number[]): void {
    this.pointArr.push(...currencies);
    if (!this.isFly) this.next();
  }

  playCurrencyFlyEff(currency: number, onEnd: (() => void) | null = null): void {
    const effects = EFFECTS[currency];
    if (!effects) {
      onEnd?.();
      return;
    }
    const { x, y } = GConst.GOLD_POS;
    this.getMoney ??= PoolAnimation.createUIMovie();
    this.getMoney.moveTo(x, y);
    this.getMoney.play(effects[0], MovieUIType.EffUI);
    this.layer.addChild(this.getMoney);
    this.onLanded = onEnd;
    for (let i = 0; i < COINS; i++) this.toss(effects[1], APPEAR_MS + APART_MS * i);
  }

  clearFlyArr(): void {
    this.isFly = false;
    this.pointArr.length = 0;
    this.onLanded = null;
    for (const coin of this.loadArr) this.take(coin);
  }

  private next(): void {
    const currency = this.pointArr.shift();
    this.isFly = currency !== undefined;
    if (currency !== undefined) this.playCurrencyFlyEff(currency, () => this.next());
  }

  private toss(effect: number, delay: number): void {
    const around = () => (Math.random() * 2 - 1) * SPREAD;
    const coin = PoolAnimation.createUIMovie();
    const { x, y } = GConst.GOLD_POS;
    coin.moveTo(x + around(), y + around());
    coin.alpha = 0;
    coin.play(effect, MovieUIType.EffUI, true);
    this.layer.addChild(coin);
    this.loadArr.add(coin);
    Tween.to(coin, { alpha: 1 }, APPEAR_MS);
    // The coin's own timer: one that is taken away never flies.
    TimerManager.once(delay, coin, flyHome, [() => this.land(coin)]);
  }

  private land(coin: UIMovie): void {
    this.take(coin);
    if (this.loadArr.size > 0) return;
    const { onLanded } = this;
    this.onLanded = null;
    onLanded?.();
  }

  private take(coin: UIMovie): void {
    this.loadArr.delete(coin);
    TimerManager.clearAll(coin);
    Tween.kill(coin);
    coin.recycle();
  }
}

function flyHome(this: UIMovie, onEnd: () => void): void {
  const { x, y } = GConst.PACK_POS;
  this.alpha = 1;
  Tween.to(this as { x: number; y: number }, { x: x + INTO_BAG, y: y + INTO_BAG }, FLY_MS, {
    ease: 'cubicIn',
    onEnd,
  });
}
