import { textStyles } from '../../layouts/theme';
import { Ease, type EaseName } from '../../src/engine/Tween';
import type {
  ChildBase,
  ChildDef,
  ComponentDef,
  ComponentKind,
  ControllerDef,
  GearDef,
  PageState,
  Pair,
  PinDef,
  TextStyle,
  TransitionDef,
  TransitionStep,
} from '../../src/toolkit/format';
import { AttributeReader } from './AttributeReader';
import { type Element, LayoutError } from './xml';

/** What a layout may refer to outside of itself. */
export interface Surroundings {
  /** Size and controllers of a component, or nothing when there is none at that address. */
  component(url: string): { size: Pair; controllers: ControllerDef[] } | undefined;
  /** Natural size of a picture; one that doesn't exist gets a stand-in of the given size. */
  picture(url: string, file: string, line: number, size?: Pair): Pair;
  hasFont(url: string): boolean;
}

const KINDS = new Set<string>(['component', 'button', 'label', 'progress', 'slider', 'combo']);

const COMMON =
  'name at size width height fill pin right bottom center alpha scale angle pivot anchor hidden grayed touch tip data show';
const TEXT =
  'text style color font-size font bold italic underline align valign outline outline-width shadow leading spacing auto single template prompt restrict max password';

const FILL_KINDS = ['left', 'right', 'top', 'bottom', 'clock', 'countdown'] as const;

/** Attributes beyond the common ones, by element. */
const ALLOWED: Record<string, string> = {
  image: 'src color flip fillkind amount tile',
  loader: 'src fit auto align valign fillkind color',
  text: TEXT,
  rich: TEXT,
  input: TEXT,
  list: 'item layout columns rows gap align valign scroll bar select controller virtual loop margin',
  use: 'is title icon selected-title selected-icon title-color title-size checked page pages value max items prompt max-length restrict password',
  shape: 'kind color line line-width radius points',
  holder: '',
  movie: 'src playing',
  group: '',
  row: 'gap align',
  column: 'gap align',
};

const ROOT = 'size overflow margin mask through mode sound down title-as popup';

/** Turns the markup of one component into what the toolkit builds from. All errors are thrown as `LayoutError`. */
export class Compiler extends AttributeReader {
  private readonly children: ChildDef[] = [];
  private readonly controllers: ControllerDef[] = [];
  private size: Pair = [0, 0];
  private unnamed = 0;
  private readonly names = new Set<string>();
  private readonly errors: LayoutError[];
  private readonly isStrict: boolean;

  constructor(
    private readonly root: Element,
    private readonly pack: string,
    file: string,
    private readonly around: Surroundings,
    /** Takes the mistakes of single elements, so that all are found at once; without it the first is thrown. */
    errors?: LayoutError[],
  ) {
    super(file);
    this.errors = errors ?? [];
    this.isStrict = !errors;
  }

  compile(): ComponentDef {
    const { root } = this;
    if (!KINDS.has(root.tag)) this.fail(root, `<${root.tag}> is no kind of component`);
    this.checkAttributes(root, ROOT);
    this.size = this.pair(root, 'size') ?? this.fail(root, 'a component has a size');
    this.controllers.push(...readControllers(root, this.file));
    for (const element of root.children) {
      if (element.tag !== 'controller' && element.tag !== 'transition')
        this.tryAdd(element, { x: 0, y: 0, size: this.size });
    }
    if (this.errors.length > 0) return NOTHING;
    const def: ComponentDef = {
      kind: root.tag as ComponentKind,
      size: this.size,
      controllers: this.controllers,
      children: this.children,
      transitions: root.children.filter(({ tag }) => tag === 'transition').map((one) => this.transition(one)),
    };
    const overflow = this.choice(root, 'overflow', ['hidden', 'vertical', 'horizontal', 'both']);
    if (overflow) def.overflow = overflow;
    const margin = root.attributes.get('margin');
    if (margin) def.margin = this.quad(root, margin);
    const mask = root.attributes.get('mask');
    if (mask) def.mask = this.known(root, mask);
    if (root.attributes.get('through') === 'yes') def.through = true;
    if (root.tag === 'button' || root.tag === 'combo') {
      def.button = { mode: this.choice(root, 'mode', ['common', 'check', 'radio']) ?? 'common' };
      const sound = root.attributes.get('sound');
      if (sound) def.button.sound = sound;
      if (root.attributes.has('down')) def.button.downScale = this.number(root, 'down');
    }
    const titleAs = this.choice(root, 'title-as', ['percent', 'value/max', 'value', 'max']);
    if (titleAs) def.titleAs = titleAs;
    const popup = root.attributes.get('popup');
    if (popup) def.popup = this.componentUrl(root, popup);
    return def;
  }

