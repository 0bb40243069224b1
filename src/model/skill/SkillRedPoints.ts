import { RedConditionType } from '../../core/enums';
import { GameEvent } from '../../core/events/GameEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { Observer } from '../../core/Observer';
import { firstMissing } from '../item/cost';
import { RedPointManager } from '../red/RedPointManager';
import { RedGroupEnum } from '../red/redIds';
import type { LearnedSkills } from './LearnedSkills';
import { booksFor, canLearn } from './learning';
import type { SkillLevelRow, SkillsRow } from './skillTables';

/** The red dot of a skill. */
interface Unit {
  /** Id of the red dot. */
  red: number;
  /** Id of the skill's first level. */
  first: number;
}

/**
 * Shows a red dot for each skill whose next level the player can learn: his level is high enough, and he has the books.
 */
export class SkillRedPoints {
  private isStarted = false;
  /** The red dots by the group of their skill. */
  private units = new Map<number, Unit>();

  constructor(private readonly skills: LearnedSkills) {}

  /** Starts to show red dots. Returns false if that has happened before. */
  start(): boolean {
    if (this.isStarted) return false;
    this.isStarted = true;
    const bus = Observer.ins();
    bus.register(operationEvents.PLAYER_LEVEL_UP, this, this.updateAll);
    bus.register(GameEvent.PLAYER_TURN_LEVEL_UP, this, this.updateAll);
    this.checkStarted();
    return true;
  }

  /**
   * Updates the red dots after the player's skills have changed. After a change of the job, red dots for the new skills
   * replace the old ones.
   */
  checkStarted(): void {
    const rows = this.skills.getSkillUIByTab();
    if (rows.length === 0) return;
    const hasAllDots =
      rows.length === this.units.size && rows.every((row) => this.units.has(row.originSkill));
    if (!hasAllDots) this.replaceDots(rows);
    this.updateAll();
  }

  /** Adds a red dot for each of these skills, and removes those of the old ones. */
  private replaceDots(rows: readonly SkillsRow[]): void {
    const redPoints = RedPointManager.ins();
    for (const { red } of this.units.values()) redPoints.removeCondition(red);
    this.units = new Map(
      rows.map((row) => [row.originSkill, { red: redPoints.getNextUnitEnum(), first: row.initSkill }]),
    );
    redPoints.setNodeChildren(RedGroupEnum.SkillEntrance, RedGroupEnum.SkillUpgrade);
    redPoints.setNodeChildren(
      RedGroupEnum.SkillUpgrade,
      [...this.units.values()].map(({ red }) => red),
    );
  }

  /** Updates the condition of a skill's red dot: the books for its next level. */
  update(id: number): void {
    const group = this.skills.records.getSkillGroup(id) ?? 0;
    const unit = this.units.get(group);
    if (!unit) return;
    const shown = this.skills.getUISkillId(group);
    const books = this.getBooks(shown > 0 ? shown : unit.first);
    if (books.length > 0)
      RedPointManager.ins().createCondition(unit.red, RedConditionType.item, books.flat());
    else RedPointManager.ins().removeCondition(unit.red, false);
  }

  /** Whether the player can learn the next level of a skill. With an id of 0 or less: of any skill. */
  hasRed(id: number): boolean {
    // Lists call this for each of their rows. Most calls end here, before all skills are listed.
    if (id > 0 && !this.canLearnNext(id)) return false;
    const rows = this.skills.getSkillUIByTab();
    return rows.some((row) => (id > 0 ? row.id === id : this.canLearnNext(row.id)));
  }

  private updateAll(): void {
    for (const { first } of this.units.values()) this.update(first);
  }

  /** Whether the next level of a skill can be learned now. */
  private canLearnNext(id: number): boolean {
    const books = this.getBooks(id);
    return books.length > 0 && firstMissing(books) === undefined;
  }

  /**
   * The books for the next level of a skill. Empty at the highest level, and while the player's own level is too low.
   */
  private getBooks(id: number): SkillLevelRow['skillBook'] {
    const row = this.skills.records.getSkillNewById(id);
    if (!row || !canLearn(row)) return [];
    const isHighest = this.skills.records.getSkillLv(id) === row.cMax;
    return isHighest ? [] : booksFor(id, this.skills.hasSkill(id));
  }
}
