import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { ItemConst } from '../../core/constants/ItemConst';
import { Hook } from '../../core/Hook';
import { TimerManager } from '../../core/TimerManager';
import { MountModel } from '../companion/MountModel';
import { BagModel } from '../item/BagModel';
import { EquipComparison } from '../item/EquipComparison';
import { isFused, type SItem } from '../item/SItem';

/** A choice of what is taken apart by itself. */
interface SetEquipRow {
  tab: number;
  /** The list that it stands in, which says what is compared. */
  sub: number;
  /** The quality, turn or stage that it asks for. */
  flag: number;
  name: string;
  color: string;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    SetEquip: Table<SetEquipRow>;
    ItemResolve: Table<{ resolveIitemId: readonly (readonly [itemId: number, count: number])[] }>;
  }
}

const NOTHING = '0';
const DEFAULT = '0|0|0';
const ON = '1';
const [MOUNT, MOUNT_EQUIPMENT] = [5, 6];

/**
 * Keeps what the player wants taken apart by itself, as the one text that the server stores: the switch, and
 * then the choices of each tab.
 */
export class DecomposeSettings extends BaseClass {
  static readonly DECOMPOSE_SET_CARD = 1;
  static readonly DECOMPOSE_SET_EQUIP = 2;
  static readonly DECOMPOSE_SET_MOUNT = 3;
  static readonly DECOMPOSE_SET_BY_QUALITY = 1;
  static readonly DECOMPOSE_SET_BY_ZHANSHENG = 2;
  static readonly QUICK_RESOLVE_EQUIP = 1;
  static readonly QUICK_RESOLVE_CARD = 2;
  static readonly QUICK_RESOLVE_SKILL = 3;
  static readonly QUICK_RESOLVE_FASHION = 4;
  static readonly QUICK_RESOLVE_MOUNT = 5;
  static readonly QUICK_RESOLVE_MHORSE = 6;

  /** These are to be taken apart. */
  readonly unwantedFound = new Hook<[items: readonly SItem[]]>();
  decomposeSetting = '';
  /** The server's setting has come; before that nothing may be stored over it. */
  isSettingKnown = false;
  /** Things that come into the pack are taken apart at once. */
  quickDecompose = false;
  /** What came into the pack and is still to be judged. */
  private readonly arrived = new Set<number>();

  /** The setting as the server has it. */
  takeSetting(text: string): void {
    this.decomposeSetting = text;
    this.isSettingKnown = true;
    this.quickDecompose = text.split('|')[0] === ON;
  }

  get hasDecomposeSetting(): boolean {
    return this.decomposeSetting !== '' && this.decomposeSetting !== DEFAULT;
  }

  /** Key of the row on a place of a list; −1 for none. */
  getSetEquipKeyWithIndex(tab: number, sub: number, index: number): number {
    const keys = Object.entries(ConfigData.ins().SetEquip)
      .filter(([, row]) => row.tab === tab && row.sub === sub)
      .map(([key]) => Number(key));
    return keys[index] ?? -1;
  }

  getAutoDecompose(tab: number, sub: number, index: number): boolean {
    const entry = this.entryOf(tab, sub, index);
    return this.hasDecomposeSetting && entry !== undefined && this.choicesOf(tab).includes(entry);
  }

  setAutoDecompose(tab: number, sub: number, index: number, on: boolean): void {
    const fields = this.fields;
    this.decomposeSetting = fields.join('|');
    const entry = this.entryOf(tab, sub, index);
    if (entry === undefined) return;
    const choices = this.choicesOf(tab);
    if (on) choices.push(entry);
    else if (choices.includes(entry)) choices.splice(choices.indexOf(entry), 1);
    while (fields.length <= tab) fields.push(NOTHING);
    fields[tab] = choices.join(',') || NOTHING;
    this.decomposeSetting = fields.join('|');
  }

  setDecomposeQuick(): void {
    this.decomposeSetting = [this.quickDecompose ? ON : NOTHING, ...this.fields.slice(1)].join('|');
  }

  /** Enough is chosen on a tab; equipment is chosen by quality and by turn. */
  checkDecomposeByType(tab: number): boolean {
    if (!this.hasDecomposeSetting || tab <= 0) return false;
    const choices = this.choicesOf(tab);
    if (tab === DecomposeSettings.DECOMPOSE_SET_EQUIP)
      return new Set(choices.map((entry) => entry.split('_')[1])).size > 1;
    return tab <= DecomposeSettings.DECOMPOSE_SET_MOUNT && choices.length > 0;
  }

  getVipLvForAutoDecompose(): number {
    const [level] = Object.entries(ConfigData.ins().VipLevel).find(([, row]) => row.privilege4 > 0) ?? [-1];
    return Number(level);
  }

