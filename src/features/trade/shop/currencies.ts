import { ItemConst } from '../../../core/constants/ItemConst';
import type { RoleVo } from '../../../model/role/RoleVo';

type Purse = Pick<RoleVo, 'gold' | 'ingot' | 'bind_ingot'>;

interface Currency {
  /** Tells where it can be had. */
  itemId: number;
  name: string;
  balance: (purse: Purse) => number;
}

const allIngots = ({ ingot, bind_ingot }: Purse): number => ingot + bind_ingot;

/** What is paid with, by the kind of cost. */
export const currencies: Record<number, Currency> = {
  1: { itemId: ItemConst.JIN_BI, name: '金币', balance: ({ gold }) => gold },
  2: { itemId: ItemConst.YUAN_BAO, name: '元宝', balance: allIngots },
  3: { itemId: ItemConst.BINDYUAN_BAO, name: '绑定元宝', balance: allIngots },
};
