import type { DisplayNode, PointerInfo } from '../../engine';
import { UI_GuideArrow } from '../../gen/Common1';
import type { GuideArrow } from './GuideArrow';

/**
 * Arrows that point at buttons. One arrow is shared: when it points at a new button, it leaves the old one. All others
 * stay at their button. An arrow disappears when its button is clicked, or after some time.
 */
class FreeArrows {
  /** The visible arrows, by the buttons at which they point. */
  private readonly _mapArrow = new Map<DisplayNode, GuideArrow>();
  private readonly _poolArrow: GuideArrow[] = [];
  /** The shared arrow; null until it is needed. */
  private _singleArrow: GuideArrow | null = null;

  /**
   * Points at a button from one side, with a few words. `dx` and `dy` move the arrow. `single` uses the shared arrow.
   * Returns null when the button isn't displayed.
   */
  show(
    target: DisplayNode | null | undefined,
    direction: number,
    text = '',
    dx = 0,
    dy = 0,
    single = true,
  ): GuideArrow | null {
    if (!target?.parent) return null;
    const arrow = single ? this.takeSingle(target) : (this._mapArrow.get(target) ?? this.make());
    if (!arrow) return null;
    this._mapArrow.set(target, arrow);
    arrow.target = target;
    target.listen('click', this, this.onClick);
    const { x, y, width, height } = target;
    arrow.setDirect(direction, { x, y, width, height }, text, dx, dy);
    if (arrow.parent !== target.parent) target.parent.addChild(arrow);
    arrow.start((oldTarget) => this.stop(oldTarget));
    return arrow;
  }

  /** Removes the arrow that points at a button, if there is one. */
  stop(target: DisplayNode): void {
    const arrow = this._mapArrow.get(target);
    if (!arrow) return;
    this.unbind(target);
    arrow.clear();
    if (arrow !== this._singleArrow) this._poolArrow.push(arrow);
  }

  private onClick({ current }: PointerInfo): void {
    this.stop(current as DisplayNode);
  }

  /** Returns the shared arrow, and removes it from its old button. */
  private takeSingle(target: DisplayNode): GuideArrow | null {
    this._singleArrow ??= this.make();
    const oldTarget = this._singleArrow?.target;
    if (oldTarget && oldTarget !== target) this.unbind(oldTarget);
    return this._singleArrow;
  }

  private unbind(target: DisplayNode): void {
    this._mapArrow.delete(target);
    target.unlisten('click', this, this.onClick);
  }

  /** Returns null when the layout package of the arrow isn't loaded. */
  private make(): GuideArrow | null {
    return this._poolArrow.pop() ?? UI_GuideArrow.createInstance();
  }
}

export const arrows = new FreeArrows();
