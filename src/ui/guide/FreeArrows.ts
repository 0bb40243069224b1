import type { DisplayNode, PointerInfo } from '../../engine';
import { UI_GuideArrow } from '../../gen/Common1';
import type { GuideArrow } from './GuideArrow';

/** Arrows that windows pin to their buttons: one that wanders from target to target, and any number beside. */
class FreeArrows {
  private readonly _mapArrow = new Map<DisplayNode, GuideArrow>();
  private readonly _poolArrow: GuideArrow[] = [];
  private _singleArrow: GuideArrow | null = null;

  show(
    target: DisplayNode | null | undefined,
    direction: number,
    text = '',
    dx = 0,
    dy = 0,
    single = true,
  ): GuideArrow | null {
    if (!target?.parent) return null;
    const arrow = single ? this.moveSingle(target) : (this._mapArrow.get(target) ?? this.make());
    if (!arrow) return null;
    this._mapArrow.set(target, arrow);
    arrow.target = target;
    target.listen('click', this, this.onClick);
    const { x, y, width, height } = target;
    arrow.setDirect(direction, { x, y, width, height }, text, dx, dy);
    if (arrow.parent !== target.parent) target.parent.addChild(arrow);
    arrow.start((old) => this.stop(old));
    return arrow;
  }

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

  private moveSingle(target: DisplayNode): GuideArrow | null {
    this._singleArrow ??= this.make();
    const before = this._singleArrow?.target;
    if (before && before !== target) this.unbind(before);
    return this._singleArrow;
  }

  private unbind(target: DisplayNode): void {
    this._mapArrow.delete(target);
    target.unlisten('click', this, this.onClick);
  }

  private make(): GuideArrow | null {
    return this._poolArrow.pop() ?? (UI_GuideArrow.createInstance() as GuideArrow | null);
  }
}

export const arrows = new FreeArrows();
