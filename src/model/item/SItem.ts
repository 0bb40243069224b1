import { ConfigData } from '../../core/ConfigData';
import { Logger } from '../../core/Logger';
import { parseList } from '../../core/parseJson';
import type { ItemCfgRow } from '../../core/ResUrl';

declare module '../../core/ResUrl' {
  interface ItemCfgRow {
    type: number;
    subtype: number;
    /** Slot that it is worn in, for equipment; else its kind. */
    inventorytype: number;
    /** Who may use it: a job and a sex, 0 for anybody. */
    allowableclass: number;
    allowablerace: number;
    requiredlevel: number;
    /** Turn that it asks for; 0 for none. */
    spquiredlevel: number;
    itemlevel: number;
    level: number;
    /** Stage within its line. */
    advance: number;
    /** 1 and more for pieces of a suit. */
    flags: number;
    quality: number;
    suitType: number;
    autoUse: number;
    autoUse2: number;
    isStrengthen: number;
    /** How many lie on one slot. */
    pageLanguage: number;
    itemstatscount: number;
    statscountBtn: number;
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

/** What a copy takes over; the place in a container, and what was insured or recast, stay its own. */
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

/** One item, wherever the client shows it: carried, worn, given, asked for or linked. */
export class SItem {
  /** The server's number for it; 0 for none. */
  id = 0;
  num = 0;
  /** How far it was strengthened. */
  sLevel = 0;
  sNum = 0;
  bind = 0;
  /** Above 0 for items that don't last. */
  leftTime = 0;
  dropTime = 0;
  dropMapId = 0;
  dropMonsterName?: string;
  killerName?: string;
  dropSourType = 0;
  equipSkillId = 0;
  /** Documents; empty or a single space for none. */
  mergeData = '';
  recastMergeData = '';
  longData = '';
  insurance = 0;
  godId = 0;
  containerId = -1;
  /** Slot within its container, from 1. */
  index = 0;
  keepTime = 0;
  /** Whose it is, in records of other players. */
  playId = 0;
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

  /** The slot that it is worn in. */
  get partIndex(): number | undefined {
    return this.kindRow?.inventorytype;
  }

  get itemJob(): number | undefined {
    return this.kindRow?.allowableclass;
  }

  /** Takes over another record's item; without one, none. */
  copy(source: SItem = new SItem()): void {
    for (const field of COPIED) Object.assign(this, { [field]: source[field] });
  }

  /** Things to use have neither slot nor job. */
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

/** What is given to the player; with 1 as `bind` it stays with him. */
export type Reward = readonly [itemId: number, count: number, bind?: number];

/** A record of one kind of item, for rewards, costs and previews. */
export function itemOf(configId: number, num = 1, bind = 0): SItem {
  return Object.assign(new SItem(), { configId, num, bind });
}

export const isBlank = (text: string | undefined): boolean => !text || text === ' ';

/** More than any piece has. */
const MOST_ENTRIES = 20;

/**
 * The entries of an item, each a list of numbers. Those of shown items come from other players: whatever is
 * something else counts as none.
 */
export const numberLists = (entries: readonly unknown[]): number[][] =>
  entries
    .filter((entry): entry is unknown[] => Array.isArray(entry))
    .slice(0, MOST_ENTRIES)
    .map((entry) => entry.map(Number))
    .filter((entry) => entry.every(Number.isFinite));

/** The same of the text that an item carries. */
export const listOf = (text = ''): number[][] => (isBlank(text) ? [] : numberLists(parseList(text) ?? []));

/** Mounts and what they wear: they keep something else where other pieces keep what was melted into them. */
export const isMountKind = (row: ItemCfgRow | undefined): boolean => row?.subtype === 5 || row?.subtype === 6;

/** A piece into which something was melted; that is lost with it. */
export const isFused = ({ mergeData, getLocalInfo: row }: SItem): boolean =>
  !isBlank(mergeData) && row?.type === 1 && !isMountKind(row);
