import type { Point } from '../../content/maps/plan';
import type { Skill } from '../../content/tables/skills';
import type { Thing } from '../base/things';

/** The player or computer player who casts a skill. */
export type Caster = Pick<Thing, 'id' | 'name' | 'level' | 'x' | 'y'>;

/** The use of a skill. Ordinary attacks are skills, too. */
export interface Cast {
  caster: Caster;
  scene: number;
  /** Each level of a skill has an id of its own. */
  skillId: number;
  /** The row of the skill's first level; `undefined` if the client has sent an unknown id. */
  skill: Skill | undefined;
  /** Id of the target; 0 when the skill is aimed at a cell of the map. */
  targetId: number;
  /** The target cell. */
  at: Point;
}
