import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { ItemConst } from '../../core/constants/ItemConst';
import { YaoShuangSuitEvent } from '../../core/events/YaoShuangSuitEvent';
import { GConst } from '../../core/GConst';
import { Observer } from '../../core/Observer';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import { BagModel } from '../item/BagModel';
import { firstMissing } from '../item/cost';
import { allMaterials, costsOf } from '../item/recipes';
import type { SItem } from '../item/SItem';
import { RoleModel } from '../role/RoleModel';
import { AssistSettingManager } from '../settings/AssistSettingManager';
import { ownWorn, Suit } from './Suit';

/** What a grade of the branded suit can do. Some bosses have a shield that only the suit breaks. */
interface RimeglowsuitRow {
  level: number;
  /** The strength of the strongest shield that the suit breaks. */
  shield: number;
  /** The reincarnation level of the bosses with this shield. */
  boss: number;
  /** The bosses with this shield. */
  monster: readonly number[];
  /** The picture that shows the effect of the suit. */
  skill: string;
  /** Ids of the effects that show a boss's shield: while it comes back, while it stands, and when it breaks. */
  eff: readonly number[];
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    Rimeglowsuit: Table<RimeglowsuitRow>;
  }
}

/** The row of `CommonParams` with the first piece for each slot of the suit. */
const SUIT_FIRST_PIECES_ROW = 110;
/** The row of `CommonParams` with the first piece for each of the four slots beside the suit. */
const FOUR_FIRST_PIECES_ROW = 111;

const firstPieceIn = (row: number, index: number): number =>
  Number(ConfigData.ins().CommonParams[row]?.Params?.[index] ?? 0);

/**
 * The branded pieces of the own player. Six of them form a suit, and four more don't belong to it. The player can make
 * each piece in higher and higher grades.
 */
export class YaoShuangEquipModel extends BaseClass {
  /** The first slot of the suit. */
  static readonly startIdx = 28;
  /** The last slot of the suit. */
  static readonly taoEndIdx = 33;
  /** The first slot of the four pieces beside the suit. */
  static readonly start4Idx = 34;
  static readonly equip4Total = 4;
  /** Ids of the rules that open the four slots for the player. */
  static readonly equip4OpenId = [44, 93, 94, 95];

  /** The highest grade that the player's suit has ever had. */
  lastYaoShuangLv = 0;
  /** Configuration id of the piece that the player has asked the server to make; 0 for none. */
  yaoshuangComId = 0;
  /** The bosses with shields, and their reincarnation levels. `null` until they are needed. */
  private shieldedBosses: { monIds: number[]; monJie: number[] } | null = null;

  // The grade of the branded suit

  get suit(): Suit {
    return new Suit(ownWorn, YaoShuangEquipModel.startIdx);
  }

  /** The grade of the player's suit; 0 while a piece is missing. */
  getMinTaoLv(): number {
    return this.suit.tier;
  }

  /** The number of pieces in the suit that have at least this grade. */
  getTaoNumByTaoLv(grade: number): number {
    return this.suit.countAt(grade);
  }

  /**
   * Returns the highest grade that the player's suit has ever had. If the suit has just got a higher one, the new grade
   * is announced and saved.
   */
  getYaoshuangSuitMax(): number {
    const tier = this.getMinTaoLv();
    if (tier > this.lastYaoShuangLv) {
      this.lastYaoShuangLv = tier;
      Observer.ins().notify(YaoShuangSuitEvent.ACT_YAOSHUANG_SUIT, [tier]);
      AssistSettingManager.ins().onSava();
    }
    return this.lastYaoShuangLv;
  }

  /** Whether an item is a piece of the suit that has a higher grade than the worn one. */
  toYaoShuangEquip({ getLocalInfo: row }: SItem): boolean {
    if (row?.subtype !== ItemConst.SUBTYPE_1_8) return false;
    const worn = ownWorn(row.inventorytype)?.getLocalInfo;
    return !worn || row.advance > worn.advance;
  }

  /** The server has answered a request to make a piece. A `result` of 0 means success. */
  onMade(result: number): void {
    const made = this.yaoshuangComId;
    this.yaoshuangComId = 0;
    if (made === 0 || result !== 0) return;
    this.getYaoshuangSuitMax();
    Observer.ins().notify(YaoShuangSuitEvent.MADE, [made]);
  }

  // Bosses whose shields the suit breaks

