import { eventName } from '../Observer';

/** Branded pieces are a kind of equipment with grades. */
export const YaoShuangSuitEvent = {
  /** The suit of branded pieces has a new level. */
  ACT_YAOSHUANG_SUIT: eventName<[value: number]>('act_yaoshuang_suit'),
  /** The player has made a branded piece, or a worn one has a new grade. */
  MADE: eventName<[itemId: number]>('yao_shuang_made'),
};
