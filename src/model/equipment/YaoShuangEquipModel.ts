import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { ItemConst } from '../../core/constants/ItemConst';
import { YaoShuangSuitEvent } from '../../core/events/YaoShuangSuitEvent';
import { GConst } from '../../core/GConst';
import { Observer } from '../../core/Observer';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import { BagModel } from '../item/BagModel';
import { firstMissing } from '../item/cost';
import { costsOf } from '../item/recipes';
import type { SItem } from '../item/SItem';
import { RoleModel } from '../role/RoleModel';
import { AssistSettingManager } from '../settings/AssistSettingManager';
import { ownWorn, Suit } from './Suit';

/** What a tier of the branded suit can do. */
interface RimeglowsuitRow {
  level: number;
  /** The strongest shield that it breaks, and the turn of the lords who carry it. */
  shield: number;
  boss: number;
  monster: readonly number[];
  /** Picture of what it can do. */
  skill: string;
  /** Effects of a shield of this strength: restored, standing, broken. */
  eff: readonly number[];
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    Rimeglowsuit: Table<RimeglowsuitRow>;
  }
}

/** Rows of `CommonParams`: what is made first for each slot of the suit, and of the four. */
const [SUIT_BASES, FOUR_BASES] = [110, 111];

const baseOf = (row: number, place: number): number =>
  Number(ConfigData.ins().CommonParams[row]?.Params?.[place] ?? 0);

/** Knows the branded suit, the four pieces beside it, and what of them can be made. */
export class YaoShuangEquipModel extends BaseClass {
  static readonly startIdx = 28;
  static readonly taoEndIdx = 33;
  static readonly start4Idx = 34;
  static readonly equip4Total = 4;
  /** Opening rules of the four pieces. */
  static readonly equip4OpenId = [44, 93, 94, 95];

  /** The highest tier that the player has had. */
  lastYaoShuangLv = 0;
  /** The piece that is being made; 0 for none. */
  yaoshuangComId = 0;
  /** Lords with branded shields, and the turn of each. */
  private lords: { monIds: number[]; monJie: number[] } | null = null;

  // The suit

  get suit(): Suit {
    return new Suit(ownWorn, YaoShuangEquipModel.startIdx);
  }

  getMinTaoLv(): number {
    return this.suit.tier;
  }

  getTaoNumByTaoLv(grade: number): number {
    return this.suit.countAt(grade);
  }

  /** Follows the tier: a higher one than ever before is announced and remembered. */
  getYaoshuangSuitMax(): number {
    const tier = this.getMinTaoLv();
    if (tier > this.lastYaoShuangLv) {
      this.lastYaoShuangLv = tier;
      Observer.ins().notify(YaoShuangSuitEvent.ACT_YAOSHUANG_SUIT, [tier]);
      AssistSettingManager.ins().onSava();
    }
    return this.lastYaoShuangLv;
  }

  /** Whether a piece is of a higher grade than the worn one. */
  toYaoShuangEquip({ getLocalInfo: row }: SItem): boolean {
    if (row?.subtype !== ItemConst.SUBTYPE_1_8) return false;
    const worn = ownWorn(row.inventorytype)?.getLocalInfo;
    return !worn || row.advance > worn.advance;
  }

  /** The server says how the making of a piece ended, by one of two answers. */
  onMade(result: number): void {
    const made = this.yaoshuangComId;
    this.yaoshuangComId = 0;
    if (made === 0 || result !== 0) return;
    this.getYaoshuangSuitMax();
    Observer.ins().notify(YaoShuangSuitEvent.MADE, [made]);
  }

  // Lords and their shields

  getTaoByLv(tier: number): RimeglowsuitRow | undefined {
    return ConfigData.ins().Rimeglowsuit[tier];
  }

  getMonsterMinLV(tier: number): number {
    return this.getTaoByLv(tier)?.shield ?? 0;
  }

  /** Whether the player's own suit breaks a shield. */
  breaks(shield: number): boolean {
    return shield <= this.getMonsterMinLV(this.getMinTaoLv());
  }

  getBossZhuanMinLV(tier: number): number {
    return this.getTaoByLv(tier)?.boss ?? 0;
  }

  getBossList(): readonly number[] {
    return this.findLords().monIds;
  }

  get monJie(): readonly number[] {
    return this.findLords().monJie;
  }

  /** The first tier that breaks a shield names its lords. */
  private findLords() {
    if (this.lords) return this.lords;
    const first = new Map<number, RimeglowsuitRow>();
    for (const row of Object.values(ConfigData.ins().Rimeglowsuit))
      if (!first.has(row.shield)) first.set(row.shield, row);
    const lords = [...first.values()].flatMap(({ monster, boss }) => monster.map((id) => ({ id, boss })));
    const found = { monIds: lords.map(({ id }) => id), monJie: lords.map(({ boss }) => boss) };
    if (lords.length > 0) this.lords = found;
    return found;
  }

  // What can be made

  /** What a slot can hold next: the next grade of its piece, or its first piece; 0 for nothing more. */
  targetOf(slot: number): number {
    const worn = ownWorn(slot);
    return worn ? (ConfigData.ins().ItemsCompose[worn.configId]?.nextId ?? 0) : this.firstOf(slot);
  }

  /** The piece with which a slot begins. */
  firstOf(slot: number): number {
    const { startIdx, start4Idx } = YaoShuangEquipModel;
    return slot < start4Idx ? baseOf(SUIT_BASES, slot - startIdx) : baseOf(FOUR_BASES, slot - start4Idx);
  }

  /** Whether one of the four slots is open; says why not when asked to. */
  isOpen4(slot: number, tip = false): boolean {
    const { equip4OpenId, start4Idx } = YaoShuangEquipModel;
    return ViewOpenManager.ins().isOpenByOnlyId(equip4OpenId[slot - start4Idx], tip);
  }

  /** Whether the player has all that it takes to make a piece; the piece that grows isn't asked for. */
  getRedByItemId(id: number): boolean {
    const row = ConfigData.ins().ItemsCompose[id];
    const { zslevel, diamond } = RoleModel.ins().info;
    if (!row || row.needTurn > zslevel || row.consumeDiamond > diamond) return false;
    const materials = row.item.filter(([material]) => !BagModel.ins().isItemEquip(material));
    return firstMissing(costsOf({ ...row, item: materials })) === undefined;
  }

  /** The slot that should be worked on first; 0 for none. Empty slots come first, then the lowest grade. */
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
