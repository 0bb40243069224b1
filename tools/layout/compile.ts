import type { ChildDef, ComponentDef, ComponentKind, ControllerDef } from '../../src/toolkit/format';
import { ElementReader } from './ElementReader';
import { type Area, PlaceReader, placeFlow } from './PlaceReader';
import { ReferenceReader, type Surroundings } from './ReferenceReader';
import { TransitionReader } from './TransitionReader';
import { type Element, LayoutError } from './xml';

const KINDS = new Set<string>(['component', 'button', 'label', 'progress', 'slider', 'combo']);

/** Attributes of the root element. */
const ROOT_ATTRIBUTES = 'size overflow margin mask through mode sound down title-as popup';
/** Attributes that every other element can have. */
const COMMON_ATTRIBUTES =
  'name at size width height fill pin right bottom center alpha scale angle pivot anchor hidden grayed touch tip data show';
const TEXT_ATTRIBUTES =
  'text style color font-size font bold italic underline align valign outline outline-width shadow leading spacing auto single template prompt restrict max password';

/** Further attributes of each element. */
const OWN_ATTRIBUTES: Record<string, string> = {
  image: 'src color flip fillkind amount tile',
  loader: 'src fit auto align valign fillkind color',
  text: TEXT_ATTRIBUTES,
  rich: TEXT_ATTRIBUTES,
  input: TEXT_ATTRIBUTES,
  list: 'item layout columns rows gap align valign scroll bar select controller virtual loop margin',
  use: 'is title icon selected-title selected-icon title-color title-size checked page pages value max items prompt max-length restrict password',
  shape: 'kind color line line-width radius points',
  holder: '',
  movie: 'src playing',
  group: '',
  row: 'gap align',
  column: 'gap align',
};

/** The result for a component with mistakes. It is never written to a file. */
const EMPTY_COMPONENT: ComponentDef = {
  kind: 'component',
  size: [0, 0],
  controllers: [],
  children: [],
  transitions: [],
};

/** Turns the layout of one component into the form from which the toolkit builds it. */
export class Compiler extends ReferenceReader {
  private readonly elements = new ElementReader(this.scope);
  private readonly places = new PlaceReader(this.scope);
  private readonly transitions = new TransitionReader(this.scope);
  /** Number of names that were made up for elements without one. */
  private generatedNames = 0;
  private readonly names = new Set<string>();

  constructor(
    private readonly root: Element,
    pack: string,
    file: string,
    around: Surroundings,
    /** Collects the mistakes of all elements. Without it, `compile` throws the first one. */
    private readonly errors?: LayoutError[],
  ) {
    super({ file, pack, ...root.home, around, controllers: [], children: [] });
  }

  /** Throws a `LayoutError` if the root element has a mistake. */
  compile(): ComponentDef {
    const { root } = this;
    if (!KINDS.has(root.tag)) this.fail(root, `<${root.tag}> is no kind of component`);
    this.checkAttributes(root, ROOT_ATTRIBUTES);
    const size = this.pair(root, 'size') ?? this.fail(root, 'a component has a size');
    this.scope.controllers.push(...readControllers(root, this.file));
    for (const element of root.children) {
      const isVisible = element.tag !== 'controller' && element.tag !== 'transition';
      if (isVisible) this.addOrReport(element, { x: 0, y: 0, size });
    }
    if (this.errors && this.errors.length > 0) return EMPTY_COMPONENT;
    const transitions = root.children.filter(({ tag }) => tag === 'transition');
    const def: ComponentDef = {
      kind: root.tag as ComponentKind,
      size,
      controllers: this.scope.controllers,
      children: this.scope.children,
      transitions: transitions.map((element) => this.transitions.read(element)),
    };
    this.readRootAttributes(def);
    return def;
  }

  /** Adds the optional attributes of the root element to the component. */
  private readRootAttributes(def: ComponentDef): void {
    const { root } = this;
    const { attributes } = root;
    const overflow = this.choice(root, 'overflow', ['hidden', 'vertical', 'horizontal', 'both']);
    if (overflow) def.overflow = overflow;
    const margin = attributes.get('margin');
    if (margin) def.margin = this.parseBorders(root, margin);
    const mask = attributes.get('mask');
    if (mask) def.mask = this.checkChildName(root, mask);
    if (attributes.get('through') === 'yes') def.through = true;
    if (root.tag === 'button' || root.tag === 'combo') def.button = this.readButton();
    const titleAs = this.choice(root, 'title-as', ['percent', 'value/max', 'value', 'max']);
    if (titleAs) def.titleAs = titleAs;
    const popup = attributes.get('popup');
    if (popup) def.popup = this.toComponentUrl(root, popup);
  }

  private readButton(): ComponentDef['button'] {
    const { root } = this;
    const button: ComponentDef['button'] = {
      mode: this.choice(root, 'mode', ['common', 'check', 'radio']) ?? 'common',
    };
    const sound = root.attributes.get('sound');
    if (sound) button.sound = sound;
    const downScale = this.number(root, 'down');
    if (downScale !== undefined) button.downScale = downScale;
    return button;
  }

