import { ConfigData, type Table } from '../../core/ConfigData';
import { allBy, firstBy } from '../../core/lookups';
import type { SItem } from '../item/SItem';

/** A page of equipment: the slots that one turn of the player fills. */
export interface EquipPageRow {
  /** The turn that the page asks for; 99 shows all equipment. */
  index: number;
  /** The soul that its pieces melt into. */
  subType: number;
  tabName: string;
  /** From which turn the page is listed. */
  showTurn: number;
  inventorytypeS: number;
  inventorytypeE: number;
  /** How many pieces may be worn; 0 for any number. */
  wearMax: number;
  advanceE: number;
}

/** What was melted into a piece: its kind, and by their columns the attributes that it adds. */
interface FusedData {
  entry: number;
  /** The player wants its power to be seen. */
  show?: boolean;
  [column: string]: number | boolean | undefined;
}

/** A level of a piece of god equipment, with the attributes that it adds. */
export interface GodEquipLevelRow {
  equipment: number;
  order: number;
  star: number;
}

/** Things that are worn, forged and merged. */
export const forge = {
  /** An artifact that the player has, all of them, and the levels of the four symbols. */
  getArtifact: (_id: number): { stage: number; level: number } | undefined => undefined,
  getArtifacts: (): readonly { stage: number; level: number }[] => [],
  getSymbolLevel: (_symbol: number) => 0,
  /** Pages of equipment that can melt into a soul: those still worn, the souls, and how many are lit. */
  equipTabAry: (): EquipPageRow[] => [],
  rongList: (): { subtype: number }[] => [],
  isActAllRong: () => false,
  isRongByIdx: (_subtype: number) => false,
  rongEuipNum: () => 0,
  /** The soul that can be lit now; 0 for none. */
  hasRongRed: () => 0,
  isCanWearEquip: (_itemId: number) => true,
  /** Something of the branded set can be made. */
  hasYaoShuangRed: () => false,
  /** The next branded piece to be made, and the request for it. */
  composeYaoShuang: (_itemId: number): void => {},
  /** What was melted into a piece. */
  getMeargeData: (_text: string): FusedData | null => null,
  /** Takes it out again. */
  reqCMD3674: (_id: number): void => {},
  /** The figures of a worn soul card. */
  getSoulLook: (card: number) => firstBy(ConfigData.ins.SoulLevel, { soul: card, soulLevel: 1 }),
  /** Crystals that souls are made of, and the window for them. */
  isHecheng: (_itemId: number) => false,
  openSoulWin: (_itemId: number): void => {},
  reqCMD3666: (): void => {},
  /** The lowest stage of the own branded set, and the shields that it breaks. */
  getMinTaoLv: () => 0,
  getMonsterMinLV: (_stage: number) => 0,
  /** A monster of the trials for a second job that nobody attacks by himself. */
  isMergeDummy: (_entry: number) => false,
  /** The trials for a second job have begun; and what leads on to it. */
  startMergeDummy: (): void => {},
  showMergeTask: (): void => {},
  /** The branded set: a piece beats the worn one, and the player's level in it. */
  toYaoShuangEquip: (_item: SItem) => false,
  getYaoshuangSuitMax: (): void => {},
  /** What tips tell of it: the title, each piece, the effects of six and of four. */
  getRimeTile: (_advance: number) => '',
  getYaoShuangTitlStr: (_item: SItem): string[] => [],
  getTaoZAttStr: (_item: SItem) => '',
  getYaoShuang4AttStr: (_item: SItem) => '',
  /** The special set: milliseconds before a piece can be worn, the longest such time, and its holy stages. */
  getCdById: (_slot: number) => 0,
  getMaxCdTime: () => 0,
  isHoloy: (_advance: number) => false,
  getHoloyAdv: (advance: number) => advance,
  /** The stage of an own piece of god equipment. */
  godStage: (_itemId: number): number | undefined => undefined,
  getConfigByEquipId: (itemId: number): readonly GodEquipLevelRow[] =>
    allBy(ConfigData.ins.GodEquipLevel, { equipment: itemId }),
  /** Strengthening: whether a slot has that level, and what it adds. */
  getEnchatDataByIdAndLv: (_slot: number, _level: number): object | undefined => undefined,
  getStrenTipStr: (_slot: number, _level: number, _container: number, _job: number) => '',
  /** What quenching added to a slot of the player. */
  getQuechCfg: (_slot: number, _level: number): object | undefined => undefined,
  /** Rows of the extra attributes of a piece. */
  getAllAttrString: (_entries: readonly unknown[], _key: string, _value: string): string[][] => [],
  getMingyunTipsById: (_itemId: number) => '',
  getMergeTip: (_entries: readonly unknown[]) => '',
  /** Kinds of the jewels in a worn piece, of the own player or another. */
  getJewels: (_slot: number, _player: number): number[] => [],
  addNewAddJewel: (_jewel: SItem): void => {},
  onAutoDecompose: (_items: readonly SItem[]): void => {},
};

/** What a tier of the branded suit can do. */
export interface RimeglowsuitRow {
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
    GodEquipLevel: Table<GodEquipLevelRow>;
    EquipPage: Table<EquipPageRow>;
    Rimeglowsuit: Table<RimeglowsuitRow>;
  }
}