  // --- elements ---------------------------------------------------------------------------------------

  /** Adds an element; a mistake in it doesn't hide those in the next. */
  private tryAdd(element: Element, area: Area, group?: string): ChildDef | undefined {
    try {
      this.checkName(element);
      return this.add(element, area, group);
    } catch (error) {
      if (this.isStrict || !(error instanceof LayoutError)) throw error;
      this.errors.push(error);
      return undefined;
    }
  }

  private add(element: Element, area: Area, group?: string): ChildDef {
    const allowed = ALLOWED[element.tag];
    if (allowed === undefined) this.fail(element, `no element <${element.tag}>`);
    this.checkAttributes(element, `${COMMON} ${allowed}`);
    if (element.tag === 'group' || element.tag === 'row' || element.tag === 'column') {
      return this.addGroup(element, area, group);
    }
    const own = this.own(element);
    const def = { ...this.place(element, area, own.natural), ...own.def } as ChildDef;
    if (group) def.group = group;
    this.children.push(def);
    return def;
  }

  private addGroup(element: Element, area: Area, outer?: string): ChildDef {
    const flow = element.tag === 'group' ? undefined : (element.tag as 'row' | 'column');
    const name = element.attributes.get('name') ?? `_g${++this.unnamed}`;
    const given = this.place(element, area, [0, 0]);
    const inner: Area = { x: given.x, y: given.y, size: [given.width, given.height], flow };
    const first = this.children.length;
    const members: ChildDef[] = [];
    let stretch = '';
    for (const child of element.children) {
      if (child.tag === 'when') continue;
      const member = this.tryAdd(child, inner, name);
      if (!member) continue;
      members.push(member);
      if (flow && child.attributes.get(flow === 'row' ? 'width' : 'height') === 'fill') {
        member.name ||= `_n${++this.unnamed}`;
        stretch = member.name;
      }
    }
    const gap = element.attributes.has('gap') ? this.number(element, 'gap') : 0;
    if (flow) placeFlow(members, given, flow, gap);
    if (given.width === 0 && members.length > 0) {
      given.width = Math.max(...members.map((one) => one.x + one.width)) - given.x;
      given.height = Math.max(given.height, Math.max(...members.map((one) => one.y + one.height)) - given.y);
    }
    const def: ChildDef = { ...given, name, type: 'group' };
    if (flow)
      Object.assign(def, { flow, gap, align: this.choice(element, 'align', ['start', 'center', 'end']) });
    if (stretch) def.stretch = stretch;
    if (outer) def.group = outer;
    // Before its members, so that it exists when they join; it draws nothing.
    this.children.splice(first, 0, def);
    return def;
  }

  /** What an element says beyond its place, and the size it has by itself. */
  private own(element: Element): { def: object; natural: Pair } {
    const { attributes } = element;
    const has = (name: string) => attributes.has(name);
    const say = (name: string) => attributes.get(name);
    const size = this.sizeGiven(element);
    switch (element.tag) {
      case 'image': {
        const src = this.url(say('src') ?? this.fail(element, 'an image has a src'));
        const natural = this.around.picture(src, this.file, element.line, size);
        const def = clean({
          type: 'image',
          src,
          color: this.color(element, 'color'),
          flip: this.choice(element, 'flip', ['x', 'y', 'both']),
          fill: this.choice(element, 'fillkind', FILL_KINDS),
          amount: has('amount') ? this.number(element, 'amount') : undefined,
          tile: say('tile') === 'yes' || undefined,
        });
        return { def, natural };
      }
      case 'loader': {
        const src = say('src');
        const address = src && !src.includes('.') ? this.url(src) : src;
        const natural: Pair =
          address?.startsWith('ui://') && !this.around.component(address)
            ? this.around.picture(address, this.file, element.line, size)
            : [0, 0];
        const def = clean({
          type: 'loader',
          src: address,
          fit: this.choice(element, 'fit', ['none', 'contain', 'cover', 'stretch']),
          auto: say('auto') === 'yes' || undefined,
          align: this.choice(element, 'align', ['left', 'center', 'right']),
          valign: this.choice(element, 'valign', ['top', 'middle', 'bottom']),
          fill: this.choice(element, 'fillkind', FILL_KINDS),
          color: this.color(element, 'color'),
        });
        return { def, natural };
      }
      case 'text':
      case 'rich':
      case 'input':
        return this.textual(element);
      case 'list':
        return { def: this.list(element), natural: [100, 100] };
      case 'use':
        return this.use(element);
      case 'shape': {
        const def = clean({
          type: 'shape',
          shape: this.choice(element, 'kind', ['rect', 'ellipse', 'polygon']),
          color: this.color(element, 'color'),
          line: this.color(element, 'line'),
          lineWidth: has('line-width') ? this.number(element, 'line-width') : undefined,
          radius: has('radius') ? this.number(element, 'radius') : undefined,
          points: say('points')
            ?.split(/[\s,]+/)
            .map(Number),
        });
        return { def, natural: [100, 100] };
      }
      case 'movie':
        return {
          def: clean({
            type: 'movie',
            src: say('src') ?? '',
            playing: say('playing') === 'no' ? false : undefined,
          }),
          natural: [0, 0],
        };
      default:
        return { def: { type: 'holder' }, natural: [0, 0] };
    }
  }

