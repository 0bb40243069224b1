import type { ChildBase, ChildDef, Pair, PinDef } from '../../src/toolkit/format';
import { clean } from './AttributeReader';
import { PageReader } from './PageReader';
import { ReferenceReader } from './ReferenceReader';
import type { Element } from './xml';

/** Where elements are placed: the component, or a group in it. */
export interface Area {
  x: number;
  y: number;
  size: Pair;
  flow?: 'row' | 'column';
}

/** Reads where an element lies in its area, and how it follows when that is stretched. */
export class PlaceReader extends ReferenceReader {
  private readonly pages = new PageReader(this.scope);

  place(element: Element, area: Area, natural: Pair): ChildBase {
    const { attributes } = element;
    const say = (name: string) => attributes.get(name);
    const given = this.sizeGiven(element);
    let [width, height] = [given?.[0] || natural[0], given?.[1] || natural[1]];
    let [x, y] = this.pair(element, 'at') ?? [0, 0];
    const pin = this.pin(element);
    const fill = say('fill');
    if (fill) {
      const numbers = fill.replace('parent', '').trim();
      const [left, top, right, bottom] = numbers ? this.quad(element, numbers) : [0, 0, 0, 0];
      [x, y] = [left, top];
      [width, height] = [area.size[0] - left - right, area.size[1] - top - bottom];
      pin.h ??= 'both';
      pin.v ??= 'both';
    }
    if (attributes.has('right')) {
      x = area.size[0] - width - this.number(element, 'right');
      pin.h ??= 'right';
    }
    if (attributes.has('bottom')) {
      y = area.size[1] - height - this.number(element, 'bottom');
      pin.v ??= 'bottom';
    }
    const center = this.choice(element, 'center', ['x', 'y', 'both']);
    if (center && center !== 'y') {
      x += Math.round((area.size[0] - width) / 2);
      pin.h ??= 'center';
    }
    if (center && center !== 'x') {
      y += Math.round((area.size[1] - height) / 2);
      pin.v ??= 'middle';
    }
    if (area.flow === 'row' && !attributes.has('at') && area.size[1] > 0)
      y = Math.round((area.size[1] - height) / 2);
    if (area.flow === 'column' && !attributes.has('at') && area.size[0] > 0 && say('width') !== 'fill') x = 0;
    const scale = say('scale');
    const [scaleX, scaleY] = (scale ?? '').split(/\s+/).map(Number);
    const pivot = this.pair(element, 'pivot');
    return clean({
      name: say('name') ?? '',
      x: area.x + x,
      y: area.y + y,
      width,
      height,
      pin: pin.h || pin.v ? pin : undefined,
      alpha: this.optional(element, 'alpha'),
      scale: scale ? [scaleX, scaleY ?? scaleX] : undefined,
      rotation: this.optional(element, 'angle'),
      pivot,
      anchor: say('anchor') === 'yes' || undefined,
      hidden: say('hidden') === 'yes' || undefined,
      grayed: say('grayed') === 'yes' || undefined,
      touchable: say('touch') === 'no' ? false : undefined,
      tooltip: say('tip'),
      data: say('data'),
      gears: this.pages.gears(element),
    }) as ChildBase;
  }

  private pin(element: Element): PinDef {
    const pin: PinDef = {};
    for (const word of element.attributes.get('pin')?.split(/\s+/) ?? []) {
      if (word === 'left' || word === 'right' || word === 'center') pin.h = word;
      else if (word === 'top' || word === 'bottom' || word === 'middle') pin.v = word;
      else if (word === 'wide') pin.h = 'both';
      else if (word === 'tall') pin.v = 'both';
      else if (word === 'both' || word === 'scale') pin.h = pin.v = word;
      else this.fail(element, `no edge ${word} to pin to`);
    }
    return pin;
  }
}

/** Places the members of a flow as the toolkit will, so that layouts are right before anything is measured. */
export function placeFlow(members: ChildDef[], area: ChildBase, flow: 'row' | 'column', gap: number): void {
  let at = flow === 'row' ? area.x : area.y;
  for (const member of members) {
    if (flow === 'row') {
      member.x = at;
      at += member.width + gap;
    } else {
      member.y = at;
      at += member.height + gap;
    }
  }
}
