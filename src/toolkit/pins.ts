import type { PinDef } from './format';
import type { UiObject } from './UiObject';

interface Size {
  width: number;
  height: number;
}

/** Place and length of an object in one direction. */
interface Span {
  start: number;
  length: number;
}

/** Returns the new span of an object whose parent's length has changed from `before` to `now`. */
function follow(pin: PinDef['h'] | PinDef['v'], { start, length }: Span, before: number, now: number): Span {
  const growth = now - before;
  switch (pin) {
    case 'right':
    case 'bottom':
      return { start: start + growth, length };
    case 'center':
    case 'middle':
      return { start: start + growth / 2, length };
    case 'both':
      return { start, length: length + growth };
    case 'scale':
      return before > 0
        ? { start: (start * now) / before, length: (length * now) / before }
        : { start, length };
    default:
      return { start, length };
  }
}

/** Moves and resizes an object after its parent was resized, so that it keeps its distance from the edges in `pin`. */
export function movePinned(object: UiObject, before: Size, now: Size): void {
  const { pin } = object;
  if (!pin.h && !pin.v) return;
  const horizontal = { start: object.x, length: object.askedWidth };
  const vertical = { start: object.y, length: object.askedHeight };
  const h = follow(pin.h, horizontal, before.width, now.width);
  const v = follow(pin.v, vertical, before.height, now.height);
  const change = {
    x: h.start - horizontal.start,
    y: v.start - vertical.start,
    width: h.length - horizontal.length,
    height: v.length - vertical.length,
  };
  object.resizeTo(h.length, v.length);
  object.setXY(h.start, v.start);
  object.raise('pinned', change);
}
