import { BaseClass } from '../../../core/BaseClass';
import { RedConditionType } from '../../../core/enums';
import type { Cost } from '../../../model/item/cost';
import { RedPointManager } from '../../../model/red/RedPointManager';
import { RedGroupEnum } from '../../../model/red/redIds';
import { ARTIFACTS, ArtifactModel } from './ArtifactModel';
import { SOULS, SoulModel } from './SoulModel';

/** Ids of red points, by the id of the artifact, soul or skill that each one belongs to. */
type Units = Map<number, number>;

/** The red dots of artifacts and war souls. The icon of their window has a red dot if any of them has. */
export class GrowModel extends BaseClass {
  /** Time at which the trial of the paralysis card ends, in seconds of the server's clock. */
  timeMabi = 0;
  private readonly _artifactRedUnitMap: Units = new Map();
  private readonly _soulRedUnitMap: Units = new Map();
  private readonly _soulSkillRedUnitMap: Units = new Map();
  private isStarted = false;

  constructor() {
    super();
    RedPointManager.ins().setNodeChildren(RedGroupEnum.Grow, [RedGroupEnum.Artifact, RedGroupEnum.Soul]);
  }

  /** Starts to check for red dots. Returns false if that has happened before. */
  start(): boolean {
    if (this.isStarted) return false;
    this.isStarted = true;
    this.checkArtifactRedStarted();
    this.checkSoulRedStarted();
    this.checkSoulSkillRedStarted();
    return true;
  }

  /** Stops the checks while the window's icon is hidden, and continues them later. */
  redSleep(on: boolean): void {
    for (const units of [this._artifactRedUnitMap, this._soulRedUnitMap]) {
      for (const unit of units.values()) RedPointManager.ins().sleep(unit, on);
    }
  }

  /** Updates what each artifact needs for its next level. Call it when levels have changed. */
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

  /** Updates what each soul needs for its next level. Call it when levels have changed. */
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

  /** Updates which skills of the souls the player can unlock, and what they cost. */
  checkSoulSkillRedStarted(): void {
    if (!this.isStarted) return;
    const units = this._soulSkillRedUnitMap;
    const unlockable = SOULS.flatMap((soul) => SoulModel.ins().skillsToLight(soul));
    for (const skill of [...units.keys()]) {
      if (!unlockable.some(({ id }) => id === skill)) this.removeOneCondition(units, skill);
    }
    for (const { id, cost } of unlockable) waitFor(units, id, [cost]);
    this.groupSouls();
  }

  /** Joins the red points of souls and of their skills. Skills of a soul at its highest level don't count. */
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

/** Sets the items and the gold that the player needs for a red dot. Without `gold`, only items count. */
function waitFor(units: Units, id: number, costs: readonly Cost[], gold?: number): void {
  const points = RedPointManager.ins();
  const unit = units.get(id) ?? points.getNextUnitEnum();
  units.set(id, unit);
  const items = costs.flatMap(([item, count]) => [item, count || 1]);
  const { item: itemKind, gold: goldKind } = RedConditionType;
  if (gold === undefined) points.createCondition(unit, [itemKind], [items]);
  else points.createCondition(unit, [itemKind, goldKind], [items, gold]);
}
