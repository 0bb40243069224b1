import { TimerManager } from '../../core/TimerManager';
import { roleHooks } from '../role/roleHooks';
import { SkillModel } from '../skill/SkillModel';
import { HeroModel } from './HeroModel';

/** The server takes one move of the formation at a time. */
const MOVE_MS = 100;
const REFRESH_MS = 200;

/** Lines up the companions whose skills the plan in use holds, then lets the plan's own skills cool down. */
export class PlanSwitch {
  private hsetAry: readonly number[] = [];
  private tIndex = 0;
  /** Who stands in which slot once all that was asked for is done: answers may take longer than the next move. */
  private readonly formation = new Map<number, number>();

  constructor(private readonly place: (slot: number, hero: number) => void) {}

  start(): void {
    const model = SkillModel.ins();
    // A copy: while companions move, the plan follows the formation.
    this.hsetAry = [...model.plans.getHeroSkillSetByType(model.plans.currUseSkillPlan)];
    this.tIndex = 0;
    this.formation.clear();
    for (const { id, zhen } of HeroModel.ins().placed) this.formation.set(zhen, id);
    TimerManager.loop(MOVE_MS, this, this.moveNext);
  }

  private moveNext(): void {
    if (this.tIndex >= this.hsetAry.length) {
      TimerManager.clear(this, this.moveNext);
      this.tIndex = 0;
      TimerManager.once(REFRESH_MS, this, this.coolDown);
      return;
    }
    const hero = HeroModel.ins().getHeroIdBySkill(this.hsetAry[this.tIndex]);
    const slot = ++this.tIndex;
    if ((this.formation.get(slot) ?? 0) === hero) return;
    for (const [before, one] of this.formation) if (hero > 0 && one === hero) this.move(before, 0);
    this.move(slot, hero);
  }

  private move(slot: number, hero: number): void {
    this.formation.set(slot, hero);
    this.place(slot, hero);
  }

  private coolDown(): void {
    const model = SkillModel.ins();
    for (const id of model.plans.getSkillSetByType(model.plans.currUseSkillPlan)) {
      const row = model.records.getSkillNewById(id);
      if (row) roleHooks.skillCooldown.run(id, row.cd);
    }
  }
}
