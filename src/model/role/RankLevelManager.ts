import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { RedConditionType } from '../../core/enums';
import { RedPointManager } from '../red/RedPointManager';
import { RedGroupEnum, RedUnitEnum } from '../red/redIds';
import { SoulRankService } from './SoulRankService';

/** What an official rank costs and gives. */
export interface MeritoriousRow {
  name: string;
  showName: string;
  nameColor: string;
  /** Effect that stands for it. */
  showId: number;
  itemCost: readonly [itemId: number, count: number];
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
    /** By level. */
    Meritorious: Table<MeritoriousRow>;
  }
}

const MAX_LEVEL = 50;
/** Levels that share a picture. */
const LEVELS_A_PICTURE = 5;
const { RoleRankUpgrade, FashionNode } = RedUnitEnum;

/** The own official rank, as the server last told it, and whether the next one can be had. */
export class RankLevelManager extends BaseClass {
  readonly MAX_LEVEL = MAX_LEVEL;
  private rank = 0;
  private started = false;

  constructor() {
    super();
    SoulRankService.ins().levelTold.add((level) => this.onResLevel(level));
  }

  get level(): number {
    return this.rank;
  }

  get isTop(): boolean {
    return this.rank === MAX_LEVEL;
  }

  /** Asks for the level and sets up its red points, once; says whether it did. */
  start(): boolean {
    if (this.started) return false;
    this.started = true;
    const points = RedPointManager.ins();
    points.setNodeChildren(RedGroupEnum.RoleRank, RoleRankUpgrade);
    points.setNodeChildren(RedGroupEnum.Role, [RedGroupEnum.RoleRank, RedGroupEnum.Fashion]);
    points.setNodeChildren(RedGroupEnum.Fashion, FashionNode);
    this.reqLevel();
    return true;
  }

  reqLevel(): void {
    SoulRankService.ins().askForRank();
  }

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

  hasItems(): boolean {
    return RedPointManager.ins().getStateByType(RoleRankUpgrade, RedConditionType.item);
  }

  hasGold(): boolean {
    return RedPointManager.ins().getStateByType(RoleRankUpgrade, RedConditionType.gold);
  }

  canUpgrade(): boolean {
    return !this.isTop && this.hasItems() && this.hasGold();
  }

  upgrade(): void {
    SoulRankService.ins().raiseRank();
  }

  /** Number of the rank's picture. */
  upIcon(): number {
    return Math.ceil(this.rank / LEVELS_A_PICTURE);
  }
}
