import { eventName } from '../../core/Observer';
import { UNIQUEID } from '../../core/UNIQUEID';

/** Skills, buffs and quick keys of the own player. */
export const SkillEvent = {
  USE_SKILL: eventName(UNIQUEID.SKILL_NOTIFY_NEXT),
  /** A skill cools down. */
  UPDATE_CD_SKILL: eventName<[skill: number]>(UNIQUEID.SKILL_NOTIFY_NEXT),
  /** The list of learned skills has come. */
  SKILL_DATA_SERVER: eventName(UNIQUEID.SKILL_NOTIFY_NEXT),
  /** A skill was learned or upgraded. */
  SKILLITEM_DATACHANGE: eventName<[skill: number]>(UNIQUEID.SKILL_NOTIFY_NEXT),
  SKILL_CHANGE_SPECIELSKILL: eventName(UNIQUEID.SKILL_NOTIFY_NEXT),
  SKILL_POINTS_CHANGE: eventName(UNIQUEID.SKILL_NOTIFY_NEXT),
  PUBLIC_CD_OVER: eventName(UNIQUEID.SKILL_NOTIFY_NEXT),
  USE_ITEM: eventName('USE_ITEM'),
  USE_QUICK_KEY: eventName('use_quick_key'),
  /** The own player's buffs. */
  BUFF_UPDATE: eventName('buff_update'),
  /** Anybody's. */
  BUFF_ALL_UPDATE: eventName('BUFF_ALL_UPDATE'),
  /** All cooldowns have gone on a little. */
  UPDATE_SHOW_SKILL_CD: eventName('update_show_skill_cd'),
  SKILL_CD_OVER: eventName<[skill: number]>('skill_cd_over'),
  /** Another plan has come into use. */
  PLAN_CHOSEN: eventName('skill_plan_chosen'),
  SKILL_PLAN_CHANGE: eventName('skill_plan_change'),
  SKILL_PLAN_INIT: eventName<[refreshesLocks?: boolean]>('skill_plan_init'),
  /** Another skill waits for a place on the ground, or none. */
  ACT_SKILL_CHANGE: eventName('act_skill_change'),
  CLICK_SKILL: eventName('click_skill_event'),
  UP_HERO_SKILL_UNPARALLELED: eventName('up_hero_skill_unparalleled'),
  ADD_MOSHEN_UPDATE: eventName<[on: boolean]>('add_moshen_update'),
  UP_SKILL_SET_PANEL_HERO_SKILL: eventName('up_skill_set_panel_hero_skill'),
  UP_SKILL_SET_PANEL_SKILL: eventName('up_skill_set_panel_skill'),
  /** The skills of the plan in use, or that plan, have changed. */
  UP_QUICK_SKILL_PANEL: eventName('up_quick_skill_panel'),
  UP_SKILL_SCENE_PLAN: eventName('up_skill_scene_plan'),
};
