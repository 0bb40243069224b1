import { ResUrl } from '../../core/ResUrl';
import { TimerManager } from '../../core/TimerManager';
import { Tween } from '../../engine';
import type { UIMovie } from '../../figures/movies/UIMovie';
import { PoolAnimation } from '../../figures/PoolAnimation';
import type { UI_MainView } from '../../gen/Main';
import { PictureLoader } from '../../toolkit';
import { ExpEffectTip } from './ExpEffectTip';
import type { HpAndPanel } from './HpAndPanel';

/** If the player gets fewer experience points than this, no text is shown. */
const LEAST_GAIN = 1000;
/** At most this number of texts can wait to be shown. */
const LONGEST_QUEUE = 10;
/** Milliseconds between two texts. */
const INTERVAL_MS = 50;
const FLIGHT_MS = 1000;
/** Id of the animation at the end of the experience bar, and how long it is shown. */
const FLASH = 601;
const FLASH_MS = 500;

function makeSpark(): PictureLoader {
  const spark = new PictureLoader();
  spark.url = 'ui://Main/exp_Effect_1';
  return spark;
}

/**
 * Animations for the experience points that the player gets: texts that move up from the experience bar, and sparks
 * that fly to it.
 */
export class ExperienceSigns {
  /** The texts that will be shown next. */
  private readonly waiting: string[] = [];
  private flash: UIMovie | null = null;
  private spark: PictureLoader | null = null;

  constructor(
    private readonly view: UI_MainView,
    private readonly menu: HpAndPanel,
  ) {}

  /** Shows a gain of experience as text. If too many texts are waiting, drops this one and also the oldest one. */
  showExpFont(gain: number): void {
    if (gain < LEAST_GAIN) return;
    if (this.waiting.length >= LONGEST_QUEUE) this.waiting.shift();
    else this.waiting.push(`exp+${gain}`);
    TimerManager.loop(INTERVAL_MS, this, this.showNext);
  }

  /** Shows how a spark flies from this point of the screen to the end of the experience bar. */
  showExpEffect1(from: { x: number; y: number }): void {
    const to = this.menu.experienceEnd;
    if (!to) return;
    const spark = makeSpark();
    spark.scale.set(0.6);
    const { x, y } = this.view.fromStage(from.x, from.y);
    spark.setXY(x, y);
    this.view.addChild(spark);
    const end = { x: to.x - 24, y: to.y - 25, scaleX: 1.4, scaleY: 1.4 };
    Tween.to(spark, end, FLIGHT_MS, { onEnd: () => spark.dispose() });
  }

  /** Plays an animation at the end of the experience bar. */
  upLiZhiEffHander(): void {
    const place = this.menu.experienceEnd;
    if (!place) return;
    this.flash ??= PoolAnimation.createUIMovie();
    this.flash.playUrl(ResUrl.getSceneEffect(FLASH), true);
    this.flash.moveTo(place.x, place.y);
    this.view.addChild(this.flash);
    this.spark ??= makeSpark();
    this.spark.setXY(place.x - 17, place.y - 18);
    this.view.addChild(this.spark);
    TimerManager.once(FLASH_MS, this, this.hideFlash);
  }

  private hideFlash(): void {
    this.flash?.removeSelf();
    this.spark?.removeSelf();
  }

  private showNext(): void {
    const text = this.waiting.shift();
    const tip = text === undefined ? null : ExpEffectTip.getPools();
    if (text === undefined || !tip) {
      TimerManager.clear(this, this.showNext);
      return;
    }
    const { menu } = this;
    const bar = menu.m_exBar;
    const filledShare = bar.max > 0 ? Math.min(bar.value / bar.max, 1) : 0;
    tip.upData(text);
    tip.setXY(menu.x + Math.floor(filledShare * bar.width) - 40, menu.y + bar.y);
    this.view.addChild(tip);
    tip.playEff(menu.y - 50);
  }
}
