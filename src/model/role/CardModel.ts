import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { GConst } from '../../core/GConst';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import { BagModel } from '../item/BagModel';
import type { BuffRow } from '../skill/buffRows';
import { RoleModel } from './RoleModel';

export interface CardRow {
  entry: number;
  /** The set that the card belongs to. */
  group: number;
  /** The place of the card in its set. */
  index: number;
  /** The item that activates the card. */
  activeItem: number;
  /** The job that the card is made for; 0 for every job. */
  job: number;
  /** The kind of card. The player can't wear two cards of one kind. */
  addType: number;
  quality: number;
  name: string;
  color: string;
  describe: string;
  describeDown: string;
  res: string;
  rightDownPic?: string;
  ghostId: number;
  changeId: number;
  /** The buffs that the card gives while it is worn. */
  skillId: readonly number[];
}

/** A set of cards, with the attributes that the player gets when he has activated all of them. */
export interface CardSetRow {
  group: number;
  cardName: string;
  /** Names of the three pictures of the set's tab: normal, under the pointer, and pressed. */
  cardBtn: string;
  cardKuang: string;
  [attribute: string]: string | number;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    CardCfg: Table<CardRow>;
    CardGroupCfg: Table<CardSetRow>;
  }
}

declare module '../skill/buffRows' {
  interface BuffRow {
    /** The skills that the buff changes. */
    skills?: readonly number[];
    /** How the buff changes them. */
    skillsInfluence?: number;
  }
}

/** How many items the activation of a card costs. */
const NEEDED_ITEMS = 1;
const JOBS = [1, 2, 3];
/** The `mode` of `getCardCanActivateBy` that looks for cards which the player can activate now. */
const CAN_ACTIVATE = 1;
/** Two sets are compared by one attribute: the first one in the table of attributes that is listed here. */
const COMPARED_ATTRIBUTES = new Set(
  ['Attack', 'MagicAttack', 'Tao', 'Defence', 'MagicDefence', 'CutAttack'].flatMap((name) => [
    `min${name}`,
    `max${name}`,
  ]),
);

/** Styles of the damage numbers, by the skill that a worn card changes. The first skill that matches decides. */
const DAMAGE_STYLES: readonly (readonly [skill: number, style: number])[] = [
  [50, 16],
  [52, 14],
  [56, 15],
  [54, 17],
];
const PLAIN_STYLE = 13;
/** The `skillsInfluence` of buffs that change the style of damage numbers. */
const STYLE_INFLUENCE = 5;
/** The skill of the summoned beast. */
const BEAST_SKILL = 306;

const byEntryDown = (a: CardRow, b: CardRow) => b.entry - a.entry;
export const cardOf = (entry: number): CardRow | undefined => ConfigData.ins().CardCfg[entry];
export const setOf = (group: number): CardSetRow | undefined => ConfigData.ins().CardGroupCfg[group];

/** The player's collection of cards. He activates cards with items, and wears up to two of them. */
export class CardModel extends BaseClass {
  /** The worn cards, by slot. */
  useCardIdS: number[] = [];
  /** 1 if the player has opened the second slot, so that he can wear two cards. */
  curActiveSecond = 0;
  private readonly activated = new Set<number>();
  private sets: Map<number, CardRow[]> | null = null;

  /** Takes over the whole collection from the server. */
  take(cards: readonly number[], slots: readonly [first: number, second: number], hasSecond: number): void {
    this.setActivatedList(cards);
    this.curActiveSecond = hasSecond;
    const [first, second] = slots;
    this.useCardIdS = [first, hasSecond === 1 ? second : 0].filter((entry) => entry > 0);
  }

  /** The cards of each set, in their order. */
  initCardCfg(): Map<number, CardRow[]> {
    if (!this.sets) {
      this.sets = new Map();
      for (const row of Object.values(ConfigData.ins().CardCfg))
        this.sets.set(row.group, [...(this.sets.get(row.group) ?? []), row]);
      for (const rows of this.sets.values()) rows.sort((a, b) => a.index - b.index);
    }
    return this.sets;
  }

  getGroupData(group: number): readonly CardRow[] {
    return this.initCardCfg().get(group) ?? [];
  }

  /** The sets in the order of their tabs. The first one (0) stands for all cards. */
  getCardType(): CardSetRow[] {
    return Object.values(ConfigData.ins().CardGroupCfg).sort((a, b) => a.group - b.group);
  }

  /** The cards of a set, or all cards if `group` is 0. */
  getCardCfgByGroup(group: number): CardRow[] {
    const rows = Object.values(ConfigData.ins().CardCfg).filter((row) => group === 0 || row.group === group);
    return rows.sort((a, b) => a.entry - b.entry);
  }

  getCardActivated(entry: number): boolean {
    return this.activated.has(entry);
  }

  /** Whether the player wears a card. */
  getIsUsing(entry: number): boolean {
    return this.useCardIdS.includes(entry);
  }

  /** The number of worn cards. */
  getTotalCardIds(): number {
    return this.useCardIdS.length;
  }

  getIsActiveSecond(): boolean {
    return this.curActiveSecond === 1;
  }

  /** Whether the player has the item that activates a card, and hasn't activated it yet. */
  canActivate({ entry, activeItem }: CardRow): boolean {
    return !this.activated.has(entry) && BagModel.ins().getItemCount(activeItem) >= NEEDED_ITEMS;
  }

  /**
   * Whether the player can activate a card. With `mode` 2, whether he has activated one. `group` and `pos` limit the
   * question to a set, or to a place in it; −1 means any.
   */
  getCardCanActivateBy(group = -1, pos = -1, mode = CAN_ACTIVATE): boolean {
    const cards = this.findCards(group, pos);
    if (mode === CAN_ACTIVATE) return cards.some((row) => this.canActivate(row));
    return cards.some(({ entry }) => this.activated.has(entry));
  }

