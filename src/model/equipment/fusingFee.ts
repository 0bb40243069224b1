import { ItemConst } from '../../core/constants/ItemConst';
import type { Cost } from '../item/cost';
import type { SItem } from '../item/SItem';
import { MergeModel } from './MergeModel';

/** The price of fusing an item into a piece, or of splitting its fusion. */
export const fusingFee = ({ partIndex = 0 }: SItem): Cost => [
  ItemConst.JIN_BI,
  MergeModel.ins().getNeedGoldById(partIndex),
];
