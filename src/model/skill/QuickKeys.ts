import { Held, type LQuickKey } from './LQuickKey';
import { QuickSlots, type SavedQuick } from './QuickSlots';
import { SkillModel } from './SkillModel';

/** Asks the server to put something on a quick key. The key changes when the server has answered. */
type SendQuick = (slot: number, id: number, kind: number) => void;

/** Ids up to this one aren't skills. */
const HIGHEST_OTHER_ID = 2;

/** Changes what the quick keys hold, and keeps it up to date with the skills that the player has learned. */
export class QuickKeys {
  /** Quick keys that always hold an item. */
  readonly initKeyList = [8, 9, 10, 12];

  constructor(private readonly send: SendQuick) {}

  private get quicks(): readonly LQuickKey[] {
    return QuickSlots.ins().getAllQuick();
  }

  /**
   * Puts a skill or item on a quick key, and removes it from all other keys. If `mode` is 0 or above, the other keys
   * stay as they are. If `kind` is `Held.nothing` and `id` isn't 0, the skill or item is only removed.
   */
  set(slot: number, id: number, kind: number = Held.nothing, mode = -1): void {
    if (!QuickSlots.ins().getQuickKeyByIndex(slot)) return;
    if (mode < 0 && id > 0) this.removeFromKeys(id, kind);
    const isOnlyRemoved = mode < 0 && kind === Held.nothing && id !== 0;
    if (!isOnlyRemoved) this.send(slot, id, kind);
  }

  /** Empties all quick keys that hold this item, or this skill at any level. */
  private removeFromKeys(id: number, kind: number): void {
    const firstLevel = kind === Held.skill ? SkillModel.ins().records.getInitSkillId(id) : 0;
    for (const key of this.quicks) {
      const isSame = key.id === id || (firstLevel > 0 && key.initSkillId === firstLevel);
      if (isSame) this.send(key.index, 0, Held.nothing);
    }
  }

  /** Stores what the server has put on a quick key. */
  change(slot: LQuickKey, id: number, kind: number): void {
    slot.id = id;
    slot.data = kind;
    slot.tips = '';
    slot.isGray = false;
    QuickSlots.ins().upQuickKeyMsg(slot);
    const isOwnSkill = kind === Held.skill && !SkillModel.ins().records.isHeroSkill(id);
    if (isOwnSkill && !this.updateLevel(slot)) this.hideNewSkill(id);
    SkillModel.ins().initQuickSkill();
  }

  /**
   * Hides a new skill on the skill bar until its icon has flown there. The server may send the quick key before it says
   * that the skill is learned.
   */
  private hideNewSkill(id: number): void {
    const { learned, records } = SkillModel.ins();
    const isNew = learned.changeMaxId(id) < 0 && records.isInitSkillId(id);
    if (isNew && !learned.noShowSkill.includes(id)) learned.noShowSkill.push(id);
  }

  /** Stores what all quick keys hold, as the server has sent it. */
  changeAll(entries: readonly SavedQuick[]): void {
    SkillModel.ins().learned.hasQueSkillNum = 0;
    for (const entry of entries) this.restore(entry);
    for (const index of this.initKeyList) {
      if (QuickSlots.ins().getQuickKeyByIndex(index)?.data !== Held.item) this.setDefaultItem(index);
    }
    SkillModel.ins().initQuickSkill();
  }

  /** Fills one quick key with saved data. A skill that the player hasn't learned is left out. */
  private restore({ button, action, type }: SavedQuick): void {
    const { learned, records } = SkillModel.ins();
    const slot = QuickSlots.ins().getQuickKeyByIndex(button);
    if (!slot) return;
    slot.id = action;
    slot.data = type;
    if (type !== Held.item) this.setDefaultItem(button);
    if (type !== Held.skill || records.isHeroSkill(action)) return;
    learned.hasQueSkillNum++;
    const isUnlearned = learned.hasSkillData && learned.changeMaxId(action) < 0;
    if (isUnlearned) {
      slot.id = 0;
      slot.data = Held.nothing;
    } else {
      this.updateLevel(slot);
    }
  }

  /**
   * Updates all quick keys after the server has sent the learned skills: each skill gets its present level, and skills
   * that aren't learned are removed.
   */
  checkQuickSkill(): void {
    const { learned, records } = SkillModel.ins();
    for (const { index, id, data } of this.quicks) {
      if (data !== Held.skill || id <= HIGHEST_OTHER_ID) continue;
      const current = learned.changeMaxId(id);
      if (current === id) continue;
      // Companions' skills stay, unless an active one has another level now.
      const isActiveAndLearned = current > 0 && Boolean(records.getSkillNewById(id)?.subType);
      if (records.isHeroSkill(id) && !isActiveAndLearned) continue;
      if (current > 0) this.set(index, current, Held.skill);
      else this.set(index, 0);
    }
  }

  /** Puts the present level or form of a skill on its quick key. Returns false if it was there already. */
  private updateLevel(slot: LQuickKey): boolean {
    const current = SkillModel.ins().learned.changeMaxId(slot.id);
    if (current <= 0 || current === slot.id) return false;
    slot.id = current;
    this.set(slot.index, current, Held.skill);
    return true;
  }

  /** Puts the default item on a quick key, if it has one. */
  private setDefaultItem(index: number): void {
    const item = SkillModel.ins().popAry[this.initKeyList.indexOf(index)];
    if (item) this.set(index, item, Held.item);
  }
}
