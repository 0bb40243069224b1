import type { GearDef, PageState, Pair } from '../../src/toolkit/format';
import { clean } from './AttributeReader';
import { ReferenceReader } from './ReferenceReader';
import type { Element } from './xml';

/** Reads how an element changes with the pages of controllers. */
export class PageReader extends ReferenceReader {
  gears(element: Element): GearDef[] | undefined {
    const gears: GearDef[] = [];
    for (const one of element.attributes.get('show')?.split(/\s+/) ?? []) {
      const [name, pages] = one.split(':');
      const controller = this.controller(element, name);
      gears.push({
        controller: name,
        show: pages.split(',').map((page) => this.pageIndex(element, controller, page)),
      });
    }
    for (const when of element.children.filter(({ tag }) => tag === 'when')) {
      this.checkAttributes(
        when,
        'c page at size scale alpha angle color text icon font-size grayed touch tween',
      );
      const name = when.attributes.get('c') ?? this.fail(when, '<when> names its controller as c');
      const controller = this.controller(when, name);
      let gear = gears.find((one) => one.controller === name && one.states);
      if (!gear) gears.push((gear = { controller: name, states: {} }));
      if (when.attributes.has('tween')) gear.tween = this.number(when, 'tween');
      const state = this.state(when);
      for (const page of (when.attributes.get('page') ?? this.fail(when, '<when> names its page')).split(
        ',',
      )) {
        const index = this.pageIndex(when, controller, page);
        gear.states = { ...gear.states, [index]: { ...gear.states?.[index], ...state } };
      }
    }
    return gears.length > 0 ? gears : undefined;
  }

  state(element: Element): PageState {
    const { attributes } = element;
    const at = this.pair(element, 'at');
    const size = this.pair(element, 'size');
    const scale = attributes.get('scale')?.split(/\s+/).map(Number);
    const icon = attributes.get('icon');
    const url = icon && this.url(icon);
    if (url && !this.scope.around.component(url)) this.scope.around.picture(url, this.file, element.line);
    return clean({
      x: at?.[0],
      y: at?.[1],
      width: size?.[0],
      height: size?.[1],
      scale: scale ? ([scale[0], scale[1] ?? scale[0]] as Pair) : undefined,
      alpha: this.optional(element, 'alpha'),
      rotation: this.optional(element, 'angle'),
      color: this.color(element, 'color'),
      text: attributes.get('text'),
      icon: url,
      fontSize: this.optional(element, 'font-size'),
      grayed: this.flag(element, 'grayed'),
      touchable: this.flag(element, 'touch'),
    });
  }
}
