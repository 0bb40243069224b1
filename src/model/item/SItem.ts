import { ConfigData } from '../../core/ConfigData';
import { Logger } from '../../core/Logger';
import { parseList } from '../../core/parseJson';
import type { ItemCfgRow } from '../../core/ResUrl';

declare module '../../core/ResUrl' {
  interface ItemCfgRow {
    type: number;
    subtype: number;
    /** The slot that a piece of equipment is worn in. For other items, a further subtype. */
    inventorytype: number;
    /** The job that can use the item; 0 for every job. */
    allowableclass: number;
    /** The sex that can use the item; 0 for both. */
    allowablerace: number;
    /** The level that a player needs for the item. */
    requiredlevel: number;
    /** The reincarnation level that a player needs for the item; 0 for none. */
    spquiredlevel: number;
    /** The level that a player needs for ordinary equipment, in place of `requiredlevel`. */
    itemlevel: number;
    level: number;
    /** The grade. A piece of a higher grade replaces one of a lower grade. */
    advance: number;
    /** 1 or more for pieces of a suit. */
    flags: number;
    quality: number;
    suitType: number;
    /** 1 if the item is used automatically when the player gets it. */
    autoUse: number;
    /** 1 if the item is used automatically after the windows have been told about it. */
    autoUse2: number;
    /** 1 if the piece can be strengthened. */
    isStrengthen: number;
    /** How many of the item fit into one slot. */
    pageLanguage: number;
    /** 1 if the player can use several of the item with one request. */
    itemstatscount: number;
    statscountBtn: number;
    /** Not 0 if a pop-up offers the skill book when the player gets it. */
    Popup: number;
    useParams: readonly (string | number)[];
    operateLink: string;
    description: string;
    equipDes: string;
    displayId2: number;
    lockTips: number;
    redpointShow: number;
  }
}

/** The fields that `copy` takes over from another item. All others, for example the slot, stay as they are. */
const COPIED = [
  'id',
  'configId',
  'num',
  'sLevel',
  'bind',
  'sNum',
  'leftTime',
  'dropTime',
  'dropMapId',
  'dropMonsterName',
  'killerName',
  'dropSourType',
  'equipSkillId',
  'containerId',
  'longData',
  'mergeData',
  'godId',
] as const;

/** An item: one that a player has, or one that a window shows as a reward, a price or a link. */
export class SItem {
  /** The server's id of this item; 0 if only the client knows it. */
  id = 0;
  num = 0;
  /** The level to which the piece has been strengthened. For god equipment, its own level. */
  sLevel = 0;
  sNum = 0;
  /** 1 if the item is bound to its owner. */
  bind = 0;
  /** Above 0 if the item disappears after some time. */
  leftTime = 0;
  dropTime = 0;
  dropMapId = 0;
  dropMonsterName?: string;
  killerName?: string;
  /** The source that the item came from; `specialSource` names some of them. */
  dropSourType = 0;
  /** Above 0 if the piece of god equipment has its skill. */
  equipSkillId = 0;
  /**
   * What another item adds to this piece after the two were fused, as JSON; empty or a single space if there is no
   * fusion.
   */
  mergeData = '';
  /**
   * New attributes that the player can choose for the fusion after he has recast it (drawn them again), as JSON; empty
   * or a single space if there are none.
   */
  recastMergeData = '';
  /** The extra attributes of the piece, as JSON; empty or a single space if there are none. */
  longData = '';
  /** 1 if the player has insured the item. Then it is never taken apart automatically. */
  insurance = 0;
  /** Configuration id of the fate item whose special power the piece has. */
  godId = 0;
  /** One of `ContainerId`; -1 if the item lies in no container. */
  containerId = -1;
  /** The slot in the container, counted from 1. */
  index = 0;
  keepTime = 0;
  /** Id of the owner, for items of other players; otherwise 0. */
  playId = 0;
  /** Whether the item doesn't belong to the own player. Then its tip has no buttons. */
  isOther = false;

  private entry = 0;
  private row: ItemCfgRow | undefined;

  get configId(): number {
    return this.entry;
  }

  set configId(value: number) {
    if (value === this.entry) return;
    this.entry = value;
    this.row = value > 0 ? findRow(value) : undefined;
  }

  get getLocalInfo(): ItemCfgRow | undefined {
    return this.row;
  }

  get name(): string {
    return this.row?.name1 ?? '';
  }

  /** The slot that the piece is worn in; `undefined` for items that the player uses, such as potions. */
  get partIndex(): number | undefined {
    return this.kindRow?.inventorytype;
  }

  /** The job that the item is made for; `undefined` for items that the player uses, such as potions. */
  get itemJob(): number | undefined {
    return this.kindRow?.allowableclass;
  }

  /** Copies another item. Without a source, this item becomes empty. */
  copy(source: SItem = new SItem()): void {
    for (const field of COPIED) Object.assign(this, { [field]: source[field] });
  }

  /** The table row, but only if the item has a slot and a job. Items that the player uses (type 0) have neither. */
  private get kindRow(): ItemCfgRow | undefined {
    return this.row && this.row.type > 0 ? this.row : undefined;
  }
}

function findRow(id: number): ItemCfgRow | undefined {
  if (!ConfigData.isReady) {
    Logger.error('GlobalConfig:');
    return undefined;
  }
  const row = ConfigData.ins().ItemCfg[id];
  if (!row) Logger.error(`错误：道具id：${id},请检查配置！`);
  return row;
}

/** An item that the player gets. If `bind` is 1, he can't give it to others. */
export type Reward = readonly [itemId: number, count: number, bind?: number];

/** Makes an item that a window shows as a reward, a price or a preview. */
export function itemOf(configId: number, num = 1, bind = 0): SItem {
  return Object.assign(new SItem(), { configId, num, bind });
}

/** Whether a JSON field of an item is empty. For an empty field, the server sends a single space. */
export const isBlank = (text: string | undefined): boolean => !text || text === ' ';

/** Only this many entries of a list are read. No real item has more. */
const MOST_ENTRIES = 20;

/**
 * The entries of a list that are themselves lists of numbers. All others are left out: the data of a linked item comes
 * from another player, who could send anything.
 */
export const numberLists = (entries: readonly unknown[]): number[][] =>
  entries
    .filter((entry): entry is unknown[] => Array.isArray(entry))
    .slice(0, MOST_ENTRIES)
    .map((entry) => entry.map(Number))
    .filter((entry) => entry.every(Number.isFinite));

/** Reads the lists of numbers from a JSON field of an item, for example its extra attributes. */
export const listOf = (text = ''): number[][] => (isBlank(text) ? [] : numberLists(parseList(text) ?? []));

/** Whether an item is a mount or mount equipment. Their `mergeData` holds random attributes, not a fusion. */
export const isMountKind = (row: ItemCfgRow | undefined): boolean => row?.subtype === 5 || row?.subtype === 6;

/** Whether an item is a piece with a fusion. The fusion is lost when the piece is destroyed. */
export const isFused = ({ mergeData, getLocalInfo: row }: SItem): boolean =>
  !isBlank(mergeData) && row?.type === 1 && !isMountKind(row);
