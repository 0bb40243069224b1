import type { ChildDef, ComponentDef, ComponentKind, ControllerDef, Pair } from '../../src/toolkit/format';
import { ElementReader } from './ElementReader';
import { type Area, PlaceReader, placeFlow } from './PlaceReader';
import { ReferenceReader, type Surroundings } from './ReferenceReader';
import { TransitionReader } from './TransitionReader';
import { type Element, LayoutError } from './xml';

const KINDS = new Set<string>(['component', 'button', 'label', 'progress', 'slider', 'combo']);

const COMMON =
  'name at size width height fill pin right bottom center alpha scale angle pivot anchor hidden grayed touch tip data show';
const TEXT =
  'text style color font-size font bold italic underline align valign outline outline-width shadow leading spacing auto single template prompt restrict max password';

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
export class Compiler extends ReferenceReader {
  private readonly elements = new ElementReader(this.scope);
  private readonly places = new PlaceReader(this.scope);
  private readonly transitions = new TransitionReader(this.scope);
  private size: Pair = [0, 0];
  private unnamed = 0;
  private readonly names = new Set<string>();
  private readonly errors: LayoutError[];
  private readonly isStrict: boolean;

  constructor(
    private readonly root: Element,
    pack: string,
    file: string,
    around: Surroundings,
    /** Takes the mistakes of single elements, so that all are found at once; without it the first is thrown. */
    errors?: LayoutError[],
  ) {
    super({ file, pack, ...root.home, around, controllers: [], children: [] });
    this.errors = errors ?? [];
    this.isStrict = !errors;
  }

  compile(): ComponentDef {
    const { root } = this;
    if (!KINDS.has(root.tag)) this.fail(root, `<${root.tag}> is no kind of component`);
    this.checkAttributes(root, ROOT);
    this.size = this.pair(root, 'size') ?? this.fail(root, 'a component has a size');
    this.scope.controllers.push(...readControllers(root, this.file));
    for (const element of root.children) {
      if (element.tag !== 'controller' && element.tag !== 'transition')
        this.tryAdd(element, { x: 0, y: 0, size: this.size });
    }
    if (this.errors.length > 0) return NOTHING;
    const def: ComponentDef = {
      kind: root.tag as ComponentKind,
      size: this.size,
      controllers: this.scope.controllers,
      children: this.scope.children,
      transitions: root.children
        .filter(({ tag }) => tag === 'transition')
        .map((one) => this.transitions.read(one)),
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
    const own = this.elements.read(element);
    const def = { ...this.places.place(element, area, own.natural), ...own.def } as ChildDef;
    if (group) def.group = group;
    this.scope.children.push(def);
    return def;
  }

  private addGroup(element: Element, area: Area, outer?: string): ChildDef {
    const flow = element.tag === 'group' ? undefined : (element.tag as 'row' | 'column');
    const name = element.attributes.get('name') ?? `_g${++this.unnamed}`;
    const given = this.places.place(element, area, [0, 0]);
    const inner: Area = { x: given.x, y: given.y, size: [given.width, given.height], flow };
    const first = this.scope.children.length;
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
    this.scope.children.splice(first, 0, def);
    return def;
  }

  private checkName(element: Element): void {
    const name = element.attributes.get('name');
    if (!name) return;
    if (this.names.has(name) || this.scope.controllers.some((one) => one.name === name))
      this.fail(element, `the name ${name} stands twice`);
    this.names.add(name);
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
