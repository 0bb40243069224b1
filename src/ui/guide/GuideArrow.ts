import { Direction } from '../../core/kinds';
import { TimerManager } from '../../core/TimerManager';
import type { DisplayNode, Rect } from '../../engine';
import { UI_GuideArrow } from '../../gen/Common1';

const LIFE_MS = 20_000;
const LOOK_MS = 100;

/** Page of the arrow for the side of the target where it stands. */
const PAGES: Record<number, number> = {
  [Direction.left]: 0,
  [Direction.top]: 1,
  [Direction.right]: 2,
  [Direction.bottom]: 3,
};

/** Points at something, with a few words. */
export class GuideArrow extends UI_GuideArrow {
  target: DisplayNode | null = null;
  private page = 0;
  private words = '';
  private end: (target: DisplayNode) => void = () => {};

  protected override onConstruct(): void {
    super.onConstruct();
    this.touchable = false;
  }

  /** Stands on a side of a rectangle. */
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

  /** Begins its life; `onEnd` hears when it is over. */
  start(onEnd: (target: DisplayNode) => void): void {
    this.end = onEnd;
    TimerManager.once(LIFE_MS, this, this.onOld);
    TimerManager.loop(LOOK_MS, this, this.showWithTarget);
    this.showWithTarget();
  }

  clear(): void {
    TimerManager.clearAll(this);
    this.target = null;
    this.removeSelf();
  }

  /** The page that the target is on may have been turned. */
  private showWithTarget(): void {
    this.visible = this.target?.visible ?? false;
  }

  private onOld(): void {
    if (this.target) this.end(this.target);
  }

  private showWords(): void {
    this.m_c1.selectedIndex = this.page;
    const label = [this.m_arrow0, this.m_arrow1, this.m_arrow2, this.m_arrow3][this.page];
    if (this.words) label.text = this.words;
  }
}
