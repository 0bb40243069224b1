import { ResUrl } from '../../core/ResUrl';
import { Pointer, type PointerInfo, Stage } from '../../engine';
import { UI_SkillDragItem } from '../../gen/Skill';
import { Held } from '../../model/skill/LQuickKey';
import { SkillModel } from '../../model/skill/SkillModel';
import { DragAgent, type DropInfo } from '../../toolkit';
import type { SkillDrag } from './bar/SkillGrid';

/** How a slot looks while the player makes a plan. */
export const Mark = {
  plain: 0,
  chosen: 1,
  /** A click makes this slot change skills with the chosen one. */
  swap: 2,
  /** A click puts the chosen skill into this empty slot. */
  put: 3,
} as const;

/** Pixels that the pointer moves before a press becomes a drag. */
const DRAG_FROM = 4;
/** Page without the shade of a cooldown. */
const NO_COOLDOWN = 1;

/** A skill that is being dragged, and the slot or list row that it comes from. */
export interface SlotDrag extends SkillDrag {
  source: SkillSetSlot;
}

/**
 * The icon of a skill in the skill windows. In a list, the player can drag the skill away; as a slot of a plan, the
 * icon also takes skills that are dropped on it.
 */
export class SkillSetSlot extends UI_SkillDragItem {
  /** The shown skill; 0 for none. */
  currSkllId = 0;
  /** Kind of the content, one of `Held`. */
  currType: number = Held.skill;
  /** Number of the quick key; −1 for icons in lists. */
  key = -1;
  /** Number of the plan that the slot belongs to. */
  setType = 1;
  /** Whether this is a slot of a plan, not an icon in a list. */
  isPan = false;
  /** Whether the icon shows the skill of a companion. */
  isHeroSkill = false;
  /** Whether the player can drop skills on this icon. */
  isAccept = true;
  private locked = false;
  private canDrag = false;
  private onDropped: ((drag: SlotDrag) => void) | null = null;
  /** Where the pointer was pressed, on the stage. */
  private readonly grip = { x: 0, y: 0 };

  get hasSkill(): boolean {
    return this.currSkllId > 0;
  }

  get isLock(): boolean {
    return this.locked;
  }

  set isLock(locked: boolean) {
    this.locked = locked;
    this.m_c2.selectedIndex = locked ? 1 : 0;
  }

  /** Lets the player drag the skill to a slot. */
  initDrag(): void {
    if (this.canDrag) return;
    this.canDrag = true;
    this.listen('down', this, this.onDown);
  }

  /** Lets the player drop skills here. `onDropped` handles them. */
  initDrop(onDropped: (drag: SlotDrag) => void): void {
    if (!this.onDropped) this.listen('drop', this, this.onDrop);
    this.onDropped = onDropped;
    this.initDrag();
  }

  setSkillId(id: number, type: number = Held.skill, isCompanion = false): void {
    this.currSkllId = Math.max(id, 0);
    this.currType = type;
    this.isHeroSkill = isCompanion;
    this.m_c3.selectedIndex = NO_COOLDOWN;
    if (id <= 0) {
      this.m_iconImg.url = '';
      return;
    }
    const icon = SkillModel.ins().records.getSkillNewById(id)?.initSkill ?? id;
    this.m_iconImg.url = ResUrl.getUiImageUrl(icon, 'skill');
  }

  updateSetState(mark: number): void {
    if (!this.isLock) this.m_c1.selectedIndex = mark;
  }

  private onDown(info: PointerInfo): void {
    if (!this.hasSkill) return;
    // Otherwise the list that contains the icon would scroll.
    info.stop();
    this.grip.x = info.stageX;
    this.grip.y = info.stageY;
    Stage.root.listen('move', this, this.onMove).listen('up', this, this.onUp);
  }

  private onMove({ stageX, stageY }: PointerInfo): void {
    if (Math.hypot(stageX - this.grip.x, stageY - this.grip.y) < Pointer.dragDistance(DRAG_FROM)) return;
    this.onUp();
    const drag: SlotDrag = { tag: 'SkillDragItem', skillId: this.currSkllId, source: this };
    DragAgent.start(this, this.m_iconImg.url, drag);
  }

  private onUp(): void {
    Stage.root.unlisten('move', this, this.onMove).unlisten('up', this, this.onUp);
  }

  private onDrop({ payload }: DropInfo): void {
    const drag = payload as SlotDrag | undefined;
    if (drag?.tag !== 'SkillDragItem' || drag.source?.currType !== this.currType) return;
    if (this.isAccept && drag.source !== this) this.onDropped?.(drag);
  }
}

declare module '../../toolkit/Extensions' {
  interface Extensions {
    [UI_SkillDragItem.URL]: SkillSetSlot;
  }
}
