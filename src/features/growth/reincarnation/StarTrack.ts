import { MovieUIType } from '../../../core/kinds';
import { DisplayNode, Tween } from '../../../engine';
import type { UIMovie } from '../../../figures/movies/UIMovie';
import { PoolAnimation } from '../../../figures/PoolAnimation';
import type { UI_ZhuanShengView } from '../../../gen/ZhuanSheng';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { BezierFlyManager } from './BezierFlyManager';

const [SPARK, STAR] = [6002, 6003];
const [CURVE_MS, LANDING_MS] = [800, 500];
/** The spark turns beside the button with the explanation. */
const TURNING_POINT = { x: -20, y: 100 };
const BEND = 100;
/** The fewest tasks that a turn has. */
const LEAST = 4;

/** A star for each task of a turn, and the spark that flies from a claimed task to the next of them. */
export class StarTrack {
  /** On the stage, where the button of the last claimed task was. */
  static TURN_EFFECT_START_POS = { x: 0, y: 0 };
  /** A spark is on its way. */
  isPlaying = false;
  private readonly lights: readonly UiEffect[];
  private spark: { node: DisplayNode; movie: UIMovie } | null = null;
  private flyEffBezierKey = 0;

  constructor(private readonly view: UI_ZhuanShengView) {
    this.lights = this.holders.map((holder) => new UiEffect(holder));
  }

  /** Lights so many of the stars; the bar between them is as long as that. */
  show(lit: number, count: number): void {
    const { view } = this;
    view.m_c3.selectedIndex = Math.max(count - LEAST, 0);
    view.m_c2.selectedIndex = lit;
    view.m_pro.fillAmount = lit === count ? 1 : Math.max((lit - 1) / (count - 1), 0);
    this.playStarEff();
  }

  /** Flies a spark from where the task was claimed; `onEnd` when it has reached its star. */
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
    this.flyEffBezierKey = flights.playEffect(CURVE_MS, node, start, control, end, () => {
      const star = this.stars[this.view.m_c2.selectedIndex];
      const { x, y } = star?.toStage(star.width / 2, star.height / 2) ?? end;
      Tween.to(node, { x, y }, LANDING_MS, {
        ease: 'expoIn',
        onEnd: () => {
          this.stopFlight();
          onEnd();
        },
      });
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