  private textual(element: Element): { def: object; natural: Pair } {
    const { attributes } = element;
    const say = (name: string) => attributes.get(name);
    const yes = (name: string) => (attributes.has(name) ? say(name) === 'yes' : undefined);
    const styleName = say('style') ?? (element.tag === 'input' ? 'input' : 'body');
    const base = textStyles[styleName] ?? this.fail(element, `no text style ${styleName}`);
    const font = say('font');
    const fontUrl = font && !font.includes(' ') ? this.url(font) : undefined;
    if (fontUrl && !this.around.hasFont(fontUrl)) this.fail(element, `no number art ${font}`);
    const number = (name: string) => (attributes.has(name) ? this.number(element, name) : undefined);
    const style: TextStyle = {
      ...base,
      ...(clean({
        color: this.color(element, 'color'),
        size: number('font-size'),
        font: fontUrl,
        bold: yes('bold'),
        italic: yes('italic'),
        underline: yes('underline'),
        align: this.choice(element, 'align', ['left', 'center', 'right']),
        valign: this.choice(element, 'valign', ['top', 'middle', 'bottom']),
        outline: say('outline') === 'none' ? '' : this.color(element, 'outline'),
        outlineWidth: number('outline-width'),
        shadow: this.color(element, 'shadow'),
        leading: number('leading'),
        spacing: number('spacing'),
      }) as Partial<TextStyle>),
    };
    const isSized = attributes.has('size') || attributes.has('width') || attributes.has('fill');
    const given = this.choice(element, 'auto', ['both', 'height', 'none', 'shrink']);
    const auto =
      given ?? (!isSized ? 'both' : element.tag === 'rich' && !attributes.has('size') ? 'height' : 'none');
    const text = say('text') ?? element.text;
    const def = clean({
      type: element.tag,
      text,
      style,
      auto,
      single:
        yes('single') ??
        (element.tag !== 'rich' && auto === 'none' && !text.includes('\n') && this.isOneLine(element, style)
          ? true
          : undefined),
      template: yes('template'),
      prompt: say('prompt'),
      restrict: say('restrict'),
      maxLength: number('max'),
      password: yes('password'),
    });
    return { def, natural: [0, Math.ceil(style.size * 1.3)] };
  }

  /** A box as high as one line is meant for one line. */
  private isOneLine(element: Element, style: TextStyle): boolean {
    const height = this.sizeGiven(element)?.[1] ?? 0;
    return height > 0 && height < style.size * 2.6;
  }

  private list(element: Element): object {
    const { attributes } = element;
    const say = (name: string) => attributes.get(name);
    const item = say('item') ?? this.fail(element, 'a list has an item');
    const layout =
      this.choice(element, 'layout', ['column', 'row', 'grid', 'grid-down', 'pages']) ?? 'column';
    const gap = (say('gap') ?? '0').trim().split(/\s+/).map(Number);
    const controller = say('controller');
    if (controller) this.controller(element, controller);
    const bar = say('bar');
    return clean({
      type: 'list',
      item: this.componentUrl(element, item),
      layout,
      columns: attributes.has('columns') ? this.number(element, 'columns') : undefined,
      rows: attributes.has('rows') ? this.number(element, 'rows') : undefined,
      gap: [gap[0], gap[1] ?? gap[0]],
      align: this.choice(element, 'align', ['left', 'center', 'right']),
      valign: this.choice(element, 'valign', ['top', 'middle', 'bottom']),
      scroll:
        this.choice(element, 'scroll', ['none', 'vertical', 'horizontal', 'both']) ??
        (layout === 'column' || layout === 'grid' ? 'vertical' : 'horizontal'),
      bar: bar && this.componentUrl(element, bar),
      select: this.choice(element, 'select', ['single', 'multiple', 'none']),
      controller,
      virtual: say('virtual') === 'yes' || undefined,
      loop: say('loop') === 'yes' || undefined,
      margin: attributes.has('margin') ? this.quad(element, say('margin') ?? '') : undefined,
      items: element.children
        .filter(({ tag }) => tag === 'item')
        .map((one) => {
          this.checkAttributes(one, 'title icon name is');
          const icon = one.attributes.get('icon');
          const src = one.attributes.get('is');
          return clean({
            title: one.attributes.get('title'),
            icon: icon && this.url(icon),
            name: one.attributes.get('name'),
            src: src && this.componentUrl(one, src),
          });
        }),
    });
  }

