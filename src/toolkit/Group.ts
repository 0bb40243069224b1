import { childKinds } from './childKinds';
import type { GroupChild } from './format';
import { HIDDEN_BY, UiObject } from './UiObject';

type Flow = Pick<GroupChild, 'flow' | 'gap' | 'align' | 'stretch'>;

/** Share of the free space that comes before the members. */
const SPACE_BEFORE = { start: 0, center: 0.5, end: 1 } as const;

/**
 * Shows, hides and moves several objects together. The members remain children of the component, beside the group. A
 * group with a flow also places its members in a row or column; hidden members take no space there.
 */
export class Group extends UiObject {
  readonly members: UiObject[] = [];

  private flow: Flow = {};
  /** Whether `arrange` is running: it changes members, which call it again. */
  private isArranging = false;
  /** False while the component is being built. */
  private isComplete = false;
  /** Position before the last move. */
  private last = { x: 0, y: 0 };

  constructor() {
    super();
    this.touchable = false;
  }

  setFlow(flow: Flow): void {
    this.flow = flow;
  }

  add(member: UiObject): void {
    this.members.push(member);
    if (this.flow.flow) member.arranger = this;
    member.setHiddenBy(HIDDEN_BY.group, !this.visible);
  }

  /** Called when the component has all its children. From now on the group moves and arranges its members. */
  complete(): void {
    this.isComplete = true;
    this.last = { x: this.x, y: this.y };
    this.arrange();
  }

  override get visible(): boolean {
    return super.visible;
  }

  override set visible(value: boolean) {
    super.visible = value;
    this.updateMembers();
  }

  override setHiddenBy(reason: number, isHidden: boolean): void {
    super.setHiddenBy(reason, isHidden);
    this.updateMembers();
  }

  override markGray(value: boolean): void {
    super.markGray(value);
    for (const member of this.members) member.grayed = value;
  }

  /** Places the members of a flow. */
  arrange(): void {
    if (!this.flow.flow || !this.isComplete || this.isArranging) return;
    this.isArranging = true;
    try {
      const shown = this.members.filter((member) => member.visible);
      const { stretch } = this.flow;
      const stretched = stretch ? shown.find((member) => member.name === stretch) : undefined;
      if (stretched) this.fillSpace(stretched, shown);
      this.placeMembers(shown);
    } finally {
      this.isArranging = false;
    }
  }

  protected override onResized(): void {
    this.arrange();
  }

  protected override onMoved(): void {
    if (!this.isComplete) return;
    const byX = this.x - this.last.x;
    const byY = this.y - this.last.y;
    this.last = { x: this.x, y: this.y };
    for (const member of this.members) member.setXY(member.x + byX, member.y + byY);
  }

  private get isColumn(): boolean {
    return this.flow.flow === 'column';
  }

  private lengthOf(member: UiObject): number {
    return this.isColumn ? member.height * member.scaleY : member.width * member.scaleX;
  }

  /** Free space in the group. `except` isn't counted as used. */
  private freeSpace(shown: readonly UiObject[], except?: UiObject): number {
    let used = (this.flow.gap ?? 0) * Math.max(shown.length - 1, 0);
    for (const member of shown) {
      if (member !== except) used += this.lengthOf(member);
    }
    return (this.isColumn ? this.height : this.width) - used;
  }

  /** Gives a member all the space that the others leave. */
  private fillSpace(stretched: UiObject, shown: readonly UiObject[]): void {
    const length = Math.max(this.freeSpace(shown, stretched), 0);
    if (this.isColumn) stretched.height = length;
    else stretched.width = length;
  }

  private placeMembers(shown: readonly UiObject[]): void {
    const { gap = 0, align = 'start' } = this.flow;
    const start = this.isColumn ? this.y : this.x;
    let position = start + this.freeSpace(shown) * SPACE_BEFORE[align];
    for (const member of shown) {
      if (this.isColumn) member.y = position;
      else member.x = position;
      position += this.lengthOf(member) + gap;
    }
  }

  private updateMembers(): void {
    for (const member of this.members) member.setHiddenBy(HIDDEN_BY.group, !this.visible);
  }
}

childKinds.group = (def) => {
  const group = new Group();
  group.setFlow(def);
  return group;
};
