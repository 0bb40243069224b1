import { ColorConst } from '../core/ColorConst';
import { ItemConst } from '../core/constants/ItemConst';
import { MyselfEvent } from '../core/events/MyselfEvent';
import { notices } from '../core/notices';
import { Scope } from '../core/Scope';
import { type Cost, type Count, firstMissing, isEnough, needText } from '../model/item/cost';
import { BagEvent, ItemEvent } from '../model/item/events';
import { itemOf } from '../model/item/SItem';
import type { List, TextField, UiObject } from '../toolkit';
import type { ItemBigGrid } from './cells/ItemBigGrid';
import type { ItemGrid } from './cells/ItemGrid';
import { TipManager } from './tips/TipManager';

/** A cell that shows an item and how many of it are needed. */
interface CostCell {
  readonly m_item: ItemGrid | ItemBigGrid;
  readonly m_numTxt: TextField;
}

interface CostLook {
  /** Colours of the number when the player has enough, and when he has too few. */
  colors?: readonly [enough: string, short: string];
  /** Whether to write only the needed number ("10"), not also how many the player has ("3/10"). */
  needOnly?: boolean;
  /** A text before the number. */
  prefix?: string;
  /** Counts how many of an item the player has. By default, his money and the items in his bag count. */
  has?: Count;
}

const COLORS = [ColorConst.UI_GREEN, ColorConst.UI_RED] as const;

/** The number of a needed item in a text. It follows the player's bag and money while the text is on the stage. */
class ShownNeed {
  private cost: Cost = [0, 0];
  private look: CostLook = {};
  /** The text that was written last. */
  private written = '';
  private readonly scope = new Scope(this);

  constructor(private readonly field: TextField) {
    field.listen('shown', this, this.follow);
    field.listen('hidden', this, () => this.scope.release());
    if (field.onStage) this.follow();
  }

  show(cost: Cost, look: CostLook): void {
    this.cost = cost;
    this.look = look;
    this.write();
  }

  private follow(): void {
    this.scope.on(BagEvent.BAG_DATA_UPDATE, this.update);
    this.scope.on(ItemEvent.GET_BAG_GOODS, this.update);
    this.scope.on(MyselfEvent.MONEY_CHANGE, this.update);
    this.update();
  }

  /** Writes the number again, unless the field shows something else by now, for example that the item isn't needed. */
  private update(): void {
    if (this.field.text === this.written) this.write();
  }

  private write(): void {
    const { cost, field } = this;
    const { colors: [enough, short] = COLORS, needOnly, prefix = '', has } = this.look;
    const color = isEnough(cost, has) ? enough : short;
    this.written = prefix + (needOnly ? `${cost[1] || 0}` : needText(cost, has));
    field.text = this.written;
    // A new colour lays the text out again, even if it is the same one.
    if (field.color !== color) field.color = color;
  }
}

/** The shown numbers, by their text fields. */
const shownNeeds = new WeakMap<TextField, ShownNeed>();

/**
 * Writes how many of an item are needed. The colour tells whether the player has enough. Both change with his bag and
 * his money, until something else is written into the field.
 */
export function showNeed(field: TextField, cost: Cost, look: CostLook = {}): void {
  let need = shownNeeds.get(field);
  if (!need) {
    need = new ShownNeed(field);
    shownNeeds.set(field, need);
  }
  need.show(cost, look);
}

/** Shows an item that is needed, with its number. */
export function showCost(cell: CostCell, cost: Cost, look?: CostLook): void {
  cell.m_item.setData(itemOf(cost[0]));
  showNeed(cell.m_numTxt, cost, look);
}

/** Lists the items that are needed, with their numbers. */
export function showCosts(
  list: List<UiObject & CostCell>,
  costs: readonly Cost[] = [],
  look?: CostLook,
): void {
  list.itemRenderer = (i, cell) => showCost(cell, costs[i], look);
  list.numItems = costs.length;
}

/** Shows the player where he can get an item. */
const showWays = (itemId: number): void => TipManager.ins().showObtainAlert(itemId);

/**
 * Returns a function that shows `text` as a notice, and then where the player can get the missing item. Use it as the
 * argument `onShort` of `askToPay` and `canPay`.
 */
export const tellAndShowWays =
  (text: string) =>
  (itemId: number): void => {
    notices.tip(text);
    showWays(itemId);
  };

/** Short names of money for questions. */
const MONEY_NAMES: Readonly<Record<number, string>> = {
  [ItemConst.JIN_BI]: '金币',
  [ItemConst.YUAN_BAO]: '元宝',
};

/** The usual question before a payment: "Do you want to spend 50 ingots to …?". `purpose` is its end. */
export const paymentQuestion = ([itemId, count]: Cost, purpose: string): string =>
  `是否确认消耗<font color = '#5cac54'>${count}</font>${MONEY_NAMES[itemId] ?? itemOf(itemId).name}${purpose}？`;

/**
 * Asks the player before he pays, and calls `pay` when he agrees. If he has too little, `onShort` is called instead
 * with the id of the missing item; by default it shows him where to get it.
 */
export function askToPay(
  owner: object,
  cost: Cost,
  question: string,
  pay: () => void,
  onShort = showWays,
): void {
  if (!canPay([cost], onShort)) return;
  notices.confirm(question, owner, () => {
    // The player may have spent the money while the question was open.
    if (canPay([cost], onShort)) pay();
  });
}

/**
 * Whether the player has everything that is needed. If not, it also calls `onShort` with the id of the first missing
 * item; by default that shows the player where to get it.
 */
export function canPay(costs: readonly Cost[], onShort = showWays, has?: Count): boolean {
  const missing = firstMissing(costs, has);
  if (missing === undefined) return true;
  onShort(missing);
  return false;
}
