import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { RedConditionType } from '../../core/enums';
import { RedPointManager } from '../red/RedPointManager';
import { RedGroupEnum, RedUnitEnum } from '../red/redIds';
import { SoulRankService } from './SoulRankService';

/** A level of the official rank, with its price and the attributes that it adds. */
export interface MeritoriousRow {
  name: string;
  showName: string;
  nameColor: string;
  /** Id of the effect that shows the rank. */
  showId: number;
  itemCost: readonly [itemId: number, count: number];
  /** The price in gold. */
  consume: number;
  hp: number;
  minAttack: number;
  maxAttack: number;
  minMagicAttack: number;
  maxMagicAttack: number;
  minTao: number;
  maxTao: number;
  minDefence: number;
  maxDefence: number;
  minMagicDefence: number;
  maxMagicDefence: number;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    /** The official ranks, by level. */
    Meritorious: Table<MeritoriousRow>;
  }
}

const MAX_LEVEL = 50;
/** How many levels have the same picture. */
const LEVELS_PER_PICTURE = 5;
const { RoleRankUpgrade, FashionNode } = RedUnitEnum;

/** The player's official rank. He pays with items and gold to raise it. */
export class RankLevelManager extends BaseClass {
  readonly MAX_LEVEL = MAX_LEVEL;
  private rank = 0;
  private started = false;

  constructor() {
    super();
    SoulRankService.ins().levelReceived.add((level) => this.onResLevel(level));
  }

  get level(): number {
    return this.rank;
  }

  get isTop(): boolean {
    return this.rank === MAX_LEVEL;
  }

  /** Asks for the rank and makes its red dots. Returns false if this has been done before. */
  start(): boolean {
    if (this.started) return false;
    this.started = true;
    const redDots = RedPointManager.ins();
    redDots.setNodeChildren(RedGroupEnum.RoleRank, RoleRankUpgrade);
    redDots.setNodeChildren(RedGroupEnum.Role, [RedGroupEnum.RoleRank, RedGroupEnum.Fashion]);
    redDots.setNodeChildren(RedGroupEnum.Fashion, FashionNode);
    this.reqLevel();
    return true;
  }

  reqLevel(): void {
    SoulRankService.ins().askForRank();
  }

  /** Stores the rank that the server has sent. The red dot will appear when the player can pay for the next level. */
  onResLevel(level: number): void {
    this.rank = level;
    if (!this.started) return;
    const next = ConfigData.ins().Meritorious[Math.min(level + 1, MAX_LEVEL)];
    if (this.isTop) RedPointManager.ins().removeCondition(RoleRankUpgrade);
    else if (next) {
      const { item, gold } = RedConditionType;
      RedPointManager.ins().createCondition(RoleRankUpgrade, [item, gold], [next.itemCost, next.consume]);
    }
  }

  /** Whether the player has the items for the next level. */
  hasItems(): boolean {
    return RedPointManager.ins().getStateByType(RoleRankUpgrade, RedConditionType.item);
  }

  /** Whether the player has the gold for the next level. */
  hasGold(): boolean {
    return RedPointManager.ins().getStateByType(RoleRankUpgrade, RedConditionType.gold);
  }

  canUpgrade(): boolean {
    return !this.isTop && this.hasItems() && this.hasGold();
  }

  upgrade(): void {
    SoulRankService.ins().raiseRank();
  }

  /** The number of the picture that shows the rank. */
  upIcon(): number {
    return Math.ceil(this.rank / LEVELS_PER_PICTURE);
  }
}
