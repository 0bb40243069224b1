import { ItemConst } from '../../core/constants/ItemConst';
import type { Cost } from '../item/cost';
import type { SItem } from '../item/SItem';
import { MergeModel } from './MergeModel';

/** What fusing into the slot of a piece, or splitting it, takes. */
export const fusingFee = ({ partIndex = 0 }: SItem): Cost => [
  ItemConst.JIN_BI,
  MergeModel.ins().getNeedGoldById(partIndex),
];
