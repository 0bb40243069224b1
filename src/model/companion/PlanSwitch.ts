import { TimerManager } from '../../core/TimerManager';
import { neighbours } from '../neighbours';
import { roleHooks } from '../role/roleHooks';
import { SkillModel } from '../skill/SkillModel';

/** The server takes one move of the formation at a time. */
const MOVE_MS = 100;
const REFRESH_MS = 200;

/** Lines up the companions whose skills the plan in use holds, then lets the plan's own skills cool down. */
export class PlanSwitch {
  private hsetAry: readonly number[] = [];
  private tIndex = 0;

  start(): void {
    const { ins: model } = SkillModel;
    // A copy: while companions move, the plan follows the formation.
    this.hsetAry = [...model.getHeroSkillSetByType(model.currUseSkillPlan)];
    this.tIndex = 0;
    TimerManager.loop(MOVE_MS, this, this.moveNext);
  }

  private moveNext(): void {
    if (this.tIndex >= this.hsetAry.length) {
      TimerManager.clear(this, this.moveNext);
      this.tIndex = 0;
      TimerManager.once(REFRESH_MS, this, this.coolDown);
      return;
    }
    const { companion } = neighbours;
    const hero = companion.getHeroIdBySkill(this.hsetAry[this.tIndex]);
    const place = ++this.tIndex;
    if (companion.getZhengId(place) === hero) return;
    const before = hero > 0 ? companion.getZhenIdByHeroId(hero) : 0;
    if (before > 0) companion.onReqShangZheng(before, 0);
    companion.onReqShangZheng(place, hero);
  }

  private coolDown(): void {
    const { ins: model } = SkillModel;
    for (const id of model.getSkillSetByType(model.currUseSkillPlan)) {
      const row = model.getSkillNewById(id);
      if (row) roleHooks.skillCooldown.run(id, row.cd);
    }
  }
}
