import { childKinds } from './childKinds';
import type { GroupChild } from './format';
import { UiObject } from './UiObject';

const GROUP_BIT = 1;

/**
 * Objects that show, hide and move as one. They stay children of the component; the group only knows them.
 * A flow also places them one after the other, and hidden ones take no room.
 */
export class Group extends UiObject {
  readonly members: UiObject[] = [];

  private flow: GroupChild['flow'];
  private gap = 0;
  private align: NonNullable<GroupChild['align']> = 'start';
  private stretch = '';
  private arranging = false;
  private settled = false;
  private last = { x: 0, y: 0 };

  constructor() {
    super();
    this.touchable = false;
  }

  setFlow(def: Pick<GroupChild, 'flow' | 'gap' | 'align' | 'stretch'>): void {
    this.flow = def.flow;
    this.gap = def.gap ?? 0;
    this.align = def.align ?? 'start';
    this.stretch = def.stretch ?? '';
  }

  add(member: UiObject): void {
    this.members.push(member);
    if (this.flow) member.arranger = this;
    member.hideBy(GROUP_BIT, !this.visible);
  }

  /** All members are there. */
  settle(): void {
    this.settled = true;
    this.last = { x: this.x, y: this.y };
    this.arrange();
  }

  override get visible(): boolean {
    return super.visible;
  }

  override set visible(value: boolean) {
    super.visible = value;
    this.tellMembers();
  }

  override hideBy(reason: number, hidden: boolean): void {
    super.hideBy(reason, hidden);
    this.tellMembers();
  }

  override markGray(value: boolean): void {
    super.markGray(value);
    for (const member of this.members) member.grayed = value;
  }

  /** Places the members of a flow. */
  arrange(): void {
    if (!this.flow || !this.settled || this.arranging) return;
    this.arranging = true;
    const down = this.flow === 'column';
    const shown = this.members.filter((member) => member.visible);
    const length = (member: UiObject) =>
      down ? member.height * member.scaleY : member.width * member.scaleX;
    const room = down ? this.height : this.width;
    const filler = shown.find((member) => member.name === this.stretch && this.stretch !== '');
    const taken = (but?: UiObject) =>
      shown.reduce((sum, member) => sum + (member === but ? 0 : length(member)), 0) +
      this.gap * Math.max(shown.length - 1, 0);
    if (filler) {
      const left = Math.max(room - taken(filler), 0);
      if (down) filler.height = left;
      else filler.width = left;
    }
    const spare = room - taken();
    let at =
      (down ? this.y : this.x) + (this.align === 'end' ? spare : this.align === 'center' ? spare / 2 : 0);
    for (const member of shown) {
      if (down) member.y = at;
      else member.x = at;
      at += length(member) + this.gap;
    }
    this.arranging = false;
  }

  protected override onResized(): void {
    this.arrange();
  }

  protected override onMoved(): void {
    if (!this.settled) return;
    const byX = this.x - this.last.x;
    const byY = this.y - this.last.y;
    this.last = { x: this.x, y: this.y };
    for (const member of this.members) member.setXY(member.x + byX, member.y + byY);
  }

  private tellMembers(): void {
    for (const member of this.members) member.hideBy(GROUP_BIT, !this.visible);
  }
}

childKinds.group = (def) => {
  const group = new Group();
  group.setFlow(def);
  return group;
};
