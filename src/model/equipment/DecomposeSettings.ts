import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { ItemConst } from '../../core/constants/ItemConst';
import { Hook } from '../../core/Hook';
import { TimerManager } from '../../core/TimerManager';
import { MountModel } from '../companion/MountModel';
import { BagModel } from '../item/BagModel';
import { EquipComparison } from '../item/EquipComparison';
import { isFused, type SItem } from '../item/SItem';

/** A checkbox in the settings for items that are taken apart automatically, for example "blue equipment". */
interface SetEquipRow {
  tab: number;
  /** The list on the tab. It says whether `flag` is a quality or a reincarnation level. */
  sub: number;
  /** The quality, reincarnation level or grade of the items that the checkbox stands for. */
  flag: number;
  name: string;
  color: string;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    SetEquip: Table<SetEquipRow>;
    /** The materials that the player gets for an item when it is taken apart, by the item's id. */
    ItemResolve: Table<{ resolveIitemId: readonly (readonly [itemId: number, count: number])[] }>;
  }
}

/** In the saved text: items aren't taken apart automatically, or nothing is chosen on a tab. */
const NOTHING = '0';
/** The saved text of a player who has never chosen anything. */
const DEFAULT = '0|0|0';
/** In the saved text: items are taken apart automatically. */
const ON = '1';
/** The `subtype` of mounts. */
const MOUNT = 5;
const MOUNT_EQUIPMENT = 6;

/**
 * The player's settings for items that are taken apart automatically. The server saves them as one text, with "|"
 * between its fields. The first field switches this on or off, and each other field contains the choices of one tab.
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

  /** Runs with new items that the player doesn't want. The furnace takes them apart. */
  readonly unwantedFound = new Hook<[items: readonly SItem[]]>();
  /** The settings as the server saves them. */
  decomposeSetting = '';
  /** Whether the settings have arrived. Until then nothing is saved, because that would overwrite them. */
  isSettingKnown = false;
  /** Whether new items are taken apart automatically. */
  quickDecompose = false;
  /** Ids of new items that haven't been checked yet. */
  private readonly newIds = new Set<number>();

  /** Takes over the settings that the server has sent. */
  takeSetting(text: string): void {
    this.decomposeSetting = text;
    this.isSettingKnown = true;
    this.quickDecompose = text.split('|')[0] === ON;
  }

  /** Whether the player has chosen anything. */
  get hasDecomposeSetting(): boolean {
    return this.decomposeSetting !== '' && this.decomposeSetting !== DEFAULT;
  }

  /** The key of a checkbox in the table `SetEquip`, by its place in a list; −1 if there is none. */
  getSetEquipKeyWithIndex(tab: number, sub: number, index: number): number {
    const keys = Object.entries(ConfigData.ins().SetEquip)
      .filter(([, row]) => row.tab === tab && row.sub === sub)
      .map(([key]) => Number(key));
    return keys[index] ?? -1;
  }

  /** Whether a checkbox is ticked. */
  getAutoDecompose(tab: number, sub: number, index: number): boolean {
    const entry = this.entryOf(tab, sub, index);
    return this.hasDecomposeSetting && entry !== undefined && this.choicesOf(tab).includes(entry);
  }

  /** Ticks a checkbox or clears it. */
  setAutoDecompose(tab: number, sub: number, index: number, on: boolean): void {
    this.decomposeSetting ||= DEFAULT;
    const entry = this.entryOf(tab, sub, index);
    if (entry === undefined) return;
    const choices = this.choicesOf(tab);
    if (on) choices.push(entry);
    else if (choices.includes(entry)) choices.splice(choices.indexOf(entry), 1);
    const { fields } = this;
    while (fields.length <= tab) fields.push(NOTHING);
    fields[tab] = choices.join(',') || NOTHING;
    this.decomposeSetting = fields.join('|');
  }

  /** Writes `quickDecompose` into the text that the server saves. */
  setDecomposeQuick(): void {
    this.decomposeSetting = [this.quickDecompose ? ON : NOTHING, ...this.fields.slice(1)].join('|');
  }

  /** Whether enough is chosen on a tab. For equipment, the player must choose a quality and a reincarnation level. */
  checkDecomposeByType(tab: number): boolean {
    if (!this.hasDecomposeSetting || tab <= 0) return false;
    const choices = this.choicesOf(tab);
    if (tab === DecomposeSettings.DECOMPOSE_SET_EQUIP)
      return new Set(choices.map((entry) => readChoice(entry).sub)).size > 1;
    return tab <= DecomposeSettings.DECOMPOSE_SET_MOUNT && choices.length > 0;
  }

  /** The lowest VIP level at which items are taken apart automatically; −1 if there is none. */
  getVipLvForAutoDecompose(): number {
    const [level] = Object.entries(ConfigData.ins().VipLevel).find(([, row]) => row.privilege4 > 0) ?? [-1];
    return Number(level);
  }

  /**
   * Checks new items of the pack in the next frame, and takes unwanted ones apart. The check must wait: when the player
   * puts on a better piece, the old one comes into the pack before the new one counts as worn.
   */
  onAutoDecompose(items: readonly (SItem | null | undefined)[]): void {
    if (!this.quickDecompose) return;
    for (const item of items) {
      if (item) this.newIds.add(item.id);
    }
    TimerManager.frameOnce(1, this, this.checkNewItems);
  }

  private checkNewItems(): void {
    const newItems = [...this.newIds]
      .map((id) => BagModel.ins().getItemInfoById(id))
      .filter((item) => item !== undefined);
    this.newIds.clear();
    const unwanted = newItems.filter(
      (item) => item.containerId === BagModel.ID_PACK && this.isUnwanted(item),
    );
    if (this.quickDecompose && unwanted.length > 0) this.unwantedFound.run(unwanted);
  }

  /** The `QUICK_RESOLVE_…` kind of an item; 0 if it can't be taken apart or the player can't choose it. */
  resolveKind({ getLocalInfo: row, configId }: SItem): number {
    if (!row || !ConfigData.ins().ItemResolve[configId]) return 0;
    if (BagModel.ins().isSkillBook(configId)) return DecomposeSettings.QUICK_RESOLVE_SKILL;
    if (BagModel.ins().isFashionPop(configId)) return DecomposeSettings.QUICK_RESOLVE_FASHION;
    if (row.type === ItemConst.BIG_TYPE_2) {
      const isTalisman = row.subtype === ItemConst.SUBTYPE_2_6;
      return isTalisman ? 0 : DecomposeSettings.QUICK_RESOLVE_CARD;
    }
    if (row.type !== ItemConst.BIG_TYPE_1) return 0;
    if (row.subtype === MOUNT) return DecomposeSettings.QUICK_RESOLVE_MHORSE;
    return row.subtype === MOUNT_EQUIPMENT
      ? DecomposeSettings.QUICK_RESOLVE_MOUNT
      : DecomposeSettings.QUICK_RESOLVE_EQUIP;
  }

  /** Whether the player has chosen items like this one to be taken apart. `quickDecompose` doesn't matter here. */
  isUnwanted(item: SItem): boolean {
    if (item.sLevel > 0 || item.insurance > 0) return false;
    const tab = TABS[this.resolveKind(item)];
    return tab !== undefined && RULES[tab](item, this.choicesOf(tab).map(readChoice));
  }

  private get fields(): string[] {
    return (this.decomposeSetting || DEFAULT).split('|');
  }

  /** The ticked checkboxes of a tab, each as the text that `entryOf` returns. */
  private choicesOf(tab: number): string[] {
    const field = this.fields[tab];
    return !field || field === NOTHING ? [] : field.split(',');
  }

  /** The text that stands for a checkbox in the settings: its tab, list and value. */
  private entryOf(tab: number, sub: number, index: number): string | undefined {
    const row = ConfigData.ins().SetEquip[this.getSetEquipKeyWithIndex(tab, sub, index)];
    return row && [row.tab, row.sub, row.flag].join('_');
  }
}

