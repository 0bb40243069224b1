import { GConst } from '../../core/GConst';
import { Direction, SkillStage } from '../../core/kinds';
import { type JsonObject, parseList } from '../../core/parseJson';
import { Clock } from '../../engine';
import type { SkillEffMovie } from '../../figures/movies/SkillEffMovie';
import { PoolAnimation } from '../../figures/PoolAnimation';
import type { Cell } from '../../grid/AStar';
import { ZelMapUtil } from '../../grid/ZelMapUtil';
import { SettingModel } from '../../model/settings/SettingModel';
import type { LSkill } from '../../model/skill/LSkill';
import type { LSkillEffect } from '../../model/skill/LSkillEffect';
import { SkillModel } from '../../model/skill/SkillModel';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { isAboutMe } from './FightTexts';
import type { Fighter } from './motions';

/** Milliseconds between the start of a cast and the start of its flight, or its hit if nothing flies. */
const SKILL_START_TIME = 300;
/** Milliseconds that a flight takes for each cell. */
const SKILL_GRID_TIME = 50;

// Values of `iar`, the place where a stage is drawn.
/** On the caster's figure, so that it moves with him. */
const ON_CASTER = 1;
/** Below all figures. */
const UNDER_ALL = -1;

/** One stage of a skill: the cast, the flight or the hit. */
interface StagePlay {
  skill: number;
  stage: LSkillEffect | undefined;
  caster: Fighter | null;
  direction: Direction;
  /** The caster's place in pixels. */
  from: Readonly<Cell>;
  /** The aimed place in pixels. */
  aim: Readonly<Cell>;
  target: Fighter | null;
  /** Milliseconds before the stage starts. */
  delay?: number;
  /** Length of a flight in milliseconds; for other stages, how often the effect plays. */
  costTime?: number;
}

/** Whether the player sees the effects of a skill. Those between strangers can be switched off. */
const maySee = (caster: Fighter | null, target: Fighter | null) =>
  SettingModel.ins().data.showSkillEff || isAboutMe(caster) || isAboutMe(target);

function createEff(skill: number, { x, y }: Readonly<Cell>): SkillEffMovie {
  const movie = PoolAnimation.createSkillEff();
  movie.position.set(x, y);
  movie.skillId = skill;
  movie.bornTime = Clock.now;
  return movie;
}

/**
 * Adds an effect to a figure, or to the map if `owner` is null. That limits how many equal effects play at one place,
 * so the effect must have started already.
 */
function place(movie: SkillEffMovie, owner: Fighter | null, underAll: boolean): void {
  // An effect that can't be shown has returned to the pool.
  if (!movie.info.info) return;
  if (owner) owner.addSkillEff(movie);
  else BaseSceneManager.assets.addSkillEff(movie, underAll);
}

function addSkill({ skill, stage, caster, direction, from, aim, target, delay, costTime }: StagePlay): void {
  if (!stage || stage.isEmpty()) return;
  const isHit = stage.s !== SkillStage.start && stage.s !== SkillStage.fly;
  const isOnCaster = stage.s === SkillStage.start && stage.iar === ON_CASTER;
  let owner = isHit ? target : null;
  if (isOnCaster) owner = caster;
  let spot = isHit ? aim : from;
  if (owner) spot = { x: 0, y: 0 };
  const movie = createEff(skill, spot);
  movie.showSkill(stage, direction, from.x, from.y, aim.x, aim.y, target, !caster, delay, costTime);
  place(movie, owner, stage.iar === UNDER_ALL);
}

/** Shows the effects of a skill: the cast, the flight to a target that isn't next to the caster, and the hit. */
export function showSkill(
  caster: Fighter,
  skill: LSkill | undefined,
  direction: Direction,
  cell: Readonly<Cell>,
  target: Fighter | null = null,
  isDouble = false,
): void {
  if (!skill || !maySee(caster, target)) return;
  const { id, res1, res2, res3, resDoubleReplace } = skill;
  const from = { x: caster.x, y: caster.y };
  const play = { skill: id, caster, direction, from, aim: { ...ZelMapUtil.toLocal(cell) }, target };
  addSkill({ ...play, stage: res1, costTime: res1?.time });

  const distance = Math.min(ZelMapUtil.getDistance(caster.logicPos, cell), GConst.MAX_GRID_DISTANCE);
  const flight = res2 && distance > 1 ? (distance - 1) * SKILL_GRID_TIME : 0;
  const chest = { x: caster.x, y: caster.getHitY() };
  if (flight > 0) addSkill({ ...play, stage: res2, from: chest, delay: SKILL_START_TIME, costTime: flight });

  const hit = isDouble ? resDoubleReplace : res3;
  addSkill({ ...play, stage: hit, delay: SKILL_START_TIME + flight, costTime: hit?.time });
}

/** Shows one stage of a skill, by its number in `SkillStage`. */
export function showSkillStepAt(
  stage: number,
  skill: number,
  caster: Fighter,
  direction: Direction,
  target: Fighter | null = null,
  x = 0,
  y = 0,
  delay = 0,
  costTime = 0,
): void {
  if (!maySee(caster, target)) return;
  const known = SkillModel.ins().records.getSkill(skill);
  const effect = known && [known.res1, known.res2, known.res3, known.res4][stage - 1];
  const from = { x: caster.x, y: caster.y };
  addSkill({ skill, stage: effect, caster, direction, from, aim: { x, y }, target, delay, costTime });
}

const isCell = (value: unknown): value is [number, number] =>
  Array.isArray(value) && Number.isInteger(value[0]) && Number.isInteger(value[1]);

/** Marks the cells that a skill is about to hit. */
export function attckWarning({ magic_targets, magic_id, object_id }: JsonObject): void {
  const skill = SkillModel.ins().records.getSkill(Number(magic_id));
  const cells = typeof magic_targets === 'string' && parseList(magic_targets)?.filter(isCell);
  if (!skill || !cells) return;
  const mark = (stage: LSkillEffect | undefined, x: number, y: number, delay = 0) => {
    if (!stage || stage.isEmpty()) return;
    const spot = { ...ZelMapUtil.toLocalByXY(x, y) };
    const movie = createEff(skill.id, spot);
    movie.showSkill(stage, Direction.bottom, 0, 0, spot.x, spot.y, null, false, delay, stage.time, true);
    place(movie, null, true);
  };
  const caster = BaseSceneManager.assets.getAvatarFight(Number(object_id));
  if (caster) mark(skill.res1, caster.logicPos.x, caster.logicPos.y);
  for (const [x, y] of cells) {
    mark(skill.res2, x, y);
    mark(skill.res3, x, y, skill.cfgInfo.delayTime);
  }
}
