import type { Cell } from './table';

/** What a thing is unless its row says otherwise. */
export const COMMON = {
  entry: 0,
  name1: '',
  field4: '',
  type: 0,
  subtype: 0,
  inventorytype: 0,
  allowableclass: 0,
  allowablerace: 0,
  requiredlevel: 1,
  spquiredlevel: 0,
  itemlevel: 1,
  level: 0,
  advance: 0,
  flags: 0,
  quality: 1,
  suitType: 0,
  autoUse: 0,
  autoUse2: 0,
  isStrengthen: 0,
  /** How many lie on one slot. */
  pageLanguage: 1,
  /** 1 for what is used a whole pile at a time. */
  itemstatscount: 0,
  statscountBtn: 0,
  Popup: 0,
  useParams: [],
  operateLink: '',
  description: '',
  equipDes: '',
  displayId: 0,
  displayId2: 0,
  lockTips: 0,
  redpointShow: 0,
  /** Kind under which the player chooses what it picks up. */
  setType: 0,
  hp: 0,
  minAttack: 0,
  maxAttack: 0,
  minMagicAttack: 0,
  maxMagicAttack: 0,
  minTao: 0,
  maxTao: 0,
  minDefence: 0,
  maxDefence: 0,
  minMagicDefence: 0,
  maxMagicDefence: 0,
  crit: 0,
  critHurt: 0,
  defenceIgnore: 0,
  luck: 0,
  attackSpeed: 0,
  monsterDamageAdd: 0,
  monsterDamageDec: 0,
  monsterParalysis: 0,
  monsterSubRecovery: 0,
  zhansha: 0,
  antiCritHurt: 0,
  antiParalysis: 0,
};

export interface Item {
  [column: string]: Cell | undefined;
  entry: number;
  name1: string;
  displayId: number;
  quality?: number;
}

/** For what isn't used up by itself: using it opens the window where it is spent, on a page counted from 1. */
export const spentIn = (window: number, page = 0): { operateLink: string } => ({
  operateLink: page > 0 ? `operate,${window},${page}` : `operate,${window}`,
});

/** Something that lies in piles and can be used; `more` names its other columns. */
export const thing = (
  entry: number,
  name1: string,
  displayId: number,
  quality: number,
  description: string,
  more = {},
): Item => ({
  entry,
  name1,
  displayId,
  quality,
  description,
  pageLanguage: 999,
  ...more,
});