/** A ticked checkbox. The fields are those of `SetEquipRow`. */
type Choice = Pick<SetEquipRow, 'sub' | 'flag'>;

function readChoice(entry: string): Choice {
  const [, sub, flag] = entry.split('_').map(Number);
  return { sub, flag };
}

/** The tab of the settings for each kind of item. */
const TABS: Record<number, number> = {
  [DecomposeSettings.QUICK_RESOLVE_CARD]: DecomposeSettings.DECOMPOSE_SET_CARD,
  [DecomposeSettings.QUICK_RESOLVE_EQUIP]: DecomposeSettings.DECOMPOSE_SET_EQUIP,
  [DecomposeSettings.QUICK_RESOLVE_MOUNT]: DecomposeSettings.DECOMPOSE_SET_MOUNT,
};

const isBetterThanWorn = (item: SItem) => EquipComparison.ins().isBetterForEquip(item, BagModel.ID_EQUIP);
const hasChosenQuality = (choices: readonly Choice[], item: SItem) =>
  choices.some(
    ({ sub, flag }) =>
      sub === DecomposeSettings.DECOMPOSE_SET_BY_QUALITY && flag === item.getLocalInfo?.quality,
  );
const hasChosenReincarnation = (choices: readonly Choice[], item: SItem) =>
  choices.some(
    ({ sub, flag }) =>
      sub === DecomposeSettings.DECOMPOSE_SET_BY_ZHANSHENG && flag === item.getLocalInfo?.spquiredlevel,
  );

/**
 * Functions that tell whether an item is taken apart automatically, by tab. A piece that is better than the worn one is
 * always kept.
 */
const RULES: Record<number, (item: SItem, choices: readonly Choice[]) => boolean> = {
  [DecomposeSettings.DECOMPOSE_SET_CARD]: (item, choices) =>
    hasChosenQuality(choices, item) && !isBetterThanWorn(item),
  [DecomposeSettings.DECOMPOSE_SET_EQUIP]: (item, choices) =>
    hasChosenQuality(choices, item) &&
    hasChosenReincarnation(choices, item) &&
    !isFused(item) &&
    !isBetterThanWorn(item),
  [DecomposeSettings.DECOMPOSE_SET_MOUNT]: (item, choices) =>
    choices.some(({ flag }) => flag === item.getLocalInfo?.advance) && MountModel.ins().conMountEquip(item),
};
