import { TimerManager } from '../../core/TimerManager';
import { roleHooks } from '../role/roleHooks';
import { SkillModel } from '../skill/SkillModel';
import { HeroModel } from './HeroModel';

/** Milliseconds between two changes of the formation. The server accepts only one at a time. */
const MOVE_MS = 100;
/** Milliseconds from the last change until the skills' cooldown starts. */
const COOLDOWN_MS = 200;

/**
 * Runs when the player changes to another skill plan. It puts the companions of that plan into the formation, one by
 * one, and then starts the cooldown of the plan's own skills.
 */
export class PlanSwitch {
  /** The companions' skills in the plan, for the slots from 1 on. */
  private hsetAry: readonly number[] = [];
  /** Index in `hsetAry` of the next companion. */
  private tIndex = 0;
  /** Id of the companion in each slot, as it will be when the server has granted all requests that were sent. */
  private readonly formation = new Map<number, number>();

  constructor(private readonly place: (slot: number, hero: number) => void) {}

  start(): void {
    const model = SkillModel.ins();
    // This must be a copy, because the plan changes with the formation.
    this.hsetAry = [...model.plans.getHeroSkillSetByType(model.plans.currUseSkillPlan)];
    this.tIndex = 0;
    this.formation.clear();
    for (const { id, zhen } of HeroModel.ins().placed) this.formation.set(zhen, id);
    TimerManager.loop(MOVE_MS, this, this.moveNext);
  }

  /** Puts the next companion into its slot. */
  private moveNext(): void {
    if (this.tIndex >= this.hsetAry.length) {
      TimerManager.clear(this, this.moveNext);
      this.tIndex = 0;
      TimerManager.once(COOLDOWN_MS, this, this.startCooldown);
      return;
    }
    const hero = HeroModel.ins().getHeroIdBySkill(this.hsetAry[this.tIndex]);
    this.tIndex++;
    const slot = this.tIndex;
    if ((this.formation.get(slot) ?? 0) === hero) return;
    if (hero > 0) this.emptySlotsOf(hero);
    this.move(slot, hero);
  }

  /** Takes a companion out of its present slot. */
  private emptySlotsOf(hero: number): void {
    for (const [slot, placed] of this.formation) {
      if (placed === hero) this.move(slot, 0);
    }
  }

  private move(slot: number, hero: number): void {
    this.formation.set(slot, hero);
    this.place(slot, hero);
  }

  private startCooldown(): void {
    const model = SkillModel.ins();
    for (const id of model.plans.getSkillSetByType(model.plans.currUseSkillPlan)) {
      const row = model.records.getSkillNewById(id);
      if (row) roleHooks.skillCooldown.run(id, row.cd);
    }
  }
}