  private use(element: Element): { def: object; natural: Pair } {
    const { attributes } = element;
    const say = (name: string) => attributes.get(name);
    const src = this.componentUrl(
      element,
      say('is') ?? this.fail(element, '<use> says which component it is'),
    );
    const used = this.around.component(src);
    const number = (name: string) => (attributes.has(name) ? this.number(element, name) : undefined);
    const picture = (name: string) => {
      const value = say(name);
      if (!value) return undefined;
      const url = this.url(value);
      this.around.picture(url, this.file, element.line);
      return url;
    };
    const page = say('page');
    const [controller, number_] = page?.split(':') ?? [];
    const pages: Record<string, number> = {};
    for (const one of say('pages')?.split(/\s+/) ?? []) {
      const [name, value] = one.split(':');
      const target = used?.controllers.find((each) => each.name === name);
      if (!target) this.fail(element, `${say('is')} has no controller ${name}`);
      pages[name] = this.pageIndex(element, target, value);
    }
    const def = clean({
      type: 'use',
      src,
      title: say('title'),
      icon: picture('icon'),
      selectedTitle: say('selected-title'),
      selectedIcon: picture('selected-icon'),
      titleColor: this.color(element, 'title-color'),
      titleSize: number('title-size'),
      checked: say('checked') === 'yes' || undefined,
      page: page && {
        controller,
        index: this.pageIndex(element, this.controller(element, controller), number_),
      },
      controllers: Object.keys(pages).length > 0 ? pages : undefined,
      value: number('value'),
      max: number('max'),
      items: say('items')?.split('|'),
      prompt: say('prompt'),
      maxLength: number('max-length'),
      restrict: say('restrict'),
      password: say('password') === 'yes' || undefined,
    });
    return { def, natural: used?.size ?? [0, 0] };
  }

  // --- places ------------------------------------------------------------------------------------------

  private sizeGiven(element: Element): Pair | undefined {
    const pair = this.pair(element, 'size');
    const { attributes } = element;
    const side = (name: string) =>
      /^\d/.test(attributes.get(name) ?? '') ? this.number(element, name) : undefined;
    const width = side('width') ?? pair?.[0];
    const height = side('height') ?? pair?.[1];
    return width === undefined && height === undefined ? undefined : [width ?? 0, height ?? 0];
  }

