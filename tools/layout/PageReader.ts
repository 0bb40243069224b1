import type { GearDef, PageState } from '../../src/toolkit/format';
import { withoutUndefined } from './AttributeReader';
import { ReferenceReader } from './ReferenceReader';
import type { Element } from './xml';

const WHEN_ATTRIBUTES = 'c page at size scale alpha angle color text icon font-size grayed touch tween';

/** Reads how an element changes with the pages of the controllers. */
export class PageReader extends ReferenceReader {
  /** Reads the attribute `show` and the `<when>` elements. Returns `undefined` if the element never changes. */
  readGears(element: Element): GearDef[] | undefined {
    const gears = this.readShow(element);
    for (const when of element.children.filter(({ tag }) => tag === 'when')) this.addWhen(gears, when);
    return gears.length > 0 ? gears : undefined;
  }

  /** Reads the values that an element has on a page, or at a step of a transition. */
  readState(element: Element): PageState {
    const at = this.pair(element, 'at');
    const size = this.pair(element, 'size');
    return withoutUndefined({
      x: at?.[0],
      y: at?.[1],
      width: size?.[0],
      height: size?.[1],
      scale: this.pairOrSingle(element, 'scale'),
      alpha: this.number(element, 'alpha'),
      rotation: this.number(element, 'angle'),
      color: this.color(element, 'color'),
      text: element.attributes.get('text'),
      icon: this.readIcon(element),
      fontSize: this.number(element, 'font-size'),
      grayed: this.flag(element, 'grayed'),
      touchable: this.flag(element, 'touch'),
    });
  }

  /** Reads `show="c1:list,empty c2:0"`: the pages on which the element is visible. */
  private readShow(element: Element): GearDef[] {
    const parts = element.attributes.get('show')?.split(/\s+/) ?? [];
    return parts.map((part) => {
      const [name, pages] = part.split(':');
      const controller = this.findController(element, name);
      return {
        controller: name,
        show: pages.split(',').map((page) => this.findPage(element, controller, page)),
      };
    });
  }

  /** Adds the values of a `<when>` to the gear of its controller. */
  private addWhen(gears: GearDef[], when: Element): void {
    this.checkAttributes(when, WHEN_ATTRIBUTES);
    const name = this.required(when, 'c', '<when> names its controller as c');
    const controller = this.findController(when, name);
    let gear = gears.find((one) => one.controller === name && one.states);
    if (!gear) {
      gear = { controller: name, states: {} };
      gears.push(gear);
    }
    const tween = this.number(when, 'tween');
    if (tween !== undefined) gear.tween = tween;
    const state = this.readState(when);
    const pages = this.required(when, 'page', '<when> names its page').split(',');
    for (const page of pages) {
      const index = this.findPage(when, controller, page);
      gear.states = { ...gear.states, [index]: { ...gear.states?.[index], ...state } };
    }
  }

  /** The address of a picture or component that is shown as icon. */
  private readIcon(element: Element): string | undefined {
    const icon = element.attributes.get('icon');
    if (!icon) return icon;
    const url = this.toUrl(icon);
    const { around } = this.scope;
    // This call makes a placeholder if the picture doesn't exist.
    if (!around.component(url)) around.picture(url, this.file, element.line);
    return url;
  }
}
