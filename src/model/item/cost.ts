import { ItemConst } from '../../core/constants/ItemConst';
import { RoleModel } from '../role/RoleModel';
import type { RoleVo } from '../role/RoleVo';
import { BagModel } from './BagModel';

/** A price: the item to pay with, and how many of it. Money has item ids, too. */
export type Cost = readonly [itemId: number, count: number, ...rest: unknown[]];

/** Returns how many of an item the player has. */
export type Count = (itemId: number) => number;

/** The field of the player's record that holds the money which an item id stands for. */
const MONEY: Readonly<Record<number, keyof Pick<RoleVo, 'gold' | 'ingot' | 'bind_ingot' | 'diamond'>>> = {
  [ItemConst.JIN_BI]: 'gold',
  [ItemConst.YUAN_BAO]: 'ingot',
  [ItemConst.BINDYUAN_BAO]: 'bind_ingot',
  [ItemConst.DIAMOND]: 'diamond',
};

/** How much the player has of some money, or how many of an item lie in his pack. */
export function owned(itemId: number): number {
  const money = MONEY[itemId];
  return money ? RoleModel.ins().info[money] : BagModel.ins().getItemCount(itemId);
}

/** Whether the player can pay a cost. A price that the table leaves out is free. */
export const isEnough = ([itemId, count]: Cost, has: Count = owned): boolean => has(itemId) >= (count || 0);

/** The id of the first item of which the player has too few; `undefined` if he can pay all costs. */
export const firstMissing = (costs: readonly Cost[], has?: Count): number | undefined =>
  costs.find((cost) => !isEnough(cost, has))?.[0];

/** How many the player has and how many he needs, for example "3/10". */
export const needText = ([itemId, count]: Cost, has: Count = owned): string => `${has(itemId)}/${count || 0}`;
