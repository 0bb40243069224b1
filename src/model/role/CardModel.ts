import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { GConst } from '../../core/GConst';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import { BagModel } from '../item/BagModel';
import type { BuffRow } from '../skill/buffRows';
import { RoleModel } from './RoleModel';

export interface CardRow {
  entry: number;
  group: number;
  /** Place within its set. */
  index: number;
  /** The thing that activates it. */
  activeItem: number;
  /** 0 for every job. */
  job: number;
  /** Two worn cards are never of one kind. */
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
  /** Buffs that it gives while it is worn. */
  skillId: readonly number[];
}

export interface CardSetRow {
  group: number;
  cardName: string;
  /** Pictures of its tab: at rest, under the pointer and pressed. */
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
    /** Skills that the buff speaks of, and how it does. */
    skills?: readonly number[];
    skillsInfluence?: number;
  }
}

const NEEDED = 1;
const JOBS = [1, 2, 3];
/** Whoever has more of the first of these is the better card. */
const MEASURES = new Set(
  ['Attack', 'MagicAttack', 'Tao', 'Defence', 'MagicDefence', 'CutAttack'].flatMap((name) => [
    `min${name}`,
    `max${name}`,
  ]),
);

/** Kinds of numbers for the damage of worn cards, by the skill that their buff speaks of, the first one that fits. */
const STYLES: readonly (readonly [skill: number, style: number])[] = [
  [50, 16],
  [52, 14],
  [56, 15],
  [54, 17],
];
const PLAIN_STYLE = 13;
const SKILL_BUFF = 5;
const BEAST_SKILL = 306;

const byEntryDown = (one: CardRow, other: CardRow) => other.entry - one.entry;
export const cardOf = (entry: number): CardRow | undefined => ConfigData.ins().CardCfg[entry];
export const setOf = (group: number): CardSetRow | undefined => ConfigData.ins().CardGroupCfg[group];

/** The cards that the player has activated, and the two that he wears. */
export class CardModel extends BaseClass {
  /** By slot. */
  useCardIdS: number[] = [];
  curActiveSecond = 0;
  private readonly activated = new Set<number>();
  private sets: Map<number, CardRow[]> | null = null;

  /** All that the server knows of the collection. */
  take(cards: readonly number[], slots: readonly [first: number, second: number], hasSecond: number): void {
    this.setActivatedList(cards);
    this.curActiveSecond = hasSecond;
    const [first, second] = slots;
    this.useCardIdS = [first, hasSecond === 1 ? second : 0].filter((entry) => entry > 0);
  }

  initCardCfg(): Map<number, CardRow[]> {
    if (!this.sets) {
      this.sets = new Map();
      for (const row of Object.values(ConfigData.ins().CardCfg))
        this.sets.set(row.group, [...(this.sets.get(row.group) ?? []), row]);
      for (const rows of this.sets.values()) rows.sort((one, other) => one.index - other.index);
    }
    return this.sets;
  }

  getGroupData(group: number): readonly CardRow[] {
    return this.initCardCfg().get(group) ?? [];
  }

  /** The sets in the order of their tabs; the first stands for all cards. */
  getCardType(): CardSetRow[] {
    return Object.values(ConfigData.ins().CardGroupCfg).sort((one, other) => one.group - other.group);
  }

  getCardCfgByGroup(group: number): CardRow[] {
    const rows = Object.values(ConfigData.ins().CardCfg).filter((row) => group === 0 || row.group === group);
    return rows.sort((one, other) => one.entry - other.entry);
  }

  getCardActivated(entry: number): boolean {
    return this.activated.has(entry);
  }

  getIsUsing(entry: number): boolean {
    return this.useCardIdS.includes(entry);
  }

  getTotalCardIds(): number {
    return this.useCardIdS.length;
  }

  getIsActiveSecond(): boolean {
    return this.curActiveSecond === 1;
  }

  canActivate({ entry, activeItem }: CardRow): boolean {
    return !this.activated.has(entry) && BagModel.ins().getItemCount(activeItem) >= NEEDED;
  }

  /** Whether a card, of a set and at a place when they are given, waits to be activated; with mode 2, is active. */
  getCardCanActivateBy(group = -1, pos = -1, mode = 1): boolean {
    return this.some(group, pos).some((row) =>
      mode === 1 ? this.canActivate(row) : this.activated.has(row.entry),
    );
  }

  getCardActNum(group = -1, pos = -1): number {
    return this.some(group, pos).filter(({ entry }) => this.activated.has(entry)).length;
  }

