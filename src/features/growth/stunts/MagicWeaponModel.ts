import { BaseClass } from '../../../core/BaseClass';
import { ConfigData, type Table } from '../../../core/ConfigData';
import { ItemConst } from '../../../core/constants/ItemConst';
import { firstBy } from '../../../core/lookups';
import { type Cost, firstMissing } from '../../../model/item/cost';
import { RoleModel } from '../../../model/role/RoleModel';

/** A level of a magic weapon. */
interface MagicWeaponRow {
  type: number;
  lv: number;
  /** Id of the weapon's picture. */
  mod: number;
  /** Gold that the next level costs. */
  coin: number;
  /** The item that the next level costs. */
  need: Cost;
  /** Description of the skill. Weapons of type 1 have one for each job, at the job's index. */
  skillDescribe: readonly string[];
  /** Number of the skill's picture. Weapons of type 1 have one for each job, at the job's index. */
  skillNum: readonly (string | number)[];
}

export interface MagicWeapon {
  type: number;
  level: number;
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    MagicWeapon: Table<MagicWeaponRow>;
  }
}

const TYPES = [1, 2, 3, 4];
/** The type whose skill depends on the player's job. */
const BY_JOB = 1;

/** The levels of the four magic weapons, and how many bosses the player has killed. */
export class MagicWeaponModel extends BaseClass {
  private curKillNum = 0;
  private curMagicWeaponData: readonly MagicWeapon[] = [];

  initData(kills: number, weapons: readonly MagicWeapon[]): void {
    this.curKillNum = kills;
    this.curMagicWeaponData = weapons;
  }

  getBossKillNum(): number {
    return this.curKillNum;
  }

  getMagicWeaponLvByType(type: number): number {
    return this.curMagicWeaponData.find((one) => one.type === type)?.level ?? 0;
  }

  getMagicWeaponIsOpen(type: number): boolean {
    return this.curMagicWeaponData.some((one) => one.type === type && one.level > 0);
  }

  getConfig(type: number, lv: number): MagicWeaponRow | undefined {
    return firstBy(ConfigData.ins().MagicWeapon, { type, lv });
  }

  /** The picture of a weapon at a certain level; 0 for none. */
  getModeRes(type: number, level: number): number {
    return this.getConfig(type, level)?.mod ?? 0;
  }

  getSkillDesc(type: number, level: number): string {
    return this.getConfig(type, level)?.skillDescribe[placeOf(type)] ?? '';
  }

  getSkillArtNum(type: number, level: number): string | number {
    return this.getConfig(type, level)?.skillNum[placeOf(type)] ?? '';
  }

  /** Whether the player can raise one of the weapons. */
  isHasRedDot(): boolean {
    return TYPES.some((type) => {
      const row = this.getConfig(type, this.getMagicWeaponLvByType(type));
      return row !== undefined && firstMissing([[ItemConst.JIN_BI, row.coin], row.need]) === undefined;
    });
  }
}

/** Index of the player's skill in `skillDescribe` and `skillNum`. */
const placeOf = (type: number): number => (type === BY_JOB ? RoleModel.ins().info.job : 0);
