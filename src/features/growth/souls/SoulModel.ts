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

export const SOUL_STATE = GrowthState;

interface SoulSkillRow {
  id: number;
  /** First server day on which it can be lit; 0 while it isn't offered. */
  openDay: number;
  cost: Cost;
  pic: string | number;
  text: string;
  minAttack: number;
  maxAttack: number;
  /** Levels that it adds to the skill of the first and of the second soul. */
  monsterParalysisLv: number;
  monsterSubRecoveryLv: number;
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    SoulSkill: Table<SoulSkillRow>;
  }
}

/** A soul or one of its skills, as the server told it. */
interface Grown {
  type: number;
  level: number;
}

export const SOULS = [1, 2, 3];
/** The last skill of each soul isn't there yet. */
const LAST_SLOT = 3;

/** Three souls that fight beside the player, the skills lit in them, and the one that shows. */
export class SoulModel extends BaseClass {
  /** The opening of the first soul; those of the others follow. */
  static readonly zhanHun = 128;

  /** The soul that the player wants to raise. */
  upSeleId = 0;
  readonly _soulLevel = new Map<number, Grown>();
  readonly _soulSkill = new Map<number, Grown>();
  readonly skillIds: readonly (readonly number[])[] = [
    [1, 2, 3, 4],
    [5, 6, 7, 8],
    [9, 10, 11, 12],
  ];
  /** The soul that follows the player; 0 for none. */
  _skinId = 0;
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

  /** The row of a soul's level; 0 for none. */
  getCfgId({ id, lv }: { id: number; lv: number }): number {
    return (id && lv && this.getConfig(id, lv)?.id) || 0;
  }

  getSkillIsAct(skill: number): boolean {
    return (this._soulSkill.get(skill)?.level ?? 0) > 0;
  }

  getSkillCfgById(skill: number): SoulSkillRow | undefined {
    return ConfigData.ins().SoulSkill[skill];
  }

  isOpen(soul: number, tells = false): boolean {
    return ViewOpenManager.ins().isOpenByOnlyId(SoulModel.zhanHun + soul - 1, tells);
  }

  /** Skills of a soul that a click would let the player light, were they paid for. */
  skillsToLight(soul: number): SoulSkillRow[] {
    if (this.getLvById(soul) < 1) return [];
    return this.skillIds[soul - 1]
      .slice(0, LAST_SLOT)
      .filter((skill) => !this.getSkillIsAct(skill))
      .map((skill) => this.getSkillCfgById(skill))
      .filter((row) => row !== undefined)
      .filter(({ openDay }) => openDay > 0 && openDay <= GConst.MY_LOGIN_INFO.openToday);
  }

  canRaise(soul: number): boolean {
    const next = this.isOpen(soul) && this.getConfig(soul, this.getLvById(soul) + 1);
    return Boolean(next) && firstMissing(costsOf(next as SoulLevelRow)) === undefined;
  }

  hasRed(soul: number): boolean {
    if (!this.isOpen(soul)) return false;
    return (
      this.canRaise(soul) || this.skillsToLight(soul).some(({ cost }) => firstMissing([cost]) === undefined)
    );
  }

  /** The first soul for which something can be done; 0 for none. */
  isHasRedDot(): number {
    return SOULS.find((soul) => this.hasRed(soul)) ?? 0;
  }

  /** The soul that grows by an item. */
  getZhuanHunId(item: number): number {
    this.soulByItem ??= new Map(
      Object.values(ConfigData.ins().SoulLevel).map(({ cost1, soul }) => [cost1[0], soul]),
    );
    return this.soulByItem.get(item) ?? 0;
  }

  /** A crystal is used where it helps: in the furnace until its soul lives, then at the soul. */
  openWin(item: number): void {
    const soul = this.getZhuanHunId(item);
    const windows = ViewOpenManager.ins();
    if (this.getState(soul) === SOUL_STATE.UN_ACT)
      windows.openWindow(GConst.WINDOW_MODULE_SHENLU, {
        tab: 1,
        data: ComposeModel.ins().getCompoundId(item),
      });
    else windows.openWindow(GConst.WINDOW_MODULE_GROW, { tab: 2, subTab: soul - 1 });
  }

  /** Keeps what the server told: what it leaves out stays. */
  take(souls: readonly Grown[], skills: readonly Grown[]): void {
    for (const soul of souls) this._soulLevel.set(soul.type, soul);
    for (const skill of skills) this._soulSkill.set(skill.type, skill);
  }

  showSkin(soul: number): void {
    this._skinId = soul;
    RoleModel.ins().info.cardid = soul;
  }
}

/** What it takes to reach a level. */
export const costsOf = ({ cost1, cost2 }: SoulLevelRow): Cost[] => [cost1, [ItemConst.JIN_BI, cost2]];
