import { ItemConst } from '../../core/constants/ItemConst';
import { RoleModel } from '../role/RoleModel';
import type { RoleVo } from '../role/RoleVo';
import { BagModel } from './BagModel';

/** What something takes: things, or money by the item that stands for it. */
export type Cost = readonly [itemId: number, count: number, ...rest: unknown[]];

/** Counts what the player has of a thing. */
export type Count = (itemId: number) => number;

const PURSE: Readonly<Record<number, keyof Pick<RoleVo, 'gold' | 'ingot' | 'bind_ingot' | 'diamond'>>> = {
  [ItemConst.JIN_BI]: 'gold',
  [ItemConst.YUAN_BAO]: 'ingot',
  [ItemConst.BINDYUAN_BAO]: 'bind_ingot',
  [ItemConst.DIAMOND]: 'diamond',
};

/** What the player has of a kind of money, or in the pack of a thing. */
export function owned(itemId: number): number {
  const money = PURSE[itemId];
  return money ? RoleModel.ins().info[money] : BagModel.ins().getItemCount(itemId);
}

export const isEnough = ([itemId, count]: Cost, has: Count = owned): boolean => has(itemId) >= count;

/** The first thing of which the player has too little. */
export const firstMissing = (costs: readonly Cost[], has?: Count): number | undefined =>
  costs.find((cost) => !isEnough(cost, has))?.[0];

/** What the player has of what it takes: "3/10". */
export const needText = ([itemId, count]: Cost, has: Count = owned): string => `${has(itemId)}/${count}`;
