import { ConfigData } from '../../core/ConfigData';
import { SkillGroupEnum } from '../../core/enums';
import { Logger } from '../../core/Logger';
import { RoleModel } from '../role/RoleModel';
import { LSkill } from './LSkill';
import { OF_COMPANIONS, type SkillLevelRow, type SkillsRow } from './skillTables';

/** `keyIndex` of a job's default skill. */
const DEFAULT_KEY = 12;

/** All skills of the game at all levels, learned or not. */
export class SkillRecords {
  /**
   * Id of the skill that the player has in his demon form (a temporary transformation). It is also the skill's group.
   */
  readonly moshengSkillGroup: number = SkillGroupEnum.HeroMumboAngry;
  /** All skills by id. */
  readonly configs = new Map<number, LSkill>();
  /** For each skill with two forms the id of the other form: from normal to awakened, and back. */
  readonly skillJueIds = new Map<number, number>();
  /** Rows of `SkillLevel` by the skill's id; `undefined` until they are needed. */
  private levels: Map<number, SkillLevelRow> | undefined;

  getSkill(id: number): LSkill | undefined {
    return this.configs.get(id);
  }

  getSkillNewById(id: number): SkillsRow | undefined {
    return ConfigData.ins().Skills[id];
  }

  getSkillGroup(id: number): number | undefined {
    return this.getSkill(id)?.groupId;
  }

  /** Id of the skill's first level; 0 for an unknown skill. */
  getInitSkillId(id: number): number {
    return this.getSkillNewById(id)?.initSkill ?? 0;
  }

  /** Whether two ids belong to the same skill, at the same or different levels. */
  isSameSkill(id: number, otherId: number): boolean {
    const firstLevel = this.getInitSkillId(id);
    return id === otherId || (firstLevel > 0 && firstLevel === this.getInitSkillId(otherId));
  }

  /** Whether an id is the first level of a skill. */
  isInitSkillId(id: number): boolean {
    return this.getSkillNewById(id)?.initSkill === id;
  }

  /** Whether a skill belongs to a companion or to the player's demon form. */
  isHeroSkill(id: number): boolean {
    return id === this.moshengSkillGroup || this.getSkillNewById(id)?.type === OF_COMPANIONS;
  }

  isOfOtherJob(id: number): boolean {
    const job = Math.floor((this.getSkillNewById(id)?.job ?? 0) / 10);
    return job > 0 && job !== RoleModel.ins().info.job;
  }

  /** Whether a skill is the default attack of its job. */
  checkSkilIdDefault(id: number): boolean {
    return this.getSkillNewById(id)?.generalAttack === 1;
  }

  getSkillLv(id: number): number {
    return this.getSkill(id)?.level ?? 0;
  }

  /** Whether a skill has an awakened or a normal form besides this one. */
  hasJueSkillId(id: number): boolean {
    return this.skillJueIds.has(id);
  }

  /** Id of the skill's other form; −1 if it has only one. */
  getJueSkillId(id: number): number {
    return this.skillJueIds.get(id) ?? -1;
  }

  /** The default skill of the player's job; −1 if it has none. */
  getDefauSkillId(): number {
    const { job } = RoleModel.ins().info;
    const rows = Object.values(ConfigData.ins().Skills);
    return rows.find((row) => row.job === job && row.keyIndex === DEFAULT_KEY)?.id ?? -1;
  }

  getSkillUpVoByLevel(id: number, level: number): SkillLevelRow | undefined {
    return ConfigData.ins().SkillLevel[100 * id + level];
  }

  getPlayerSkillLVInfo(id: number): SkillLevelRow | undefined {
    this.levels ??= new Map(Object.values(ConfigData.ins().SkillLevel).map((row) => [row.magID, row]));
    return this.levels.get(id);
  }

  getSkillBuffId(id: number): number {
    return this.getPlayerSkillLVInfo(id)?.buffId ?? 0;
  }

  /** Milliseconds during which the caster can't do anything else. */
  getCastInterval(id: number): number {
    const row = this.getPlayerSkillLVInfo(id);
    if (!row) Logger.error('没有获取到技能等级数据：', id);
    else if (!row.castInterval) Logger.error('技能没有配置cd：', id);
    return row?.castInterval || 0;
  }

  /**
   * Description of a skill with the values of a level. `addFirst` is added to the first value and `addLast` to the last
   * one, if there are several.
   */
  getSkillDec(id: number, level: number, addFirst = 0, addLast = 0): string {
    const row = this.getSkillNewById(id);
    if (!row) return '';
    const additions = row.decParam.map(() => 0);
    additions[additions.length - 1] = addLast;
    additions[0] = addFirst;
    let text = row.dec;
    for (const [i, values] of row.decParam.entries()) {
      const value = values[level - 1] ?? '';
      const shown = additions[i] ? Number(value) + additions[i] : value;
      text = text.replace(`{${i}}`, () => `&nbsp;<font color='#00ff00'>${shown}</font>&nbsp;`);
    }
    return text;
  }

  /** Reads the tables. */
  init(): void {
    for (const row of Object.values(ConfigData.ins().Skills)) {
      this.configs.set(row.id, new LSkill(row));
      if (row.yesorno > 0) this.skillJueIds.set(row.id, row.yesorno).set(row.yesorno, row.id);
    }
  }
}
