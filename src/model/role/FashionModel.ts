import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { RedConditionType } from '../../core/enums';
import { firstBy } from '../../core/lookups';
import { Observer } from '../../core/Observer';
import { BagModel } from '../item/BagModel';
import { RedPointManager } from '../red/RedPointManager';
import { RedUnitEnum } from '../red/redIds';
import { FashionEvent } from './FashionEvent';

export const FashionState = {
  /** The player has the items for the fashion and can activate it. */
  ready: 0,
  worn: 3,
  owned: 4,
  locked: 5,
} as const;

/** A fashion changes how a player looks: his clothes, his weapon, his title or his dragon soul. */
interface FashionRow {
  id: number;
  /** The kind: one of the `TYPE_…` constants of `FashionModel`. */
  type: number;
  index: number;
  /** The item that activates the fashion. */
  itemId: number;
  /** How many of the item it costs. */
  itemNum: number;
  name: string;
  /** Id of the figure's look; for a title the number of its picture. */
  avatar: number;
  /** 1 for a title with an animation. */
  resourceType: number;
  battle: number;
  showWords: number;
  /** 1 if the fashion isn't listed until the player can activate it. */
  show: number;
  limit_time: number;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    Fashion: Table<FashionRow>;
  }
}

/** A fashion of the table, and whether the player has it. */
export interface Fashion extends FashionRow {
  /** One of `FashionState`. */
  state: number;
  isAct: boolean;
  /** When the fashion expires, in seconds of the server's clock; 0 for never. */
  time: number;
}

interface OwnedFashion {
  id: number;
  types: number;
  /** 1 if the player wears it. */
  visible: number;
  level: number;
  /** When the fashion expires, in seconds of the server's clock; 0 for never. */
  expirttime: number;
}

/** Number of kinds of fashions. The kinds are numbered from 1. */
const KINDS = 4;

/** Keeps all fashions, and which of them the player has and wears. */
export class FashionModel extends BaseClass {
  /** The kind of fashions that are clothes. */
  static readonly TYPE_1 = 1;
  /** The kind of fashions that change the look of the weapon. */
  static readonly TYPE_2 = 2;
  /** The kind of fashions that are titles. */
  static readonly TYPE_3 = 3;
  /** The kind of fashions that are dragon souls. */
  static readonly TYPE_4 = 4;

  /** Whether the player can activate clothes. */
  fclothred = false;
  /** Whether the player can activate a look of the weapon. */
  fweaponred = false;
  /** Whether the player can activate a title. */
  titlered = false;
  /** Whether the player can activate a dragon soul. */
  longhunRed = false;
  /** Whether the next list of titles from the server will be the first one. */
  titlereqIsinit = true;

  private readonly rows = new Map<number, Fashion>();
  private readonly owned = new Map<number, OwnedFashion>();
  /** Ids of the worn fashions, by kind; 0 for none. */
  private readonly worn: number[] = Array(KINDS + 1).fill(0);

  initCfg(): void {
    for (const row of Object.values(ConfigData.ins().Fashion))
      this.rows.set(row.id, { ...row, state: FashionState.locked, isAct: false, time: 0 });
    this.worn.fill(0);
  }

  getFashionArrByType(type: number): Fashion[] {
    return [...this.rows.values()].filter((row) => row.type === type).sort((a, b) => a.index - b.index);
  }

  /** The worn fashion of a kind; 0 for none. */
  getUseFashionId(type: number): number {
    return this.worn[type] ?? 0;
  }

  setUseFashionId(type: number, id: number): void {
    if (type >= 1 && type <= KINDS && this.rows.size > 0) this.worn[type] = id;
  }

  hasFashion(id: number): boolean {
    return this.owned.has(id);
  }

  gethasFashVo(id: number): OwnedFashion | undefined {
    return this.owned.get(id);
  }

  /** Finds a title by the number of its picture. */
  getTileVoById(avatar: number): FashionRow | undefined {
    return firstBy(ConfigData.ins().Fashion, { avatar });
  }

  /** Takes over all fashions of the player from the server: a list of [id, level, expiry time], and the worn ones. */
  setFashionConfig(list: readonly unknown[], weapon = 0, cloth = 0, title = 0, dragon = 0): void {
    const worn = [0, cloth, weapon, title, dragon];
    this.owned.clear();
    for (const [kind, id] of worn.entries()) this.setUseFashionId(kind, id);
    for (const entry of list) {
      const [id, level = 0, expirttime = 0] = (Array.isArray(entry) ? entry : []).map(Number);
      if (id) this.addOwned({ id, level, expirttime, isWorn: worn.includes(id) });
    }
    Observer.ins().notify(FashionEvent.FASHION_SEVER_INFO);
  }

