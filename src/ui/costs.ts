import { ColorConst } from '../core/ColorConst';
import { ItemConst } from '../core/constants/ItemConst';
import { notices } from '../core/notices';
import { type Cost, type Count, firstMissing, isEnough, needText } from '../model/item/cost';
import { itemOf } from '../model/item/SItem';
import type { List, TextField, UiObject } from '../toolkit';
import type { ItemBigGrid } from './cells/ItemBigGrid';
import type { ItemGrid } from './cells/ItemGrid';
import { TipManager } from './tips/TipManager';

/** A cell for a thing and how many it takes. */
interface CostCell {
  readonly m_item: UiObject;
  readonly m_numTxt: TextField;
}

interface CostLook {
  /** Colours of what is enough and of what isn't. */
  colors?: readonly [enough: string, short: string];
  /** Writes only how many it takes, not how many the player has. */
  needOnly?: boolean;
  has?: Count;
}

const COLORS = [ColorConst.UI_GREEN, ColorConst.UI_RED] as const;

/** Writes how many it takes, in a colour that says whether the player has them. */
export function showNeed(text: TextField, cost: Cost, look: CostLook = {}): void {
  const { colors: [enough, short] = COLORS, needOnly, has } = look;
  text.text = needOnly ? `${cost[1]}` : needText(cost, has);
  text.color = isEnough(cost, has) ? enough : short;
}

/** Shows a thing that something takes, and how many of it. */
export function showCost(cell: CostCell, cost: Cost, look?: CostLook): void {
  (cell.m_item as ItemGrid | ItemBigGrid).setData(itemOf(cost[0]));
  showNeed(cell.m_numTxt, cost, look);
}

/** Lists all that something takes; `refresh` of the list counts again. */
export function showCosts(list: List, costs: readonly Cost[] = [], look?: CostLook): void {
  list.itemRenderer = (i, cell) => showCost(cell as UiObject & CostCell, costs[i], look);
  list.numItems = costs.length;
}

const showWays = (itemId: number): void => TipManager.ins().showObtainAlert(itemId);

/** Says, too, what comes to nothing for want of it. */
export const tellAndShowWays =
  (text: string) =>
  (itemId: number): void => {
    notices.tip(text);
    showWays(itemId);
  };

const MONEY: Readonly<Record<number, string>> = {
  [ItemConst.JIN_BI]: '金币',
  [ItemConst.YUAN_BAO]: '元宝',
};

/** Asks for money in the usual words; `purpose` says what for. */
export const paymentQuestion = ([itemId, count]: Cost, purpose: string): string =>
  `是否确认消耗<font color = '#5cac54'>${count}</font>${MONEY[itemId] ?? itemOf(itemId).name}${purpose}？`;

/** Asks before money goes; whoever has too little hears how to get more instead. */
export function askToPay(
  owner: object,
  cost: Cost,
  question: string,
  pay: () => void,
  onShort = showWays,
): void {
  if (!canPay([cost], onShort)) return;
  // Meanwhile it may have gone for something else.
  notices.confirm(question, owner, () => {
    if (canPay([cost], onShort)) pay();
  });
}

/** Whether the player has all that it takes; else `onShort` hears of the first missing thing, and shows the ways to it. */
export function canPay(costs: readonly Cost[], onShort = showWays, has?: Count): boolean {
  const missing = firstMissing(costs, has);
  if (missing !== undefined) onShort(missing);
  return missing === undefined;
}
