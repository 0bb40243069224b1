import { Pointer, type PointerInfo } from '../../engine';
import type { Component } from '../Component';
import type { Scroller } from './Scroller';

const MIN_GRIP_LENGTH = 24;

/** Connects the component of a scroll bar with a scroller. The player drags the component's child `grip`. */
export class ScrollBar {
  /** Where the grip was pressed and how far the content was scrolled then; null while it isn't pressed. */
  private pressed: { pointer: number; scrolled: number } | null = null;
  private scroller: Scroller | null = null;

  constructor(readonly component: Component) {
    const grip = component.child('grip');
    grip.through = false;
    grip.listen('down', this, this.onDown).listen('move', this, this.onMove).listen('up', this, this.onUp);
  }

  /** Shows how far the content is scrolled. The bar is hidden when there is nothing to scroll. */
  show(scroller: Scroller): void {
    this.scroller = scroller;
    const { component } = this;
    const { isVertical } = scroller;
    const max = isVertical ? scroller.maxY : scroller.maxX;
    component.visible = max > 0;
    if (max <= 0) return;
    const viewLength = isVertical ? scroller.viewHeight : scroller.viewWidth;
    const position = isVertical ? scroller.y : scroller.x;
    const part = Math.min(Math.max(position / max, 0), 1);
    const grip = component.child('grip');
    const side = isVertical ? 'height' : 'width';
    grip[side] = Math.max((component[side] * viewLength) / (viewLength + max), MIN_GRIP_LENGTH);
    grip[isVertical ? 'y' : 'x'] = Math.round((component[side] - grip[side]) * part);
  }

  private onDown(info: PointerInfo): void {
    if (!this.scroller?.enabled) return;
    info.stop();
    Pointer.capture(this.component.child('grip'));
    const { isVertical, x, y } = this.scroller;
    this.pressed = { pointer: isVertical ? info.stageY : info.stageX, scrolled: isVertical ? y : x };
  }

  private onMove(info: PointerInfo): void {
    const { pressed, scroller } = this;
    if (!pressed || !scroller) return;
    const { isVertical, maxX, maxY, x, y } = scroller;
    const side = isVertical ? 'height' : 'width';
    const freeLength = this.component[side] - this.component.child('grip')[side];
    const distance = (isVertical ? info.stageY : info.stageX) - pressed.pointer;
    const pixelsPerStep = (isVertical ? maxY : maxX) / Math.max(freeLength, 1);
    const position = pressed.scrolled + distance * pixelsPerStep;
    if (isVertical) scroller.scrollTo(x, position);
    else scroller.scrollTo(position, y);
  }

  private onUp(): void {
    this.pressed = null;
  }
}
