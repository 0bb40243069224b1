import { RedConditionType } from '../../core/enums';
import { GameEvent } from '../../core/events/GameEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { Observer } from '../../core/Observer';
import { firstMissing } from '../item/cost';
import { RedPointManager } from '../red/RedPointManager';
import { RedGroupEnum } from '../red/redIds';
import type { LearnedSkills } from './LearnedSkills';
import { booksFor, canLearn } from './learning';
import type { SkillLevelRow } from './skillTables';

interface Unit {
  red: number;
  /** The level from which the skill is learned. */
  first: number;
}

/** Tells by a red point that a skill's next level can be learned: the player is far enough, and has its books. */
export class SkillRedPoints {
  private isStarted = false;
  /** By the group of their skill. */
  private units = new Map<number, Unit>();

  constructor(private readonly skills: LearnedSkills) {}

  /** True the first time. */
  start(): boolean {
    if (this.isStarted) return false;
    this.isStarted = true;
    const bus = Observer.ins();
    bus.register(operationEvents.PLAYER_LEVEL_UP, this, this.updateAll);
    bus.register(GameEvent.PLAYER_TURN_LEVEL_UP, this, this.updateAll);
    this.checkStarted();
    return true;
  }

  /** Makes a red point for each skill that the own job can learn; after a change of the job those are others. */
  checkStarted(): void {
    const rows = this.skills.getSkillUIByTab();
    const isKnown = rows.length === this.units.size && rows.every((row) => this.units.has(row.originSkill));
    if (rows.length === 0 || isKnown) return;
    const redPoints = RedPointManager.ins();
    for (const { red } of this.units.values()) redPoints.removeCondition(red);
    this.units = new Map(
      rows.map((row) => [row.originSkill, { red: redPoints.getNextUnitEnum(), first: row.initSkill }]),
    );
    this.updateAll();
    redPoints.setNodeChildren(RedGroupEnum.SkillEntrance, RedGroupEnum.SkillUpgrade);
    redPoints.setNodeChildren(
      RedGroupEnum.SkillUpgrade,
      [...this.units.values()].map(({ red }) => red),
    );
  }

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

  /** Whether the skill's next level can be learned, or that of any skill. */
  hasRed(id: number): boolean {
    // Every row of a list asks: all skills are listed only for one that has its books.
    if (id > 0 && !this.isDue(id)) return false;
    const rows = this.skills.getSkillUIByTab();
    return rows.some((row) => (id > 0 ? row.id === id : this.isDue(row.id)));
  }

  private updateAll(): void {
    for (const { first } of this.units.values()) this.update(first);
  }

  private isDue(id: number): boolean {
    const books = this.getBooks(id);
    return books.length > 0 && firstMissing(books) === undefined;
  }

  /** Items that the next level takes; none while it can't be learned, nor at the highest. */
  private getBooks(id: number): SkillLevelRow['skillBook'] {
    const row = this.skills.records.getSkillNewById(id);
    const isOver = !row || this.skills.records.getSkillLv(id) === row.cMax || !canLearn(row);
    return isOver ? [] : booksFor(id, this.skills.hasSkill(id));
  }
}