  /**
   * Adds an element to the component. If it has a mistake, this returns `undefined` and the next elements are still
   * checked, so that the build reports all mistakes at once. `group` is the name of the group that contains the element.
   */
  private addOrReport(element: Element, area: Area, group?: string): ChildDef | undefined {
    try {
      this.checkName(element);
      return this.add(element, area, group);
    } catch (error) {
      if (!this.errors || !(error instanceof LayoutError)) throw error;
      this.errors.push(error);
      return undefined;
    }
  }

  private add(element: Element, area: Area, group?: string): ChildDef {
    const { tag } = element;
    const ownAttributes = OWN_ATTRIBUTES[tag];
    if (ownAttributes === undefined) this.fail(element, `no element <${tag}>`);
    this.checkAttributes(element, `${COMMON_ATTRIBUTES} ${ownAttributes}`);
    if (tag === 'group' || tag === 'row' || tag === 'column') return this.addGroup(element, area, group);
    const content = this.elements.read(element);
    const def = { ...this.places.read(element, area, content.natural), ...content.def } as ChildDef;
    if (group) def.group = group;
    this.scope.children.push(def);
    return def;
  }

  /** Adds a group, row or column with its members. */
  private addGroup(element: Element, area: Area, outerGroup?: string): ChildDef {
    const direction = element.tag === 'group' ? undefined : (element.tag as 'row' | 'column');
    const name = element.attributes.get('name') ?? this.generateName('_g');
    const place = this.places.read(element, area, [0, 0]);
    const inner: Area = { x: place.x, y: place.y, size: [place.width, place.height], flow: direction };
    const groupIndex = this.scope.children.length;
    const { members, stretched } = this.addMembers(element, inner, name);
    const gap = this.number(element, 'gap') ?? 0;
    if (direction) placeFlow(members, { area: place, direction, gap });
    if (place.width === 0 && members.length > 0) growAroundMembers(place, members);
    const def: ChildDef = { ...place, name, type: 'group' };
    if (direction) {
      def.flow = direction;
      def.gap = gap;
      def.align = this.choice(element, 'align', ['start', 'center', 'end']);
    }
    if (stretched) def.stretch = stretched;
    if (outerGroup) def.group = outerGroup;
    // The toolkit creates children in this order, and a group must exist before its members.
    this.scope.children.splice(groupIndex, 0, def);
    return def;
  }

  /** Adds the members of a group. `stretched` is the name of the member that fills the free space; '' for none. */
  private addMembers(
    group: Element,
    area: Area,
    groupName: string,
  ): { members: ChildDef[]; stretched: string } {
    const members: ChildDef[] = [];
    let stretched = '';
    const stretchedSide = area.flow === 'row' ? 'width' : 'height';
    for (const element of group.children) {
      // A `<when>` changes the group itself.
      if (element.tag === 'when') continue;
      const member = this.addOrReport(element, area, groupName);
      if (!member) continue;
      members.push(member);
      if (area.flow && element.attributes.get(stretchedSide) === 'fill') {
        member.name ||= this.generateName('_n');
        stretched = member.name;
      }
    }
    return { members, stretched };
  }

  private generateName(prefix: string): string {
    this.generatedNames++;
    return `${prefix}${this.generatedNames}`;
  }

  /** Throws if another child or a controller has the same name: both become members of one class. */
  private checkName(element: Element): void {
    const name = element.attributes.get('name');
    if (!name) return;
    const isTaken = this.names.has(name) || this.scope.controllers.some((one) => one.name === name);
    if (isTaken) this.fail(element, `the name ${name} stands twice`);
    this.names.add(name);
  }
}

/** Gives a group without a size the size that contains all of its members. */
function growAroundMembers(
  group: { x: number; y: number; width: number; height: number },
  members: ChildDef[],
): void {
  const right = Math.max(...members.map(({ x, width }) => x + width));
  const bottom = Math.max(...members.map(({ y, height }) => y + height));
  group.width = right - group.x;
  group.height = Math.max(group.height, bottom - group.y);
}

/** Reads the controllers of a component. Their pages are a list of names, or only a number: then they have no names. */
export function readControllers(root: Element, file: string): ControllerDef[] {
  return root.children
    .filter(({ tag }) => tag === 'controller')
    .map(({ attributes, line }) => {
      const name = attributes.get('name');
      const pages = attributes.get('pages');
      if (!name || !pages) throw new LayoutError(file, line, 'a controller has a name and pages');
      const isCount = /^\d+$/.test(pages);
      const pageNames = isCount ? Array.from({ length: Number(pages) }, () => '') : pages.split(/\s+/);
      const controller: ControllerDef = { name, pages: pageNames };
      const selected = Number(attributes.get('selected') ?? 0);
      if (selected) controller.selected = selected;
      return controller;
    });
}