  private addOwned({
    id,
    level,
    expirttime,
    isWorn,
  }: Pick<OwnedFashion, 'id' | 'level' | 'expirttime'> & { isWorn: boolean }): void {
    const row = this.rows.get(id);
    const types = row?.type ?? 0;
    this.owned.set(id, { id, types, visible: isWorn ? 1 : 0, level, expirttime });
    if (!row) return;
    row.state = isWorn ? FashionState.worn : FashionState.owned;
    row.isAct = true;
    row.time = expirttime;
    if (isWorn) this.worn[types] = id;
  }

  /**
   * Stores that the player has got a fashion, has put it on or has taken it off. `isWorn` says whether he wears it now,
   * and `time` when it expires.
   */
  upFashion(id: number, type: number, isWorn: boolean, time: number): void {
    const wornBefore = this.getUseFashionId(type);
    const rowBefore = this.rows.get(wornBefore);
    const row = this.rows.get(id);
    if (row?.type === type) {
      row.state = isWorn ? FashionState.worn : FashionState.owned;
      row.isAct = true;
      row.time = time;
    }
    if (isWorn && rowBefore && wornBefore !== id) rowBefore.state = FashionState.owned;
    if (isWorn) this.setUseFashionId(type, id);
    else if (wornBefore === id) this.setUseFashionId(type, 0);
    const level = this.owned.get(id)?.level ?? 0;
    this.owned.set(id, { id, types: type, visible: isWorn ? 1 : 0, level, expirttime: time });
    Observer.ins().notify(FashionEvent.UPDAT_FASHION);
    this.checkRed();
  }

  /** Removes a fashion that the player has lost, for example because it has expired. */
  removeFashion(id: number, type: number): void {
    const row = this.rows.get(id);
    if (row?.type === type) {
      row.state = FashionState.locked;
      row.isAct = false;
      row.time = 0;
    }
    if (this.getUseFashionId(type) === id) this.setUseFashionId(type, 0);
    this.owned.delete(id);
    Observer.ins().notify(FashionEvent.UPDAT_FASHION);
    this.checkRed();
  }

  /** Updates the states of all fashions of a kind after the player's items have changed, and returns these fashions. */
  refreshStates(type: number): Fashion[] {
    const rows = this.getFashionArrByType(type);
    for (const row of rows) {
      if (row.isAct) continue;
      if (isAffordable(row)) row.state = FashionState.ready;
      else if (row.state === FashionState.ready) row.state = FashionState.locked;
    }
    return rows;
  }

  /** Whether an item activates a fashion. */
  isGainedBy(item: number): boolean {
    return [...this.rows.values()].some(({ itemId }) => itemId === item);
  }

  /**
   * Updates the red dots, and returns whether there are any. After a change in the pack, give the new and the old item
   * of the slot: if neither of them activates a fashion, the red dots needn't be checked again.
   */
  checkRed(item = 0, oldItem = -1): boolean {
    const isSlotChange = oldItem !== -1;
    if (!isSlotChange || this.isGainedBy(item) || this.isGainedBy(oldItem)) {
      this.fclothred = this.canActivateAny(FashionModel.TYPE_1);
      this.fweaponred = this.canActivateAny(FashionModel.TYPE_2);
      this.titlered = this.canActivateAny(FashionModel.TYPE_3);
      this.longhunRed = this.canActivateAny(FashionModel.TYPE_4);
      Observer.ins().notify(FashionEvent.FASHION_RED);
    }
    const hasRed = this.fclothred || this.fweaponred || this.titlered || this.longhunRed;
    const redDots = RedPointManager.ins();
    // Every player has level 1, so this condition always shows the dot.
    if (hasRed) redDots.createCondition(RedUnitEnum.FashionNode, RedConditionType.level, 1);
    else redDots.removeCondition(RedUnitEnum.FashionNode, false);
    return hasRed;
  }

  private canActivateAny(type: number): boolean {
    return this.getFashionArrByType(type).some(
      (row) => !row.isAct && !this.owned.has(row.id) && isAffordable(row),
    );
  }
}

const isAffordable = ({ itemId, itemNum }: FashionRow): boolean =>
  BagModel.ins().getItemCount(itemId) >= itemNum;
