import { eventName } from '../Observer';

/** The branded set. */
export const YaoShuangSuitEvent = {
  ACT_YAOSHUANG_SUIT: eventName<[value: number]>('act_yaoshuang_suit'),
  YAO_SHUANG_INIT: eventName('yao_shuang_init'),
};
