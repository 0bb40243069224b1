import { ResUrl } from '../../core/ResUrl';
import { TimerManager } from '../../core/TimerManager';
import { Tween } from '../../engine';
import type { UIMovie } from '../../figures/movies/UIMovie';
import { PoolAnimation } from '../../figures/PoolAnimation';
import type { UI_MainView } from '../../gen/Main';
import { PictureLoader } from '../../toolkit';
import { ExpEffectTip } from './ExpEffectTip';
import type { HpAndPanel } from './HpAndPanel';

const LEAST_GAIN = 1000;
const MOST_WAITING = 10;
const EACH_MS = 50;
const FLIGHT_MS = 1000;
const FLARE = 601;
const FLARE_MS = 500;

function makeSpark(): PictureLoader {
  const spark = new PictureLoader();
  spark.url = 'ui://Main/exp_Effect_1';
  return spark;
}

/** What shows that experience comes in: rising lines, sparks that fly to the bar, and its flare. */
export class ExperienceSigns {
  private readonly waiting: string[] = [];
  private flare: UIMovie | null = null;
  private spark: PictureLoader | null = null;

  constructor(
    private readonly view: UI_MainView,
    private readonly menu: HpAndPanel,
  ) {}

  /** When ten lines wait already, the oldest goes and the new one isn't shown either. */
  showExpFont(gain: number): void {
    if (gain < LEAST_GAIN) return;
    if (this.waiting.length >= MOST_WAITING) this.waiting.shift();
    else this.waiting.push(`exp+${gain}`);
    TimerManager.loop(EACH_MS, this, this.showNext);
  }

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

  upLiZhiEffHander(): void {
    const at = this.menu.experienceEnd;
    if (!at) return;
    this.flare ??= PoolAnimation.createUIMovie();
    this.flare.playUrl(ResUrl.getSceneEffect(FLARE), true);
    this.flare.moveTo(at.x, at.y);
    this.view.addChild(this.flare);
    this.spark ??= makeSpark();
    this.spark.setXY(at.x - 17, at.y - 18);
    this.view.addChild(this.spark);
    TimerManager.once(FLARE_MS, this, this.endFlare);
  }

  private endFlare(): void {
    this.flare?.removeSelf();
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
    const { m_exBar: bar } = menu;
    const filled = bar.max > 0 ? Math.min(bar.value / bar.max, 1) : 0;
    tip.upData(text);
    tip.setXY(menu.x + Math.floor(filled * bar.width) - 40, menu.y + bar.y);
    this.view.addChild(tip);
    tip.playEff(menu.y - 50);
  }
}
