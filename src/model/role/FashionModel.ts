import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { RedConditionType } from '../../core/enums';
import { firstBy } from '../../core/lookups';
import { Observer } from '../../core/Observer';
import { BagModel } from '../item/BagModel';
import { RedPointManager } from '../red/RedPointManager';
import { RedUnitEnum } from '../red/redIds';
import { FashionEvent } from './FashionEvent';

/** Where a fashion stands. */
export const FashionState = { ready: 0, worn: 3, owned: 4, locked: 5 } as const;

interface FashionRow {
  id: number;
  /** A kind of `FashionModel`. */
  type: number;
  index: number;
  /** What it takes to gain it. */
  itemId: number;
  itemNum: number;
  name: string;
  /** Look of the figure, or number of the title's picture. */
  avatar: number;
  /** 1 for a title that moves. */
  resourceType: number;
  battle: number;
  showWords: number;
  /** 1 hides it while it is locked. */
  show: number;
  limit_time: number;
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    Fashion: Table<FashionRow>;
  }
}

/** A fashion of the table, and how the player stands to it. */
export interface Fashion extends FashionRow {
  state: number;
  isAct: boolean;
  /** When it ends, in server seconds; 0 for never. */
  time: number;
}

interface OwnedFashion {
  id: number;
  types: number;
  visible: number;
  level: number;
  expirttime: number;
}

const KINDS = 4;

/** Clothes, weapon looks, titles and dragon souls: what there is, what the player owns, and what it wears. */
export class FashionModel extends BaseClass {
  static readonly TYPE_1 = 1;
  static readonly TYPE_2 = 2;
  static readonly TYPE_3 = 3;
  static readonly TYPE_4 = 4;

  /** Something could be gained: clothes, weapon looks, titles, dragon souls. */
  fclothred = false;
  fweaponred = false;
  titlered = false;
  longhunRed = false;
  /** The next list of titles is the first on this server. */
  titlereqIsinit = true;

  private readonly rows = new Map<number, Fashion>();
  private readonly owned = new Map<number, OwnedFashion>();
  private readonly worn: number[] = Array(KINDS + 1).fill(0);

  initCfg(): void {
    for (const row of Object.values(ConfigData.ins().Fashion))
      this.rows.set(row.id, { ...row, state: FashionState.locked, isAct: false, time: 0 });
    this.worn.fill(0);
  }

  getFashionArrByType(type: number): Fashion[] {
    return [...this.rows.values()].filter((row) => row.type === type).sort((a, b) => a.index - b.index);
  }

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

  /** The fashion that a title's look belongs to. */
  getTileVoById(avatar: number): FashionRow | undefined {
    return firstBy(ConfigData.ins().Fashion, { avatar });
  }

  /** Takes over what the player owns, and what it wears of each kind. */
  setFashionConfig(list: readonly unknown[], weapon = 0, cloth = 0, title = 0, dragon = 0): void {
    const worn = [0, cloth, weapon, title, dragon];
    this.owned.clear();
    for (const [kind, id] of worn.entries()) this.setUseFashionId(kind, id);
    for (const entry of list) {
      const [id, level = 0, expirttime = 0] = (Array.isArray(entry) ? entry : []).map(Number);
      const row = this.rows.get(id);
      if (!id) continue;
      const isWorn = worn.includes(id);
      const types = row?.type ?? 0;
      this.owned.set(id, { id, types, visible: isWorn ? 1 : 0, level, expirttime });
      if (!row) continue;
      Object.assign(row, {
        state: isWorn ? FashionState.worn : FashionState.owned,
        isAct: true,
        time: expirttime,
      });
      if (isWorn) this.worn[types] = id;
    }
    Observer.ins().notify(FashionEvent.FASHION_SEVER_INFO);
  }

  /** One fashion was gained, put on or taken off; a gained one leaves the worn one where it is. */
  upFashion(id: number, type: number, isWorn: boolean, time: number): void {
    const worn = this.getUseFashionId(type);
    const before = this.rows.get(worn);
    const row = this.rows.get(id);
    if (row?.type === type)
      Object.assign(row, { state: isWorn ? FashionState.worn : FashionState.owned, isAct: true, time });
    if (isWorn && before && worn !== id) before.state = FashionState.owned;
    if (isWorn) this.setUseFashionId(type, id);
    else if (worn === id) this.setUseFashionId(type, 0);
    const { level = 0 } = this.owned.get(id) ?? {};
    this.owned.set(id, { id, types: type, visible: isWorn ? 1 : 0, level, expirttime: time });
    Observer.ins().notify(FashionEvent.UPDAT_FASHION);
    this.checkRed();
  }

  removeFashion(id: number, type: number): void {
    const row = this.rows.get(id);
    if (row?.type === type) Object.assign(row, { state: FashionState.locked, isAct: false, time: 0 });
    if (this.getUseFashionId(type) === id) this.setUseFashionId(type, 0);
    this.owned.delete(id);
    Observer.ins().notify(FashionEvent.UPDAT_FASHION);
    this.checkRed();
  }

  /** Brings each row up to what the bag allows. */
  refreshStates(type: number): Fashion[] {
    const rows = this.getFashionArrByType(type);
    for (const row of rows) {
      if (row.isAct) continue;
      if (isAffordable(row)) row.state = FashionState.ready;
      else if (row.state === FashionState.ready) row.state = FashionState.locked;
    }
    return rows;
  }

  /** Whether an item brings a fashion. */
  isGainedBy(item: number): boolean {
    return [...this.rows.values()].some(({ itemId }) => itemId === item);
  }

  /** Looks whether something can be gained; items that gain nothing change nothing. */
  checkRed(item = 0, oldItem = -1): boolean {
    if (oldItem === -1 || this.isGainedBy(item) || this.isGainedBy(oldItem)) {
      const isDue = (type: number) =>
        this.getFashionArrByType(type).some(
          (row) => !row.isAct && !this.owned.has(row.id) && isAffordable(row),
        );
      [this.fclothred, this.fweaponred, this.titlered, this.longhunRed] = [1, 2, 3, 4].map(isDue);
      Observer.ins().notify(FashionEvent.FASHION_RED);
    }
    const hasRed = this.fclothred || this.fweaponred || this.titlered || this.longhunRed;
    const points = RedPointManager.ins();
    // A condition that always holds switches the point on.
    if (hasRed) points.createCondition(RedUnitEnum.FashionNode, RedConditionType.level, 1);
    else points.removeCondition(RedUnitEnum.FashionNode, false);
    return hasRed;
  }
}

const isAffordable = ({ itemId, itemNum }: FashionRow): boolean =>
  BagModel.ins().getItemCount(itemId) >= itemNum;