  /** The number of activated cards in a set, or at a place in it; −1 means any. */
  getCardActNum(group = -1, pos = -1): number {
    return this.findCards(group, pos).filter(({ entry }) => this.activated.has(entry)).length;
  }

  /** The set of a card; −1 for an unknown card. */
  getCardGroupByCardId(entry: number): number {
    return cardOf(entry)?.group ?? -1;
  }

  /** Whether the player wears a card of a set. */
  isSameGroup(group: number): boolean {
    return this.useCardIdS.some((entry) => cardOf(entry)?.group === group);
  }

  /** The worn card that is of the same kind as another card; 0 if there is none. */
  getCardSameTypePos(entry: number): number {
    const kind = cardOf(entry)?.addType;
    return this.useCardIdS.find((worn) => cardOf(worn)?.addType === kind) ?? 0;
  }

  /** The slot of the worn card that is of the same kind as another card; 0 if there is none. */
  getSameTypeHighLvIdx(entry: number): number {
    return this.useCardIdS.indexOf(this.getCardSameTypePos(entry)) + 1;
  }

  /** Compares a card with the worn card of the same kind, and returns the better one; 0 if no such card is worn. */
  getSameTypeHighLvCard(entry: number): number {
    const worn = this.getCardSameTypePos(entry);
    return worn === 0 ? 0 : betterOf(entry, worn);
  }

  /** Whether the window of cards is open for the player, and he can activate a card there. */
  checkGetNewCard(): boolean {
    return ViewOpenManager.ins().isOpenByWinId(GConst.WINDOW_MODULE_CARD_MAIN) && this.getCardCanActivateBy();
  }

  // Order of the cards in lists

  /**
   * Sorts all cards: first the cards that the player can activate, then worn cards, then all others by job, beginning
   * with the player's job.
   */
  onSort(rows: readonly CardRow[]): CardRow[] {
    const ownJob = RoleModel.ins().info.job;
    const ready = rows.filter((row) => this.canActivate(row));
    const worn = rows.filter((row) => !ready.includes(row) && this.getIsUsing(row.entry));
    const others = rows.filter((row) => !ready.includes(row) && !worn.includes(row));
    const cardsOfJob = (job: number) => {
      const cards = others.filter((row) => row.job === job).sort(byEntryDown);
      const isActive = ({ entry }: CardRow) => this.activated.has(entry);
      return [...cards.filter(isActive), ...cards.filter((row) => !isActive(row))];
    };
    const jobs = [ownJob, 0, ...JOBS.filter((job) => job !== ownJob)];
    return [...ready, ...worn, ...jobs.flatMap(cardsOfJob)];
  }

  /** Sorts the cards of a set: first the cards that the player can activate, then activated cards, then all others. */
  disposeSort(rows: readonly CardRow[]): CardRow[] {
    const rankOf = (row: CardRow) => {
      if (this.canActivate(row)) return 0;
      return this.activated.has(row.entry) ? 1 : 2;
    };
    return [...rows].sort((a, b) => rankOf(a) - rankOf(b) || b.index - a.index);
  }

  // Effects of worn cards in fights

  /** The style in which damage numbers are drawn. It depends on the worn cards. */
  getZhanHunIdx(): number {
    for (const skills of this.skillsOfWornCards((buff) => buff.skillsInfluence === STYLE_INFLUENCE)) {
      const found = DAMAGE_STYLES.find(([skill]) => skills.includes(skill));
      if (found) return found[1];
    }
    return PLAIN_STYLE;
  }

  /** Whether a worn card changes the skill of the summoned beast. */
  isShengShouCard(): boolean {
    return this.skillsOfWornCards(() => true).some((skills) => skills.includes(BEAST_SKILL));
  }

  // Changes that the server has sent

  setActivatedList(list: readonly number[]): void {
    this.activated.clear();
    for (const entry of list) this.activated.add(entry);
  }

  setCardAct(entry: number): void {
    this.activated.add(entry);
  }

  /** Puts a card into a slot. */
  setCardSkillWith(entry: number, slot: number): void {
    if (this.activated.has(entry)) this.useCardIdS[slot - 1] = entry;
  }

  /** The cards of a set, or the one at a place in it. −1 means any set or any place. */
  private findCards(group: number, pos: number): CardRow[] {
    const sets = this.initCardCfg();
    const groups = group < 0 ? [...sets.keys()].sort((a, b) => a - b) : [group];
    return groups.flatMap((each) => (sets.get(each) ?? []).filter((_row, i) => pos < 0 || i === pos));
  }

  /** For each buff of the worn cards that `isWanted` accepts, the skills that it changes. */
  private skillsOfWornCards(isWanted: (buff: BuffRow) => boolean): (readonly number[])[] {
    return this.useCardIdS
      .flatMap((entry) => cardOf(entry)?.skillId ?? [])
      .map((id) => ConfigData.ins().Buff[id])
      .filter((buff) => buff !== undefined)
      .filter(isWanted)
      .map(({ skills = [] }) => skills);
  }
}

/**
 * Returns the card whose set adds more of the compared attribute. If both sets add the same, returns the second card.
 */
function betterOf(first: number, second: number): number {
  const attributes = Object.values(ConfigData.ins().PlayerBattleNum).map(({ name2 }) => name2);
  const compared = attributes.find((name) => COMPARED_ATTRIBUTES.has(name));
  const worthOf = (entry: number): number => {
    const card = cardOf(entry);
    const set = card && setOf(card.group);
    return set && compared ? Number(set[compared] ?? 0) : 0;
  };
  return worthOf(first) > worthOf(second) ? first : second;
}
