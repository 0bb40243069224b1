import { Direction } from '../../core/kinds';
import { TimerManager } from '../../core/TimerManager';
import type { DisplayNode, Rect } from '../../engine';
import { UI_GuideArrow } from '../../gen/Common1';

/** The arrow disappears after this time. */
const SHOWN_MS = 20_000;
const CHECK_MS = 100;

/** Pages of the layout, by the side of the target on which the arrow stands. */
const PAGES: Record<number, number> = {
  [Direction.left]: 0,
  [Direction.top]: 1,
  [Direction.right]: 2,
  [Direction.bottom]: 3,
};

/** An arrow that points at a button, with a few words. */
export class GuideArrow extends UI_GuideArrow {
  target: DisplayNode | null = null;
  private page = 0;
  private words = '';
  private onEnd: (target: DisplayNode) => void = () => {};

  protected override onConstruct(): void {
    super.onConstruct();
    this.touchable = false;
  }

  /** Places the arrow beside a rectangle, on the side `direction`, and moves it by `dx` and `dy`. */
  setDirect(direction: number, { x, y, width, height }: Rect, text = '', dx = 0, dy = 0): void {
    const middleX = x + (width - this.width) / 2;
    const middleY = y + (height - this.height) / 2;
    const places: Record<number, [x: number, y: number]> = {
      [Direction.left]: [x - this.width, middleY],
      [Direction.right]: [x + width, middleY],
      [Direction.bottom]: [middleX, y + height],
      [Direction.top]: [middleX, y - this.height],
    };
    const [left, top] = places[direction] ?? places[Direction.left];
    this.setXY(Math.round(left + dx), Math.round(top + dy));
    this.page = PAGES[direction] ?? 0;
    if (text) this.words = text;
    TimerManager.frameOnce(1, this, this.showWords);
  }

  /** Shows the arrow for some time. Then `onEnd` is called with the target. */
  start(onEnd: (target: DisplayNode) => void): void {
    this.onEnd = onEnd;
    TimerManager.once(SHOWN_MS, this, this.onTimeOver);
    TimerManager.loop(CHECK_MS, this, this.followVisibility);
    this.followVisibility();
  }

  clear(): void {
    TimerManager.clearAll(this);
    this.target = null;
    this.removeSelf();
  }

  /**
   * Hides the arrow while its target is hidden or removed, for example because the window shows another page, or because
   * the icon bar is collapsed.
   */
  private followVisibility(): void {
    this.visible = this.target?.isVisibleOnStage ?? false;
  }

  private onTimeOver(): void {
    if (this.target) this.onEnd(this.target);
  }

  private showWords(): void {
    this.m_c1.selectedIndex = this.page;
    const label = [this.m_arrow0, this.m_arrow1, this.m_arrow2, this.m_arrow3][this.page];
    if (this.words) label.text = this.words;
  }
}

declare module '../../toolkit/Extensions' {
  interface Extensions {
    [UI_GuideArrow.URL]: GuideArrow;
  }
}
