import { BossRewardEvent } from '../../core/events/BossRewardEvent';
import { ExpCopyEvent } from '../../core/events/ExpCopyEvent';
import { GameEvent } from '../../core/events/GameEvent';
import { HeroCopyEvent } from '../../core/events/HeroCopyEvent';
import { MyselfEvent } from '../../core/events/MyselfEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { StrengthEvent } from '../../core/events/StrengthEvent';
import { YaoShuangSuitEvent } from '../../core/events/YaoShuangSuitEvent';
import { ZhanHunEvent } from '../../core/events/ZhanHunEvent';

/** After any of these events, the player may have made progress in a reincarnation task. */
export const TURN_EVENTS = [
  MyselfEvent.RANK_LEVEL,
  MyselfEvent.MY_ATTACK,
  HeroCopyEvent.UPDATE_FACE_INFO,
  StrengthEvent.STRENGTH_INFO_BACK,
  StrengthEvent.STRENGTH_UP_LEVEL_BACK,
  operationEvents.PLAYER_LEVEL_UP,
  YaoShuangSuitEvent.ACT_YAOSHUANG_SUIT,
  ZhanHunEvent.DATA_REFRESH,
  BossRewardEvent.UPDATE_BOSS_REWARD,
  ExpCopyEvent.GET_LIVELY_DATA,
  GameEvent.UP_ZHUAN_TASK_KILL_NUM,
] as string[];
