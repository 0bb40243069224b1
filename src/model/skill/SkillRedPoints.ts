import { RedConditionType } from '../../core/enums';
import { BagModel } from '../item/BagModel';
import { RedPointManager } from '../red/RedPointManager';
import { RedGroupEnum } from '../red/redIds';
import type { LearnedSkills } from './LearnedSkills';

interface Unit {
  red: number;
  /** The row that stands for the skill until it is learned. */
  first: number;
}

/** Tells by a red point that the bag holds the books for a skill's next level. */
export class SkillRedPoints {
  private isStarted = false;
  private readonly units = new Map<number, Unit>();

  constructor(private readonly skills: LearnedSkills) {}

  /** True the first time. */
  start(): boolean {
    if (this.isStarted) return false;
    this.isStarted = true;
    this.checkStarted();
    return true;
  }

  /** Makes the red points once there are skills to learn. */
  checkStarted(): void {
    const rows = this.units.size > 0 ? [] : this.skills.getSkillUIByTab();
    if (rows.length === 0) return;
    const redPoints = RedPointManager.ins();
    for (const { id, originSkill } of rows) {
      this.units.set(originSkill, { red: redPoints.getNextUnitEnum(), first: id });
      this.update(id);
    }
    redPoints.setNodeChildren(RedGroupEnum.SkillEntrance, RedGroupEnum.SkillUpgrade);
    redPoints.setNodeChildren(
      RedGroupEnum.SkillUpgrade,
      [...this.units.values()].map(({ red }) => red),
    );
  }

  update(id: number): void {
    const group = this.skills.getSkillGroup(id) ?? 0;
    const unit = this.units.get(group);
    if (!unit) return;
    const shown = this.skills.getUISkillId(group);
    const books = this.getBooks(shown > 0 ? shown : unit.first);
    if (books) RedPointManager.ins().createCondition(unit.red, RedConditionType.item, books.flat());
    else RedPointManager.ins().removeCondition(unit.red);
  }

  /** Whether the bag holds the books for the skill's next level, or for that of any skill. */
  hasRed(id: number): boolean {
    // Every row of a list asks: all skills are listed only for one that has its books.
    if (id > 0 && !this.hasBooks(id)) return false;
    const rows = this.skills.getSkillUIByTab();
    return rows.some((row) => (id > 0 ? row.id === id : this.hasBooks(row.id)));
  }

  /** Whether the bag holds what the next level takes. */
  private hasBooks(id: number): boolean {
    const books = this.getBooks(id) ?? [];
    return books.length > 0 && books.every(([item, count]) => BagModel.ins.getItemCount(item) >= count);
  }

  /** Items that the next level takes; nothing at the highest. */
  private getBooks(id: number) {
    const { skills } = this;
    if (skills.getSkillLv(id) === skills.getSkillNewById(id)?.cMax) return undefined;
    return skills.getSkillUpVoByLevel(skills.hasSkill(id) ? id + 1 : id, 1)?.skillBook;
  }
}
