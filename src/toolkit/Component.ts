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
import { type BuildContext, type ClassMap, HIDDEN_BY, UiObject } from './UiObject';

/**
 * An object that a layout builds from others. Its named children, controllers and transitions can be found by name.
 * They are also members of the component, with `m_` before their names.
 */
export class Component extends UiObject {
  /** Scrolls the content; null if the layout doesn't cut off or scroll it. */
  scroll: Scroller | null = null;

  private readonly named = new Map<string, UiObject>();
  private readonly controllers = new Map<string, Controller>();
  private readonly transitions = new Map<string, Transition>();
  /** Contains the children of a component that scrolls or cuts off its content; null in other components. */
  private viewport: DisplayNode | null = null;

  constructor() {
    super();
    this.through = false;
  }

  /** The node that contains the children. */
  get content(): DisplayNode {
    return this.viewport ?? this;
  }

  get numChildren(): number {
    return this.content.children.length;
  }

  getChild(name: string): UiObject | null {
    const fromLayout = this.named.get(name);
    if (fromLayout) return fromLayout;
    return (this.content.children.find((child) => child.name === name) as UiObject) ?? null;
  }

  /** Returns a child that the layout is known to contain. Throws an error if it is missing. */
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
    if (this.isGray) {
      for (const child of children) {
        if (child instanceof UiObject) child.markGray(true);
      }
    }
    return this.viewport ? this.viewport.addChild(...children) : super.addChild(...children);
  }

  override addChildAt<U extends DisplayNode>(child: U, index: number): U {
    const { content } = this;
    // A child that is already in this component is removed first. Then there is one place less.
    const last = content.children.length - (child.parent === content ? 1 : 0);
    const place = Math.min(Math.max(index, 0), last);
    return this.viewport ? this.viewport.addChildAt(child, place) : super.addChildAt(child, place);
  }

  override removeChild<U extends DisplayNode[]>(...children: U): U[0] {
    return this.viewport && children[0]?.parent === this.viewport
      ? this.viewport.removeChild(...children)
      : super.removeChild(...children);
  }

  override removeChildren(begin?: number, end?: number): DisplayNode[] {
    return this.viewport ? this.viewport.removeChildren(begin, end) : super.removeChildren(begin, end);
  }

  /** Builds the component from its layout. Called once, right after the constructor. */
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
    for (const controller of def.controllers)
      this.controllers.set(controller.name, new Controller(controller));
    this.buildChildren(def, { pack, classes, controller: (name) => this.getController(name) });
    for (const transition of def.transitions)
      this.transitions.set(transition.name, new Transition(this, transition));
    for (const [name, part] of [...this.named, ...this.controllers, ...this.transitions]) {
      (this as unknown as Record<string, unknown>)[`m_${name}`] = part;
    }
    this.scroll?.followContent();
    if (def.mask) this.content.mask = this.named.get(def.mask) ?? null;
    this.applyKind(def);
    this.onConstruct();
  }

  override markGray(value: boolean): void {
    super.markGray(value);
    for (const child of this.content.children) {
      if (child instanceof UiObject) child.markGray(value);
    }
  }

  override dispose(): void {
    for (const transition of this.transitions.values()) transition.stop();
    super.dispose();
  }

  override destroy(options?: Parameters<DisplayNode['destroy']>[0]): void {
    // Without the viewport, `removeChildren` also returns the clipping node. So `super.destroy` destroys it, too.
    this.viewport = null;
    super.destroy(options);
  }

  /** Applies the attributes of the `<use>` element that places this component in another: title, icon, value … */
  applyUse(def: UseChild, _context: BuildContext): void {
    if (def.title !== undefined) this.text = def.title;
    if (def.icon !== undefined) this.icon = def.icon;
  }

  /** Applies the attributes that only this kind of component has in its own layout, for example a button's sound. */
  protected applyKind(_def: ComponentDef): void {}

  /** Called when all children exist. Extension classes set their handlers here. */
  protected onConstruct(): void {}

  protected override onResized(byX: number, byY: number): void {
    const before = { width: this.width - byX, height: this.height - byY };
    for (const child of [...this.content.children]) {
      if (child instanceof UiObject) movePinned(child, before, this);
    }
    this.scroll?.fitView();
  }

  /** Moves the content into a node of its own, so that it can be cut off and scrolled. */
  protected clipContent(options: ScrollOptions): Scroller {
    const clip = super.addChild(new DisplayNode());
    this.viewport = clip.addChild(new DisplayNode());
    this.scroll = new Scroller(this, clip, this.viewport, options);
    return this.scroll;
  }

  /** Adds a node that doesn't scroll with the content. */
  protected addFixed(node: DisplayNode): void {
    super.addChild(node);
  }

  private buildChildren(def: ComponentDef, context: BuildContext): void {
    const built = def.children.map((child) => {
      const object = makeChild(child, context);
      object.applyBase(child);
      if (child.name) this.named.set(child.name, object);
      this.addChild(object);
      return object;
    });
    for (const [i, child] of def.children.entries()) {
      const group = child.group ? this.named.get(child.group) : null;
      if (group instanceof Group) group.add(built[i]);
    }
    for (const object of built) {
      if (object instanceof Group) object.complete();
    }
    for (const [i, child] of def.children.entries()) {
      if (child.grayed) built[i].grayed = true;
      child.gears?.forEach((gear, n) => {
        const hiddenBit = HIDDEN_BY.firstController << n;
        this.controllers.get(gear.controller)?.addFollower(new Gear(built[i], gear, hiddenBit));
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
    object.applyUse(def, context);
  }
  return object;
};