  /**
   * Sends what the player wants taken apart to the furnace, a frame later: a piece that was just taken off comes
   * into the pack before the better one is worn.
   */
  onAutoDecompose(items: readonly (SItem | null | undefined)[]): void {
    if (!this.quickDecompose) return;
    for (const item of items) if (item) this.arrived.add(item.id);
    TimerManager.frameOnce(1, this, this.judge);
  }

  private judge(): void {
    const items = [...this.arrived].map((id) => BagModel.ins().getItemInfoById(id));
    this.arrived.clear();
    const isIt = (item: SItem | null | undefined): item is SItem =>
      item?.containerId === BagModel.ID_PACK && this.isUnwanted(item);
    const unwanted = items.filter(isIt);
    if (this.quickDecompose && unwanted.length > 0) this.unwantedFound.run(unwanted);
  }

  /** The kind under which an item is taken apart; 0 for none that can be chosen. */
  resolveKind({ getLocalInfo: row, configId }: SItem): number {
    if (!row || !ConfigData.ins().ItemResolve[configId]) return 0;
    if (BagModel.ins().isSkillBook(configId)) return DecomposeSettings.QUICK_RESOLVE_SKILL;
    if (BagModel.ins().isFashionPop(configId)) return DecomposeSettings.QUICK_RESOLVE_FASHION;
    // Talismans wait to be laid into their places.
    if (row.type === ItemConst.BIG_TYPE_2)
      return row.subtype === ItemConst.SUBTYPE_2_6 ? 0 : DecomposeSettings.QUICK_RESOLVE_CARD;
    if (row.type !== ItemConst.BIG_TYPE_1) return 0;
    if (row.subtype === MOUNT) return DecomposeSettings.QUICK_RESOLVE_MHORSE;
    return row.subtype === MOUNT_EQUIPMENT
      ? DecomposeSettings.QUICK_RESOLVE_MOUNT
      : DecomposeSettings.QUICK_RESOLVE_EQUIP;
  }

  /** The player's choices, whether the switch is on or not, fit the item. */
  isUnwanted(item: SItem): boolean {
    if (item.sLevel > 0 || item.insurance > 0) return false;
    const tab = TABS[this.resolveKind(item)];
    return tab !== undefined && RULES[tab](item, this.choicesOf(tab).map(readChoice));
  }

  private get fields(): string[] {
    return (this.decomposeSetting || DEFAULT).split('|');
  }

  private choicesOf(tab: number): string[] {
    const field = this.fields[tab];
    return !field || field === NOTHING ? [] : field.split(',');
  }

  private entryOf(tab: number, sub: number, index: number): string | undefined {
    const row = ConfigData.ins().SetEquip[this.getSetEquipKeyWithIndex(tab, sub, index)];
    return row && [row.tab, row.sub, row.flag].join('_');
  }
}

interface Choice {
  sub: number;
  flag: number;
}

function readChoice(entry: string): Choice {
  const [, sub, flag] = entry.split('_').map(Number);
  return { sub, flag };
}

/** The tab of the settings that each kind of item has. */
const TABS: Record<number, number> = {
  [DecomposeSettings.QUICK_RESOLVE_CARD]: DecomposeSettings.DECOMPOSE_SET_CARD,
  [DecomposeSettings.QUICK_RESOLVE_EQUIP]: DecomposeSettings.DECOMPOSE_SET_EQUIP,
  [DecomposeSettings.QUICK_RESOLVE_MOUNT]: DecomposeSettings.DECOMPOSE_SET_MOUNT,
};

const isBetter = (item: SItem) => EquipComparison.ins().isBetterForEquip(item, BagModel.ID_EQUIP);
const asks = (choices: readonly Choice[], sub: number, value: number | undefined) =>
  choices.some((choice) => choice.sub === sub && choice.flag === value);
const { DECOMPOSE_SET_BY_QUALITY: BY_QUALITY, DECOMPOSE_SET_BY_ZHANSHENG: BY_TURN } = DecomposeSettings;

/** Nothing that is better than what is worn is ever taken apart by itself. */
const RULES: Record<number, (item: SItem, choices: readonly Choice[]) => boolean> = {
  [DecomposeSettings.DECOMPOSE_SET_CARD]: (item, choices) =>
    asks(choices, BY_QUALITY, item.getLocalInfo?.quality) && !isBetter(item),
  [DecomposeSettings.DECOMPOSE_SET_EQUIP]: (item, choices) =>
    asks(choices, BY_QUALITY, item.getLocalInfo?.quality) &&
    asks(choices, BY_TURN, item.getLocalInfo?.spquiredlevel) &&
    !isFused(item) &&
    !isBetter(item),
  [DecomposeSettings.DECOMPOSE_SET_MOUNT]: (item, choices) =>
    choices.some(({ flag }) => flag === item.getLocalInfo?.advance) && MountModel.ins().conMountEquip(item),
};
