import { DisplayNode } from '../engine';
import { Controller } from './Controller';
import { childKinds, makeChild } from './childKinds';
import type { ComponentDef, UseChild } from './format';
import { Gear } from './Gear';
import { Group } from './Group';
import { Scroller, type ScrollOptions } from './list/Scroller';
import { Packages } from './Packages';
import { movePinned } from './pins';
import { Transition } from './Transition';
import { type BuildContext, type ClassMap, UiObject } from './UiObject';

/** Bits up to this one belong to groups; the gears' follow. */
const FIRST_GEAR_BIT = 2;

/**
 * An object made of others by a layout. Its named children, controllers and transitions are members too,
 * `m_` and the name, and can be looked up by the bare name.
 */
export class Component extends UiObject {
  /** Moves the content when the layout lets it run beyond the edges. */
  scroll: Scroller | null = null;

  private readonly named = new Map<string, UiObject>();
  private readonly controllers = new Map<string, Controller>();
  private readonly transitions = new Map<string, Transition>();
  /** What the layout calls for holds the content apart so that it can be clipped. */
  private viewport: DisplayNode | null = null;

  constructor() {
    super();
    this.through = false;
  }

  /** The node that holds the children. */
  get content(): DisplayNode {
    return this.viewport ?? this;
  }

  get numChildren(): number {
    return this.content.children.length;
  }

  getChild(name: string): UiObject | null {
    return (
      this.named.get(name) ?? (this.content.children.find((child) => child.name === name) as UiObject) ?? null
    );
  }

  /** The child of that name, which the layout is known to have. */
  child<T extends UiObject = UiObject>(name: string): T {
    const found = this.getChild(name);
    if (!found) throw new Error(`${this.name || this.constructor.name} has no child ${name}`);
    return found as T;
  }

  getController(name: string): Controller | null {
    return this.controllers.get(name) ?? null;
  }

  getTransition(name: string): Transition | null {
    return this.transitions.get(name) ?? null;
  }

  override addChild<U extends DisplayNode[]>(...children: U): U[0] {
    // What joins a grey component turns grey with it.
    if (this.isGray) for (const child of children) if (child instanceof UiObject) child.markGray(true);
    return this.viewport ? this.viewport.addChild(...children) : super.addChild(...children);
  }

  override addChildAt<U extends DisplayNode>(child: U, index: number): U {
    const { content } = this;
    const room = content.children.length - (child.parent === content ? 1 : 0);
    const at = Math.min(Math.max(index, 0), room);
    return this.viewport ? this.viewport.addChildAt(child, at) : super.addChildAt(child, at);
  }

  override removeChild<U extends DisplayNode[]>(...children: U): U[0] {
    return this.viewport && children[0]?.parent === this.viewport
      ? this.viewport.removeChild(...children)
      : super.removeChild(...children);
  }

  override removeChildren(begin?: number, end?: number): DisplayNode[] {
    return this.viewport ? this.viewport.removeChildren(begin, end) : super.removeChildren(begin, end);
  }

  /** Builds the content from its layout; every component is built once. */
  build(def: ComponentDef, pack: string, classes?: ClassMap): void {
    this.sourceWidth = def.size[0];
    this.sourceHeight = def.size[1];
    this.resizeTo(...def.size);
    this.through = def.through ?? false;
    if (def.overflow) {
      this.clipContent({
        vertical: def.overflow === 'vertical' || def.overflow === 'both',
        horizontal: def.overflow === 'horizontal' || def.overflow === 'both',
        margin: def.margin,
      });
    }
    for (const one of def.controllers) this.controllers.set(one.name, new Controller(one));
    const context: BuildContext = { pack, classes, controller: (name) => this.getController(name) };
    this.buildChildren(def, context);
    for (const one of def.transitions) this.transitions.set(one.name, new Transition(this, one));
    for (const [name, part] of [...this.named, ...this.controllers, ...this.transitions]) {
      (this as unknown as Record<string, unknown>)[`m_${name}`] = part;
    }
    this.scroll?.followContent();
    if (def.mask) this.content.mask = this.named.get(def.mask) ?? null;
    this.constructFrom(def);
    this.onConstruct();
  }

  override markGray(value: boolean): void {
    super.markGray(value);
    for (const child of this.content.children) if (child instanceof UiObject) child.markGray(value);
  }

  override dispose(): void {
    for (const one of this.transitions.values()) one.stop();
    super.dispose();
  }

  /** What holds the content apart goes too: its mask would keep all of it alive. */
  override destroy(options?: Parameters<DisplayNode['destroy']>[0]): void {
    this.viewport = null;
    super.destroy(options);
  }

  /** Takes what the place says where the component is used: title, icon, value … */
  useAs(def: UseChild, _context: BuildContext): void {
    if (def.title !== undefined) this.text = def.title;
    if (def.icon !== undefined) this.icon = def.icon;
  }

  /** For the toolkit's own kinds: takes what the kind's layout adds. */
  protected constructFrom(_def: ComponentDef): void {}

  /** The children are there; extension classes set their handlers and renderers here. */
  protected onConstruct(): void {}

  protected override onResized(byX: number, byY: number): void {
    const before = { width: this.width - byX, height: this.height - byY };
    for (const child of [...this.content.children]) {
      if (child instanceof UiObject) movePinned(child, before, this);
    }
    this.scroll?.fitView();
  }

  /** Holds the content apart from now on, so that it can be clipped and moved. */
  protected clipContent(options: ScrollOptions): Scroller {
    const clip = super.addChild(new DisplayNode());
    this.viewport = clip.addChild(new DisplayNode());
    this.scroll = new Scroller(this, clip, this.viewport, options);
    return this.scroll;
  }

  /** Adds what stands still while the content moves. */
  protected addBeside(node: DisplayNode): void {
    super.addChild(node);
  }

  private buildChildren(def: ComponentDef, context: BuildContext): void {
    const made = def.children.map((child) => {
      const object = makeChild(child, context);
      object.applyBase(child);
      if (child.name) this.named.set(child.name, object);
      this.addChild(object);
      return object;
    });
    for (const [i, child] of def.children.entries()) {
      const group = child.group ? this.named.get(child.group) : null;
      if (group instanceof Group) group.add(made[i]);
    }
    for (const object of made) if (object instanceof Group) object.settle();
    for (const [i, child] of def.children.entries()) {
      if (child.grayed) made[i].grayed = true;
      child.gears?.forEach((gear, n) => {
        this.controllers.get(gear.controller)?.follow(new Gear(made[i], gear, FIRST_GEAR_BIT << n));
      });
    }
  }
}

Packages.kinds.set('component', Component);

childKinds.use = (def: UseChild, context) => {
  const object = Packages.create(def.src, context.classes) ?? new Component();
  if (object instanceof Component) {
    for (const [name, page] of Object.entries(def.controllers ?? {})) {
      object.getController(name)?.setSilently(page);
    }
    object.useAs(def, context);
  }
  return object;
};