  getCardGroupByCardId(entry: number): number {
    return cardOf(entry)?.group ?? -1;
  }

  isSameGroup(group: number): boolean {
    return this.useCardIdS.some((entry) => cardOf(entry)?.group === group);
  }

  /** The worn card of the same kind; 0 for none. */
  getCardSameTypePos(entry: number): number {
    const kind = cardOf(entry)?.addType;
    return this.useCardIdS.find((worn) => cardOf(worn)?.addType === kind) ?? 0;
  }

  /** Its slot; 0 for none. */
  getSameTypeHighLvIdx(entry: number): number {
    return this.useCardIdS.indexOf(this.getCardSameTypePos(entry)) + 1;
  }

  /** The better one of a card and the worn card of its kind. */
  getSameTypeHighLvCard(entry: number): number {
    const worn = this.getCardSameTypePos(entry);
    return worn === 0 ? 0 : betterOf(entry, worn);
  }

  /** Something can be done in the window. */
  checkGetNewCard(): boolean {
    return ViewOpenManager.ins().isOpenByWinId(GConst.WINDOW_MODULE_CARD_MAIN) && this.getCardCanActivateBy();
  }

  // Orders

  /** All cards: what can be activated, what is worn, and the rest by jobs, the own one first. */
  onSort(rows: readonly CardRow[]): CardRow[] {
    const { job } = RoleModel.ins().info;
    const ready = rows.filter((row) => this.canActivate(row));
    const worn = rows.filter((row) => !ready.includes(row) && this.getIsUsing(row.entry));
    const rest = rows.filter((row) => !ready.includes(row) && !worn.includes(row));
    const ofJob = (one: number) => {
      const own = rest.filter((row) => row.job === one).sort(byEntryDown);
      const isActive = ({ entry }: CardRow) => this.activated.has(entry);
      return [...own.filter(isActive), ...own.filter((row) => !isActive(row))];
    };
    const jobs = [job, 0, ...JOBS.filter((one) => one !== job)];
    return [...ready, ...worn, ...jobs.flatMap(ofJob)];
  }

  /** A set: what can be activated, what is active, and the rest. */
  disposeSort(rows: readonly CardRow[]): CardRow[] {
    const rankOf = (row: CardRow) => (this.canActivate(row) ? 0 : this.activated.has(row.entry) ? 1 : 2);
    return [...rows].sort((one, other) => rankOf(one) - rankOf(other) || other.index - one.index);
  }

  // What fights show

  /** How the damage of the worn cards is written. */
  getZhanHunIdx(): number {
    for (const skills of this.wornSkills((buff) => buff.skillsInfluence === SKILL_BUFF)) {
      const found = STYLES.find(([skill]) => skills.includes(skill));
      if (found) return found[1];
    }
    return PLAIN_STYLE;
  }

  isShengShouCard(): boolean {
    return this.wornSkills(() => true).some((skills) => skills.includes(BEAST_SKILL));
  }

  // What the server says

  setActivatedList(list: readonly number[]): void {
    this.activated.clear();
    for (const entry of list) this.activated.add(entry);
  }

  setCardAct(entry: number): void {
    this.activated.add(entry);
  }

  /** Puts a card into a slot, as the server has allowed it. */
  setCardSkillWith(entry: number, slot: number): void {
    if (this.activated.has(entry)) this.useCardIdS[slot - 1] = entry;
  }

  private some(group: number, pos: number): CardRow[] {
    const sets = this.initCardCfg();
    const groups = group < 0 ? [...sets.keys()].sort((one, other) => one - other) : [group];
    return groups.flatMap((one) => (sets.get(one) ?? []).filter((_row, i) => pos < 0 || i === pos));
  }

  private wornSkills(test: (buff: BuffRow) => boolean): (readonly number[])[] {
    return this.useCardIdS
      .flatMap((entry) => cardOf(entry)?.skillId ?? [])
      .flatMap((id) => {
        const buff = ConfigData.ins().Buff[id];
        return buff && test(buff) ? [buff.skills ?? []] : [];
      });
  }
}

/** Sets are compared by one measure; on a tie the second card wins. */
function betterOf(one: number, other: number): number {
  const measure = Object.values(ConfigData.ins().PlayerBattleNum).find(({ name2 }) =>
    MEASURES.has(name2),
  )?.name2;
  const worth = (entry: number) => Number(setOf(cardOf(entry)?.group ?? -1)?.[measure ?? ''] ?? 0);
  return worth(one) > worth(other) ? one : other;
}
