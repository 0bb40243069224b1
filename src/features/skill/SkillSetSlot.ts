import { ResUrl } from '../../core/ResUrl';
import { Pointer, type PointerInfo, Stage } from '../../engine';
import { UI_SkillDragItem } from '../../gen/Skill';
import { Held } from '../../model/skill/LQuickKey';
import { SkillModel } from '../../model/skill/SkillModel';
import { DragAgent, type DropInfo } from '../../toolkit';
import type { SkillDrag } from './bar/SkillGrid';

/** How a slot looks while the player arranges skills. */
export const Mark = { plain: 0, chosen: 1, swap: 2, put: 3 } as const;

const DRAG_FROM = 4;
const NO_COOLDOWN = 1;

/** What is dragged, and from where. */
export interface SlotDrag extends SkillDrag {
  source: SkillSetSlot;
}

/** Shows a skill in the skill windows. Slots of a plan take skills that are dragged onto them. */
export class SkillSetSlot extends UI_SkillDragItem {
  currSkllId = 0;
  currType: number = Held.skill;
  /** Number of the quick key; −1 for icons of lists. */
  key = -1;
  /** The plan it belongs to. */
  setType = 1;
  /** Part of a plan, not of a list. */
  isPan = false;
  isHeroSkill = false;
  isAccept = true;
  private locked = false;
  private canDrag = false;
  private onDropped: ((drag: SlotDrag) => void) | null = null;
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

  /** Lets the player drag the skill away from here. */
  initDrag(): void {
    if (this.canDrag) return;
    this.canDrag = true;
    this.listen<PointerInfo>('down', this, this.onDown);
  }

  /** Takes skills that are dropped here. */
  initDrop(onDropped: (drag: SlotDrag) => void): void {
    if (!this.onDropped) this.listen<DropInfo<SlotDrag>>('drop', this, this.onDrop);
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
    // A list that holds the icon would scroll.
    info.stop();
    Object.assign(this.grip, { x: info.stageX, y: info.stageY });
    Stage.root.listen<PointerInfo>('move', this, this.onMove).listen('up', this, this.onUp);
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

  private onDrop({ payload }: DropInfo<SlotDrag>): void {
    const isSkill = payload?.tag === 'SkillDragItem' && payload.source?.currType === this.currType;
    if (isSkill && this.isAccept && payload.source !== this) this.onDropped?.(payload);
  }
}
