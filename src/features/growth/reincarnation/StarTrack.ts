import { MovieUIType } from '../../../core/kinds';
import { DisplayNode, Tween } from '../../../engine';
import type { UIMovie } from '../../../figures/movies/UIMovie';
import { PoolAnimation } from '../../../figures/PoolAnimation';
import type { UI_ZhuanShengView } from '../../../gen/ZhuanSheng';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { BezierFlyManager } from './BezierFlyManager';

/** Effect that flies to a star. */
const SPARK = 6002;
/** Effect of a star that the player has earned. */
const STAR = 6003;
/** Milliseconds in which the spark flies from the claimed task to the help button. */
const CURVE_MS = 800;
/** Milliseconds in which the spark flies from the help button to the star. */
const LANDING_MS = 500;
/** Where the spark turns towards its star, relative to the help button. */
const TURNING_POINT = { x: -20, y: 100 };
/** Pixels by which the spark's way to the help button bends to the right and up. */
const BEND = 100;
/** The smallest number of tasks that a reincarnation level has. */
const LEAST = 4;

/** The stars of a reincarnation level. Each claimed task lights one of them, and a spark flies to it. */
export class StarTrack {
  /** Where the spark starts: the button of the task that was claimed last, on the stage. */
  static TURN_EFFECT_START_POS = { x: 0, y: 0 };
  /** Whether a spark is flying. */
  isPlaying = false;
  private readonly lights: readonly UiEffect[];
  private spark: { node: DisplayNode; movie: UIMovie } | null = null;
  /** Key of the flight in `BezierFlyManager`. */
  private flyEffBezierKey = 0;

  constructor(private readonly view: UI_ZhuanShengView) {
    this.lights = this.holders.map((holder) => new UiEffect(holder));
  }

  /** Lights the first `lit` of `count` stars. The bar between the stars grows with them. */
  show(lit: number, count: number): void {
    const { view } = this;
    view.m_c3.selectedIndex = Math.max(count - LEAST, 0);
    view.m_c2.selectedIndex = lit;
    view.m_pro.fillAmount = lit === count ? 1 : Math.max((lit - 1) / (count - 1), 0);
    this.playStarEff();
  }

  /** Flies a spark to the next star, and calls `onEnd` when it has arrived. Does nothing while a spark is flying. */
  fly(onEnd: () => void): void {
    if (this.isPlaying) return;
    this.isPlaying = true;
    const flights = BezierFlyManager.ins();
    const start = StarTrack.TURN_EFFECT_START_POS;
    const end = this.view.m_tipBtn.toStage(TURNING_POINT.x, TURNING_POINT.y);
    const control = { x: end.x + BEND, y: end.y - BEND };
    const node = this.makeSpark();
    node.position.set(start.x, start.y);
    flights.recycleEffect(this.flyEffBezierKey);
    const land = () => this.land(node, end, onEnd);
    this.flyEffBezierKey = flights.playEffect(CURVE_MS, node, start, control, end, land);
  }

  /** Flies the spark on to its star. If there is no such star, it stays at `fallback`. */
  private land(node: DisplayNode, fallback: { x: number; y: number }, onEnd: () => void): void {
    const star = this.stars[this.view.m_c2.selectedIndex];
    const { x, y } = star?.toStage(star.width / 2, star.height / 2) ?? fallback;
    Tween.to(node, { x, y }, LANDING_MS, {
      ease: 'expoIn',
      onEnd: () => {
        this.stopFlight();
        onEnd();
      },
    });
  }

  clear(): void {
    this.stopFlight();
    for (const light of this.lights) light.clear();
  }

  private get stars() {
    const { view } = this;
    return [view.m_star1, view.m_star2, view.m_star3, view.m_star4, view.m_star5, view.m_star6];
  }

  private get holders() {
    const { m_starMode1, m_starMode2, m_starMode3, m_starMode4, m_starMode5, m_starMode6 } = this.view;
    return [m_starMode1, m_starMode2, m_starMode3, m_starMode4, m_starMode5, m_starMode6];
  }

  /** Shows an effect on each lit star. */
  private playStarEff(): void {
    const lit = this.view.m_c2.selectedIndex;
    for (const [i, star] of this.stars.entries()) {
      const holder = this.holders[i];
      holder.visible = i < lit;
      holder.setXY(star.x + star.width / 2, star.y + star.height / 2);
      if (i < lit) this.lights[i].loop(STAR);
      else this.lights[i].clear();
    }
  }

  private makeSpark(): DisplayNode {
    const node = new DisplayNode();
    const movie = node.addChild(PoolAnimation.createUIMovie());
    movie.play(SPARK, MovieUIType.EffUI, true);
    this.spark = { node, movie };
    return node;
  }

  private stopFlight(): void {
    this.isPlaying = false;
    BezierFlyManager.ins().recycleEffect(this.flyEffBezierKey);
    if (!this.spark) return;
    const { node, movie } = this.spark;
    this.spark = null;
    Tween.kill(node);
    movie.recycle();
    node.destroy();
  }
}
