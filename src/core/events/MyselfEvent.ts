import { eventName } from '../Observer';
import { UNIQUEID } from '../UNIQUEID';

const next = () => UNIQUEID.EventMyself;

/** The own player. Most names are made up at start: only that they differ matters. */
export const MyselfEvent = {
  MYPRO_UPDATE: eventName(next()),
  MY_INFO_BACK: eventName(next()),
  MY_ATTACK: eventName('my_attack'),
  MYPRO_UPDATE_ONE_LEVEL: eventName(`${next()}level`),
  MYPRO_UPDATE_ONE_JOBSSEC: eventName(`${next()}jobssec`),
  MYPRO_UPDATE_ONE_HORSEID: eventName(`${next()}horseid`),
  MYPRO_UPDATE_ONE_GUILDID: eventName(`${next()}guildid`),
  MONEY_CHANGE: eventName(next()),
  ONHOOK_CHANGE: eventName(next()),
  DOUBLE_CLICK: eventName<[now?: boolean]>(next()),
  TASK_AUTO_DO: eventName(next()),
  TASK_STOP_AUTO_KILL_MONSTER: eventName(next()),
  ITEM_NO_PICK: eventName(next()),
  SKILL_RELEASE_SKILL: eventName<[skillId?: number]>(next()),
  BUFF_CHANGE: eventName(next()),
  SETTING_PICK_CHANGE_TYPE: eventName(next()),
  SETTING_PICK_CHANGE_ITEM: eventName<[value: number]>(next()),
  CLEARE_MOVE: eventName(next()),
  MY_BUFF_REMOVE: eventName<[value: number]>(next()),
  MY_SCENE_INFO_AND_CFG_OVER: eventName(next()),
  MOVE_UNLOCK: eventName(next()),
  RANK_UPGRADE: eventName(next()),
  RANK_LEVEL: eventName<[value: number]>(next()),
  BINGJIA_FUSE_SUCC: eventName(next()),
  SKILL_MYHERO_REC: eventName<[value: number]>(next()),
  MORPHOLOGYCHANGE: eventName<[on: boolean]>(next()),
};
