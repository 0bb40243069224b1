import { Pointer, type PointerInfo } from '../../engine';
import type { Component } from '../Component';
import type { Scroller } from './Scroller';

const SHORTEST_GRIP = 24;

/** Ties the component of a scroll bar, with its child `grip`, to what it scrolls. */
export class ScrollBar {
  private held: { at: number; from: number } | null = null;
  private scroller: Scroller | null = null;

  constructor(readonly component: Component) {
    const grip = component.child('grip');
    grip.through = false;
    grip.listen('down', this, this.onDown).listen('move', this, this.onMove).listen('up', this, this.onUp);
  }

  show(scroller: Scroller): void {
    this.scroller = scroller;
    const { component } = this;
    const max = scroller.isVertical ? scroller.maxY : scroller.maxX;
    component.visible = max > 0;
    if (max <= 0) return;
    const view = scroller.isVertical ? scroller.viewHeight : scroller.viewWidth;
    const at = Math.min(Math.max((scroller.isVertical ? scroller.y : scroller.x) / max, 0), 1);
    const grip = component.child('grip');
    const side = scroller.isVertical ? 'height' : 'width';
    grip[side] = Math.max((component[side] * view) / (view + max), SHORTEST_GRIP);
    grip[scroller.isVertical ? 'y' : 'x'] = Math.round((component[side] - grip[side]) * at);
  }

  private onDown(info: PointerInfo): void {
    if (!this.scroller?.enabled) return;
    info.stop();
    Pointer.capture(this.component.child('grip'));
    const { isVertical, x, y } = this.scroller;
    this.held = { at: isVertical ? info.stageY : info.stageX, from: isVertical ? y : x };
  }

  private onMove(info: PointerInfo): void {
    const { held, scroller } = this;
    if (!held || !scroller) return;
    const { isVertical, maxX, maxY, x, y } = scroller;
    const side = isVertical ? 'height' : 'width';
    const room = this.component[side] - this.component.child('grip')[side];
    const by = (isVertical ? info.stageY : info.stageX) - held.at;
    const to = held.from + (by / Math.max(room, 1)) * (isVertical ? maxY : maxX);
    scroller.scrollTo(isVertical ? x : to, isVertical ? to : y);
  }

  private onUp(): void {
    this.held = null;
  }
}
