import { BaseClass } from '../../../core/BaseClass';
import { RedConditionType } from '../../../core/enums';
import type { Cost } from '../../../model/item/cost';
import { RedPointManager } from '../../../model/red/RedPointManager';
import { RedGroupEnum } from '../../../model/red/redIds';
import { ARTIFACTS, ArtifactModel } from './ArtifactModel';
import { SOULS, SoulModel } from './SoulModel';

type Units = Map<number, number>;

/** Red points of what grows; they light the icon of its window. */
export class GrowModel extends BaseClass {
  /** Server second at which the trial of the paralysis card ends. */
  timeMabi = 0;
  private readonly _artifactRedUnitMap: Units = new Map();
  private readonly _soulRedUnitMap: Units = new Map();
  /** By skill: any of them that can be lit is worth a mark. */
  private readonly _soulSkillRedUnitMap: Units = new Map();
  private isStarted = false;

  constructor() {
    super();
    RedPointManager.ins().setNodeChildren(RedGroupEnum.Grow, [RedGroupEnum.Artifact, RedGroupEnum.Soul]);
  }

  /** True the first time. */
  start(): boolean {
    if (this.isStarted) return false;
    this.isStarted = true;
    this.checkArtifactRedStarted();
    this.checkSoulRedStarted();
    this.checkSoulSkillRedStarted();
    return true;
  }

  /** While nothing shows them, they needn't be checked. */
  redSleep(on: boolean): void {
    for (const units of [this._artifactRedUnitMap, this._soulRedUnitMap])
      for (const unit of units.values()) RedPointManager.ins().sleep(unit, on);
  }

  checkArtifactRedStarted(): void {
    if (!this.isStarted) return;
    const model = ArtifactModel.ins();
    for (const id of ARTIFACTS) {
      if (!model.isOpen(id)) continue;
      const next = model.getConfig(id, model.getLvById(id) + 1);
      if (next) waitFor(this._artifactRedUnitMap, id, next.costItem1, next.goldCost);
      else this.removeOneCondition(this._artifactRedUnitMap, id);
    }
    RedPointManager.ins().setNodeChildren(RedGroupEnum.Artifact, [...this._artifactRedUnitMap.values()]);
  }

  checkSoulRedStarted(): void {
    if (!this.isStarted) return;
    const model = SoulModel.ins();
    for (const soul of SOULS) {
      if (!model.isOpen(soul)) continue;
      const next = model.getConfig(soul, model.getLvById(soul) + 1);
      if (next) waitFor(this._soulRedUnitMap, soul, [next.cost1], next.cost2);
      else this.removeOneCondition(this._soulRedUnitMap, soul);
    }
    this.groupSouls();
  }

  checkSoulSkillRedStarted(): void {
    if (!this.isStarted) return;
    const units = this._soulSkillRedUnitMap;
    const ready = SOULS.flatMap((soul) => SoulModel.ins().skillsToLight(soul));
    for (const skill of [...units.keys()])
      if (!ready.some(({ id }) => id === skill)) this.removeOneCondition(units, skill);
    for (const { id, cost } of ready) waitFor(units, id, [cost]);
    this.groupSouls();
  }

  /** The skills of a soul count as long as it can grow itself. */
  private groupSouls(): void {
    const skills = [...this._soulRedUnitMap.keys()].flatMap((soul) => SoulModel.ins().skillIds[soul - 1]);
    const units = skills.flatMap((skill) => this._soulSkillRedUnitMap.get(skill) ?? []);
    RedPointManager.ins().setNodeChildren(RedGroupEnum.Soul, [...this._soulRedUnitMap.values(), ...units]);
  }

  private removeOneCondition(units: Units, id: number): void {
    const unit = units.get(id);
    if (unit === undefined) return;
    units.delete(id);
    RedPointManager.ins().removeCondition(unit);
  }
}

/** Has the red point of a soul or an artifact wait for what something costs. */
function waitFor(units: Units, id: number, costs: readonly Cost[], gold?: number): void {
  const points = RedPointManager.ins();
  const unit = units.get(id) ?? points.getNextUnitEnum();
  units.set(id, unit);
  const items = costs.flatMap(([item, count]) => [item, count || 1]);
  const { item: itemKind, gold: goldKind } = RedConditionType;
  if (gold === undefined) points.createCondition(unit, [itemKind], [items]);
  else points.createCondition(unit, [itemKind, goldKind], [items, gold]);
}
