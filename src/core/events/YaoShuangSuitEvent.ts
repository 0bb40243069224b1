import { eventName } from '../Observer';

/** The branded set. */
export const YaoShuangSuitEvent = {
  ACT_YAOSHUANG_SUIT: eventName<[value: number]>('act_yaoshuang_suit'),
  /** A piece was made, or has grown where it is worn. */
  MADE: eventName<[itemId: number]>('yao_shuang_made'),
};