  /** The effects of a grade of the suit. */
  getTaoByLv(tier: number): RimeglowsuitRow | undefined {
    return ConfigData.ins().Rimeglowsuit[tier];
  }

  /** The strength of the strongest shield that a suit of this grade breaks. */
  getMonsterMinLV(tier: number): number {
    return this.getTaoByLv(tier)?.shield ?? 0;
  }

  /** Whether the player's own suit breaks a shield. */
  breaks(shield: number): boolean {
    return shield <= this.getMonsterMinLV(this.getMinTaoLv());
  }

  /** The reincarnation level of the bosses whose shield a suit of this grade breaks. */
  getBossZhuanMinLV(tier: number): number {
    return this.getTaoByLv(tier)?.boss ?? 0;
  }

  /** Ids of all bosses that have a shield. */
  getBossList(): readonly number[] {
    return this.findShieldedBosses().monIds;
  }

  /** The reincarnation levels of the bosses in `getBossList`, in the same order. */
  get monJie(): readonly number[] {
    return this.findShieldedBosses().monJie;
  }

  /**
   * Finds all bosses that have a shield. Several grades of the suit can break the same shield, so only the first of
   * them is read.
   */
  private findShieldedBosses() {
    if (this.shieldedBosses) return this.shieldedBosses;
    const firstRows = new Map<number, RimeglowsuitRow>();
    for (const row of Object.values(ConfigData.ins().Rimeglowsuit)) {
      if (!firstRows.has(row.shield)) firstRows.set(row.shield, row);
    }
    const bosses = [...firstRows.values()].flatMap(({ monster, boss }) =>
      monster.map((id) => ({ id, boss })),
    );
    const found = { monIds: bosses.map(({ id }) => id), monJie: bosses.map(({ boss }) => boss) };
    if (bosses.length > 0) this.shieldedBosses = found;
    return found;
  }

  // Making branded pieces

  /**
   * The piece that can be made next for a slot: the next grade of the worn one, or the first piece. 0 if there is none.
   */
  targetOf(slot: number): number {
    const worn = ownWorn(slot);
    return worn ? (ConfigData.ins().ItemsCompose[worn.configId]?.nextId ?? 0) : this.firstOf(slot);
  }

  /** The first piece that can be made for a slot. */
  firstOf(slot: number): number {
    const { startIdx, start4Idx } = YaoShuangEquipModel;
    return slot < start4Idx
      ? firstPieceIn(SUIT_FIRST_PIECES_ROW, slot - startIdx)
      : firstPieceIn(FOUR_FIRST_PIECES_ROW, slot - start4Idx);
  }

  /**
   * Whether one of the four slots beside the suit is open for the player. With `tip`, a notice tells him why it isn't.
   */
  isOpen4(slot: number, tip = false): boolean {
    const { equip4OpenId, start4Idx } = YaoShuangEquipModel;
    return ViewOpenManager.ins().isOpenByOnlyId(equip4OpenId[slot - start4Idx], tip);
  }

  /** Whether the player can pay for a piece. The worn piece that the recipe uses up isn't checked. */
  getRedByItemId(id: number): boolean {
    const row = ConfigData.ins().ItemsCompose[id];
    const { zslevel, diamond } = RoleModel.ins().info;
    if (!row || row.needTurn > zslevel || row.consumeDiamond > diamond) return false;
    const materials = allMaterials(row).filter(([material]) => !BagModel.ins().isItemEquip(material));
    return firstMissing(costsOf({ ...row, item: materials })) === undefined;
  }

  /**
   * The slot for which the player should make a piece now: an empty one, or that with the lowest grade. 0 if he can
   * make none.
   */
  findReady(): number {
    const { startIdx, start4Idx, equip4Total } = YaoShuangEquipModel;
    const slots = Array.from({ length: start4Idx - startIdx + equip4Total }, (_, i) => startIdx + i);
    const gradeOf = (slot: number) => ownWorn(slot)?.getLocalInfo?.advance ?? 0;
    const ready = slots
      .sort((one, other) => gradeOf(one) - gradeOf(other))
      .find((slot) => this.getRedByItemId(this.targetOf(slot)) && (slot < start4Idx || this.isOpen4(slot)));
    return ready ?? 0;
  }

  hasYaoShuangRed(): boolean {
    const opening = ViewOpenManager.ins();
    if (!BagModel.ins().isWornKnown) return false;
    return opening.isOpenByWinId(GConst.WINDOW_MODULE_YAOSHUANG_EQUIP) && this.findReady() > 0;
  }
}
