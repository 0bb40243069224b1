import { BaseClass } from '../../../core/BaseClass';
import { ConfigData, type Table } from '../../../core/ConfigData';
import { ItemConst } from '../../../core/constants/ItemConst';
import { GConst } from '../../../core/GConst';
import { firstBy } from '../../../core/lookups';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import type { SoulLevelRow } from '../../../figures/records/ScenePlayerPro';
import { ComposeModel } from '../../../model/equipment/ComposeModel';
import { type Cost, firstMissing } from '../../../model/item/cost';
import { RoleModel } from '../../../model/role/RoleModel';
import { GrowthState, stateOf } from './growthState';

/** The states of a soul, which `getState` returns. */
export const SOUL_STATE = GrowthState;

/** A skill of a war soul. */
interface SoulSkillRow {
  id: number;
  /** The server's day from which the player can unlock the skill; 0 if it isn't available yet. */
  openDay: number;
  cost: Cost;
  /** Name of the icon. */
  pic: string | number;
  /** Description of the skill. */
  text: string;
  minAttack: number;
  maxAttack: number;
  /** Levels that the skill adds to the effect of the first soul. */
  monsterParalysisLv: number;
  /** Levels that the skill adds to the effect of the second soul. */
  monsterSubRecoveryLv: number;
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    SoulSkill: Table<SoulSkillRow>;
  }
}

/** The level of a soul, or of a soul's skill. */
interface Grown {
  /** Id of the soul or skill. */
  type: number;
  level: number;
}

/** Ids of the souls. */
export const SOULS = [1, 2, 3];
/** Index of each soul's last skill, which isn't available yet. */
const LAST_SLOT = 3;

/** Three war souls with their levels and skills. One of them can follow the player. */
export class SoulModel extends BaseClass {
  /** Number of the first soul's opening rule. The other souls have the next numbers. */
  static readonly zhanHun = 128;

  /** The soul that the player has raised last. */
  upSeleId = 0;
  readonly _soulLevel = new Map<number, Grown>();
  readonly _soulSkill = new Map<number, Grown>();
  /** Ids of each soul's skills. */
  readonly skillIds: readonly (readonly number[])[] = [
    [1, 2, 3, 4],
    [5, 6, 7, 8],
    [9, 10, 11, 12],
  ];
  /** The soul that follows the player; 0 for none. */
  _skinId = 0;
  /** The soul that each item is for. */
  private soulByItem: Map<number, number> | undefined;

  getLvById(soul: number): number {
    return this._soulLevel.get(soul)?.level ?? 0;
  }

  getState(soul: number): GrowthState {
    const level = this.getLvById(soul);
    return stateOf(level, this.getConfig(soul, level + 1));
  }

  getConfig(soul: number, soulLevel: number): SoulLevelRow | undefined {
    return firstBy(ConfigData.ins().SoulLevel, { soul, soulLevel });
  }

  /** Id of the table row for a level of a soul; 0 if there is none. */
  getCfgId({ id, lv }: { id: number; lv: number }): number {
    if (!id || !lv) return 0;
    return this.getConfig(id, lv)?.id ?? 0;
  }

  /** Whether the player has unlocked a skill. */
  getSkillIsAct(skill: number): boolean {
    return (this._soulSkill.get(skill)?.level ?? 0) > 0;
  }

  getSkillCfgById(skill: number): SoulSkillRow | undefined {
    return ConfigData.ins().SoulSkill[skill];
  }

  /** Whether the player may use a soul yet. If he may not and `tells` is true, it also shows him the reason. */
  isOpen(soul: number, tells = false): boolean {
    return ViewOpenManager.ins().isOpenByOnlyId(SoulModel.zhanHun + soul - 1, tells);
  }

  /** The skills of a soul that the player can unlock today if he has what they cost. */
  skillsToLight(soul: number): SoulSkillRow[] {
    if (this.getLvById(soul) < 1) return [];
    return this.skillIds[soul - 1]
      .slice(0, LAST_SLOT)
      .filter((skill) => !this.getSkillIsAct(skill))
      .map((skill) => this.getSkillCfgById(skill))
      .filter((row) => row !== undefined)
      .filter(({ openDay }) => openDay > 0 && openDay <= GConst.MY_LOGIN_INFO.openToday);
  }

  /** Whether the player has what the next level of a soul costs. */
  canRaise(soul: number): boolean {
    if (!this.isOpen(soul)) return false;
    const next = this.getConfig(soul, this.getLvById(soul) + 1);
    return next !== undefined && firstMissing(costsOf(next)) === undefined;
  }

  /** Whether the player can raise a soul or unlock one of its skills. */
  hasRed(soul: number): boolean {
    if (!this.isOpen(soul)) return false;
    if (this.canRaise(soul)) return true;
    return this.skillsToLight(soul).some(({ cost }) => firstMissing([cost]) === undefined);
  }

  /** The first soul with a red dot; 0 for none. */
  isHasRedDot(): number {
    return SOULS.find((soul) => this.hasRed(soul)) ?? 0;
  }

  /** The soul whose levels cost a certain item; 0 for none. */
  getZhuanHunId(item: number): number {
    this.soulByItem ??= new Map(
      Object.values(ConfigData.ins().SoulLevel).map(({ cost1, soul }) => [cost1[0], soul]),
    );
    return this.soulByItem.get(item) ?? 0;
  }

  /**
   * Opens the window in which the player uses a soul's item: the page of the soul, or the furnace while the soul is
   * locked.
   */
  openWin(item: number): void {
    const soul = this.getZhuanHunId(item);
    const windows = ViewOpenManager.ins();
    if (this.getState(soul) !== SOUL_STATE.UN_ACT) {
      windows.openWindow(GConst.WINDOW_MODULE_GROW, { tab: 2, subTab: soul - 1 });
      return;
    }
    const data = ComposeModel.ins().getCompoundId(item);
    windows.openWindow(GConst.WINDOW_MODULE_SHENLU, { tab: 1, data });
  }

  /** Takes over the levels that the server has sent. Souls and skills that it leaves out keep theirs. */
  take(souls: readonly Grown[], skills: readonly Grown[]): void {
    for (const soul of souls) this._soulLevel.set(soul.type, soul);
    for (const skill of skills) this._soulSkill.set(skill.type, skill);
  }

  /** Shows a soul beside the player; 0 for none. */
  showSkin(soul: number): void {
    this._skinId = soul;
    RoleModel.ins().info.cardid = soul;
  }
}

/** Everything that a level of a soul costs. */
export const costsOf = ({ cost1, cost2 }: SoulLevelRow): Cost[] => [cost1, [ItemConst.JIN_BI, cost2]];
