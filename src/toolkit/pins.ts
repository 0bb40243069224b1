import type { PinDef } from './format';
import type { UiObject } from './UiObject';

interface Size {
  width: number;
  height: number;
}

/** Place and length on one axis after the parent's length went from `before` to `now`. */
function follow(how: PinDef['h'] | PinDef['v'], at: number, length: number, before: number, now: number) {
  const by = now - before;
  switch (how) {
    case 'right':
    case 'bottom':
      return { at: at + by, length };
    case 'center':
    case 'middle':
      return { at: at + by / 2, length };
    case 'both':
      return { at, length: length + by };
    case 'scale':
      return before > 0 ? { at: (at * now) / before, length: (length * now) / before } : { at, length };
    default:
      return { at, length };
  }
}

/** Keeps an object at the edges it is pinned to while its parent changes size. */
export function movePinned(object: UiObject, before: Size, now: Size): void {
  const { pin } = object;
  if (!pin.h && !pin.v) return;
  const h = follow(pin.h, object.x, object.askedWidth, before.width, now.width);
  const v = follow(pin.v, object.y, object.askedHeight, before.height, now.height);
  const by = {
    x: h.at - object.x,
    y: v.at - object.y,
    width: h.length - object.askedWidth,
    height: v.length - object.askedHeight,
  };
  object.resizeTo(h.length, v.length);
  object.setXY(h.at, v.at);
  object.raise('pinned', by);
}
