import { ConfigData } from '../../core/ConfigData';
import { SkillGroupEnum } from '../../core/enums';
import { Logger } from '../../core/Logger';
import { RoleModel } from '../role/RoleModel';
import { LSkill } from './LSkill';
import { OF_COMPANIONS, type SkillLevelRow, type SkillsRow } from './skillTables';

/** `keyIndex` of a job's default skill. */
const DEFAULT_KEY = 12;

/** What is known of every skill at every level, learned or not. */
export class SkillRecords {
  readonly moshengSkillGroup: number = SkillGroupEnum.HeroMumboAngry;
  readonly configs = new Map<number, LSkill>();
  /** Awakened skills and their normal forms, both ways. */
  readonly skillJueIds = new Map<number, number>();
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

  getInitSkillId(id: number): number {
    return this.getSkillNewById(id)?.initSkill ?? 0;
  }

  /** Whether two ids are levels of one skill. */
  isSameSkill(one: number, other: number): boolean {
    const first = this.getInitSkillId(one);
    return one === other || (first > 0 && first === this.getInitSkillId(other));
  }

  isInitSkillId(id: number): boolean {
    return this.getSkillNewById(id)?.initSkill === id;
  }

  /** Whether it belongs to a companion, or to the own player's other form. */
  isHeroSkill(id: number): boolean {
    return id === this.moshengSkillGroup || this.getSkillNewById(id)?.type === OF_COMPANIONS;
  }

  isOfOtherJob(id: number): boolean {
    const job = Math.floor((this.getSkillNewById(id)?.job ?? 0) / 10);
    return job > 0 && job !== RoleModel.ins().info.job;
  }

  checkSkilIdDefault(id: number): boolean {
    return this.getSkillNewById(id)?.generalAttack === 1;
  }

  getSkillLv(id: number): number {
    return this.getSkill(id)?.level ?? 0;
  }

  hasJueSkillId(id: number): boolean {
    return this.skillJueIds.has(id);
  }

  getJueSkillId(id: number): number {
    return this.skillJueIds.get(id) ?? -1;
  }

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

  /** Milliseconds that the cast holds its caster. */
  getCastInterval(id: number): number {
    const row = this.getPlayerSkillLVInfo(id);
    if (!row) Logger.error('没有获取到技能等级数据：', id);
    else if (!row.castInterval) Logger.error('技能没有配置cd：', id);
    return row?.castInterval || 0;
  }

  /** The description with a level's values; the additions raise the first value and the last. */
  getSkillDec(id: number, level: number, addFirst = 0, addLast = 0): string {
    const row = this.getSkillNewById(id);
    if (!row) return '';
    const last = row.decParam.length - 1;
    return row.decParam.reduce<string>((text, values, i) => {
      const value = values[level - 1] ?? '';
      const more = i === 0 ? addFirst : i === last ? addLast : 0;
      const shown = more ? Number(value) + more : value;
      return text.replace(`{${i}}`, () => `&nbsp;<font color='#00ff00'>${shown}</font>&nbsp;`);
    }, row.dec);
  }

  init(): void {
    for (const row of Object.values(ConfigData.ins().Skills)) {
      this.configs.set(row.id, new LSkill(row));
      if (row.yesorno > 0) this.skillJueIds.set(row.id, row.yesorno).set(row.yesorno, row.id);
    }
  }
}
