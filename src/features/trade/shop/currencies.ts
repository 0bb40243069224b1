import { ItemConst } from '../../../core/constants/ItemConst';
import type { RoleVo } from '../../../model/role/RoleVo';

/** The fields with the player's money. */
type Money = Pick<RoleVo, 'gold' | 'ingot' | 'bind_ingot'>;

interface Currency {
  /** Id of the item that stands for the currency. Its pop-up shows where to get more. */
  itemId: number;
  name: string;
  /** How much the player has. */
  balance: (money: Money) => number;
}

const allIngots = ({ ingot, bind_ingot }: Money): number => ingot + bind_ingot;

/** The currencies of the shop, by `costType` of an offer. Bound and other ingots can be used for the same offers. */
export const currencies: Record<number, Currency> = {
  1: { itemId: ItemConst.JIN_BI, name: '金币', balance: ({ gold }) => gold },
  2: { itemId: ItemConst.YUAN_BAO, name: '元宝', balance: allIngots },
  3: { itemId: ItemConst.BINDYUAN_BAO, name: '绑定元宝', balance: allIngots },
};
