import type { ChildBase, ChildDef, Pair, PinDef } from '../../src/toolkit/format';
import { withoutUndefined } from './AttributeReader';
import { PageReader } from './PageReader';
import { ReferenceReader } from './ReferenceReader';
import type { Element } from './xml';

/** The component or group in which elements are placed. */
export interface Area {
  /** Position inside the component. */
  x: number;
  y: number;
  size: Pair;
  /** Set if the members are placed one after the other, by `placeFlow`. */
  flow?: 'row' | 'column';
}

/** Position inside an area, size, and the edges to which the element is pinned. */
interface Box {
  x: number;
  y: number;
  width: number;
  height: number;
  pin: PinDef;
}

/** Reads the attributes that every element can have: its place, its look, and how it changes with the controllers. */
export class PlaceReader extends ReferenceReader {
  private readonly pages = new PageReader(this.scope);

  /** `natural` is the size of the element if the layout gives none. */
  read(element: Element, area: Area, natural: Pair): ChildBase {
    const { attributes } = element;
    const { x, y, width, height, pin } = this.readBox(element, area, natural);
    return withoutUndefined({
      name: attributes.get('name') ?? '',
      x: area.x + x,
      y: area.y + y,
      width,
      height,
      pin: pin.h || pin.v ? pin : undefined,
      alpha: this.number(element, 'alpha'),
      scale: this.pairOrSingle(element, 'scale'),
      rotation: this.number(element, 'angle'),
      pivot: this.pair(element, 'pivot'),
      anchor: this.trueOrNothing(element, 'anchor'),
      hidden: this.trueOrNothing(element, 'hidden'),
      grayed: this.trueOrNothing(element, 'grayed'),
      touchable: attributes.get('touch') === 'no' ? false : undefined,
      tooltip: attributes.get('tip'),
      data: attributes.get('data'),
      gears: this.pages.readGears(element),
    }) as ChildBase;
  }

  /** The order of the steps matters: `fill` has precedence over `at`, and `right` over `fill`. */
  private readBox(element: Element, area: Area, natural: Pair): Box {
    const [givenWidth, givenHeight] = this.givenSize(element) ?? [0, 0];
    const [x, y] = this.pair(element, 'at') ?? [0, 0];
    const box: Box = {
      x,
      y,
      width: givenWidth || natural[0],
      height: givenHeight || natural[1],
      pin: this.readPin(element),
    };
    this.applyFill(box, element, area);
    this.applyRightAndBottom(box, element, area);
    this.applyCenter(box, element, area);
    this.alignInFlow(box, element, area);
    return box;
  }

  /** `fill="parent"` makes the element as large as its area; numbers after it are the borders that stay free. */
  private applyFill(box: Box, element: Element, area: Area): void {
    const fill = element.attributes.get('fill');
    if (!fill) return;
    const borders = fill.replace('parent', '').trim() || '0';
    const [left, top, right, bottom] = this.parseBorders(element, borders);
    box.x = left;
    box.y = top;
    box.width = area.size[0] - left - right;
    box.height = area.size[1] - top - bottom;
    box.pin.h ??= 'both';
    box.pin.v ??= 'both';
  }

  /** `right` and `bottom` are distances to the edges of the area. */
  private applyRightAndBottom(box: Box, element: Element, area: Area): void {
    const right = this.number(element, 'right');
    if (right !== undefined) {
      box.x = area.size[0] - box.width - right;
      box.pin.h ??= 'right';
    }
    const bottom = this.number(element, 'bottom');
    if (bottom !== undefined) {
      box.y = area.size[1] - box.height - bottom;
      box.pin.v ??= 'bottom';
    }
  }

  /** `center` moves the element to the middle. `at` then says how far it is from there. */
  private applyCenter(box: Box, element: Element, area: Area): void {
    const center = this.choice(element, 'center', ['x', 'y', 'both']);
    if (center === 'x' || center === 'both') {
      box.x += Math.round((area.size[0] - box.width) / 2);
      box.pin.h ??= 'center';
    }
    if (center === 'y' || center === 'both') {
      box.y += Math.round((area.size[1] - box.height) / 2);
      box.pin.v ??= 'middle';
    }
  }

  /** In a row, elements without `at` stand in the middle of its height; in a column, at its left edge. */
  private alignInFlow(box: Box, element: Element, area: Area): void {
    if (element.attributes.has('at')) return;
    const [areaWidth, areaHeight] = area.size;
    if (area.flow === 'row' && areaHeight > 0) box.y = Math.round((areaHeight - box.height) / 2);
    const fillsWidth = element.attributes.get('width') === 'fill';
    if (area.flow === 'column' && areaWidth > 0 && !fillsWidth) box.x = 0;
  }

  /** Reads `pin="right bottom"`: the edges that the element follows when its area changes its size. */
  private readPin(element: Element): PinDef {
    const pin: PinDef = {};
    for (const word of element.attributes.get('pin')?.split(/\s+/) ?? []) {
      if (word === 'left' || word === 'right' || word === 'center') pin.h = word;
      else if (word === 'top' || word === 'bottom' || word === 'middle') pin.v = word;
      else if (word === 'wide') pin.h = 'both';
      else if (word === 'tall') pin.v = 'both';
      else if (word === 'both' || word === 'scale') {
        pin.h = word;
        pin.v = word;
      } else this.fail(element, `no edge ${word} to pin to`);
    }
    return pin;
  }
}

interface Flow {
  /** The row or column itself. */
  area: ChildBase;
  direction: 'row' | 'column';
  gap: number;
}

/**
 * Places the members of a row or column one after the other. The toolkit does the same when a size changes; this gives
 * them the right places from the start.
 */
export function placeFlow(members: readonly ChildDef[], { area, direction, gap }: Flow): void {
  let next = direction === 'row' ? area.x : area.y;
  for (const member of members) {
    if (direction === 'row') {
      member.x = next;
      next += member.width + gap;
    } else {
      member.y = next;
      next += member.height + gap;
    }
  }
}
