import { Held, type LQuickKey } from './LQuickKey';
import { QuickSlots, type SavedQuick } from './QuickSlots';
import { SkillModel } from './SkillModel';

/** Sends what a slot shall hold; the server's answer changes it. */
type SendQuick = (slot: number, id: number, kind: number) => void;

/** Lower ids are no skills. */
const LOWEST_SKILL = 2;

/** What lies on the quick keys, kept in step with what the player has learned. */
export class QuickKeys {
  /** Slots that always hold an item. */
  readonly initKeyList = [8, 9, 10, 12];

  constructor(private readonly send: SendQuick) {}

  private get quicks(): readonly LQuickKey[] {
    return QuickSlots.ins().getAllQuick();
  }

  /** Puts a skill or item on a slot, away from any other; mode 0 and above leaves the others alone. */
  set(slot: number, id: number, kind: number = Held.nothing, mode = -1): void {
    if (!QuickSlots.ins().getQuickKeyByIndex(slot)) return;
    if (mode < 0 && id > 0) {
      const first = kind === Held.skill ? SkillModel.ins().records.getInitSkillId(id) : 0;
      for (const key of this.quicks) {
        const isSame = key.id === id || (first > 0 && key.initSkillId === first);
        if (isSame) this.send(key.index, 0, Held.nothing);
      }
    }
    const isOnlyTakenAway = mode < 0 && kind === Held.nothing && id !== 0;
    if (!isOnlyTakenAway) this.send(slot, id, kind);
  }

  /** The server has changed a slot. */
  change(slot: LQuickKey, id: number, kind: number): void {
    Object.assign(slot, { id, data: kind, tips: '', isGray: false });
    QuickSlots.ins().upQuickKeyMsg(slot);
    const { learned, records } = SkillModel.ins();
    const isOwn = kind === Held.skill && !records.isHeroSkill(id) && !this.renew(slot);
    // The news of a new skill may come after its place.
    const isNew = isOwn && learned.changeMaxId(id) < 0 && records.isInitSkillId(id);
    if (isNew && !learned.noShowSkill.includes(id)) learned.noShowSkill.push(id);
    SkillModel.ins().initQuickSkill();
  }

  /** The server has told what lies on all slots. */
  changeAll(entries: readonly SavedQuick[]): void {
    const { learned, records } = SkillModel.ins();
    const keys = QuickSlots.ins();
    learned.hasQueSkillNum = 0;
    for (const { button, action, type } of entries) {
      const slot = keys.getQuickKeyByIndex(button);
      if (!slot) continue;
      Object.assign(slot, { id: action, data: type });
      if (type !== Held.item) this.setDefaultItem(button);
      if (type !== Held.skill || records.isHeroSkill(action)) continue;
      learned.hasQueSkillNum++;
      const isLost = learned.hasSkillData && learned.changeMaxId(action) < 0;
      if (isLost) Object.assign(slot, { id: 0, data: Held.nothing });
      else this.renew(slot);
    }
    for (const index of this.initKeyList) {
      if (keys.getQuickKeyByIndex(index)?.data !== Held.item) this.setDefaultItem(index);
    }
    SkillModel.ins().initQuickSkill();
  }

  /** The learned skills have come: slots take their present ids, and lose what isn't learned. */
  checkQuickSkill(): void {
    const { learned, records } = SkillModel.ins();
    for (const { index, id, data } of this.quicks) {
      if (data !== Held.skill || id <= LOWEST_SKILL) continue;
      const latest = learned.changeMaxId(id);
      if (latest === id) continue;
      const isHero = records.isHeroSkill(id);
      if (isHero && !(latest > 0 && records.getSkillNewById(id)?.subType)) continue;
      if (latest > 0) this.set(index, latest, Held.skill);
      else this.set(index, 0);
    }
  }

  /** A skill of the own player lies there under its present id. @returns whether that was another. */
  private renew(slot: LQuickKey): boolean {
    const latest = SkillModel.ins().learned.changeMaxId(slot.id);
    if (latest <= 0 || latest === slot.id) return false;
    slot.id = latest;
    this.set(slot.index, latest, Held.skill);
    return true;
  }

  private setDefaultItem(index: number): void {
    const item = SkillModel.ins().popAry[this.initKeyList.indexOf(index)];
    if (item) this.set(index, item, Held.item);
  }
}