  private place(element: Element, area: Area, natural: Pair): ChildBase {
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
      alpha: attributes.has('alpha') ? this.number(element, 'alpha') : undefined,
      scale: scale ? [scaleX, scaleY ?? scaleX] : undefined,
      rotation: attributes.has('angle') ? this.number(element, 'angle') : undefined,
      pivot,
      anchor: say('anchor') === 'yes' || undefined,
      hidden: say('hidden') === 'yes' || undefined,
      grayed: say('grayed') === 'yes' || undefined,
      touchable: say('touch') === 'no' ? false : undefined,
      tooltip: say('tip'),
      data: say('data'),
      gears: this.gears(element),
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

  // --- controllers -------------------------------------------------------------------------------------

  private gears(element: Element): GearDef[] | undefined {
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

  private state(element: Element): PageState {
    const { attributes } = element;
    const at = this.pair(element, 'at');
    const size = this.pair(element, 'size');
    const scale = attributes.get('scale')?.split(/\s+/).map(Number);
    const icon = attributes.get('icon');
    const number = (name: string) => (attributes.has(name) ? this.number(element, name) : undefined);
    const url = icon && this.url(icon);
    if (url && !this.around.component(url)) this.around.picture(url, this.file, element.line);
    return clean({
      x: at?.[0],
      y: at?.[1],
      width: size?.[0],
      height: size?.[1],
      scale: scale ? ([scale[0], scale[1] ?? scale[0]] as Pair) : undefined,
      alpha: number('alpha'),
      rotation: number('angle'),
      color: this.color(element, 'color'),
      text: attributes.get('text'),
      icon: url,
      fontSize: number('font-size'),
      grayed: attributes.has('grayed') ? attributes.get('grayed') === 'yes' : undefined,
      touchable: attributes.has('touch') ? attributes.get('touch') === 'yes' : undefined,
    });
  }

  private controller(element: Element, name: string): ControllerDef {
    return this.controllers.find((one) => one.name === name) ?? this.fail(element, `no controller ${name}`);
  }

  private pageIndex(element: Element, controller: ControllerDef, page = ''): number {
    const named = controller.pages.indexOf(page);
    const index = named >= 0 && page !== '' ? named : Number(page || Number.NaN);
    if (!Number.isInteger(index) || index < 0 || index >= controller.pages.length) {
      this.fail(element, `controller ${controller.name} has no page ${page}`);
    }
    return index;
  }

  // --- transitions -------------------------------------------------------------------------------------

  private transition(element: Element): TransitionDef {
    this.checkAttributes(element, 'name auto');
    const def: TransitionDef = {
      name: element.attributes.get('name') ?? this.fail(element, 'a transition has a name'),
      steps: element.children.map((step) => this.step(step)),
    };
    const auto = element.attributes.get('auto');
    if (auto) def.auto = auto === 'endless' ? -1 : Number(auto);
    return def;
  }

  private step(element: Element): TransitionStep {
    if (element.tag !== 'step') this.fail(element, `no element <${element.tag}> in a transition`);
    const states = 'at size scale alpha angle color text icon visible';
    const from = states.split(' ').map((name) => `from-${name}`);
    this.checkAttributes(element, `when target duration ease repeat yoyo label ${states} ${from.join(' ')}`);
    const { attributes } = element;
    const part = (prefix: string): PageState => {
      const bare = [...attributes]
        .filter(([name]) => name.startsWith(prefix))
        .map(([name, value]): [string, string] => [name.slice(prefix.length), value]);
      return this.state({ ...element, attributes: new Map(bare) });
    };
    const number = (name: string) => (attributes.has(name) ? this.number(element, name) : undefined);
    const target = attributes.get('target') ?? '';
    return clean({
      at: number('when') ?? 0,
      target: target && this.known(element, target),
      to: clean({
        ...part(''),
        visible: attributes.has('visible') ? attributes.get('visible') === 'yes' : undefined,
      }),
      from: [...attributes.keys()].some((name) => name.startsWith('from-')) ? part('from-') : undefined,
      duration: number('duration'),
      ease: this.choice(element, 'ease', Object.keys(Ease) as EaseName[]),
      repeat: number('repeat'),
      yoyo: attributes.get('yoyo') === 'yes' || undefined,
      label: attributes.get('label'),
    }) as TransitionStep;
  }

  // --- small things ------------------------------------------------------------------------------------

  private checkName(element: Element): void {
    const name = element.attributes.get('name');
    if (!name) return;
    if (this.names.has(name) || this.controllers.some((one) => one.name === name))
      this.fail(element, `the name ${name} stands twice`);
    this.names.add(name);
  }

  private known(element: Element, name: string): string {
    return this.children.some((child) => child.name === name) ? name : this.fail(element, `no child ${name}`);
  }

  private url(name: string): string {
    if (name.startsWith('ui://')) return name;
    return name.includes('/') ? `ui://${name}` : `ui://${this.pack}/${name}`;
  }

  private componentUrl(element: Element, name: string): string {
    const url = this.url(name);
    return this.around.component(url) ? url : this.fail(element, `no component ${name}`);
  }
}

/** Stands in for a component with mistakes; nothing of it is written. */
const NOTHING: ComponentDef = {
  kind: 'component',
  size: [0, 0],
  controllers: [],
  children: [],
  transitions: [],
};

interface Area {
  x: number;
  y: number;
  size: Pair;
  flow?: 'row' | 'column';
}

export function readControllers(root: Element, file: string): ControllerDef[] {
  return root.children
    .filter(({ tag }) => tag === 'controller')
    .map(({ attributes, line }) => {
      const name = attributes.get('name');
      const pages = attributes.get('pages');
      if (!name || !pages) throw new LayoutError(file, line, 'a controller has a name and pages');
      const list = /^\d+$/.test(pages) ? Array.from({ length: Number(pages) }, () => '') : pages.split(/\s+/);
      const selected = Number(attributes.get('selected') ?? 0);
      return selected ? { name, pages: list, selected } : { name, pages: list };
    });
}

/** Places the members of a flow as the toolkit will, so that layouts are right before anything is measured. */
function placeFlow(members: ChildDef[], area: ChildBase, flow: 'row' | 'column', gap: number): void {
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

/** Leaves out what isn't said. */
function clean<T extends object>(value: T): T {
  return Object.fromEntries(Object.entries(value).filter(([, one]) => one !== undefined)) as T;
}
