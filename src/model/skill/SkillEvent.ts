import { eventName } from '../../core/Observer';

/** Skills, buffs and quick keys of the own player. */
export const SkillEvent = {
  /** A skill cools down. */
  UPDATE_CD_SKILL: eventName<[skill: number]>('skill_update_cd_skill'),
  /** The list of learned skills has come. */
  SKILL_DATA_SERVER: eventName('skill_skill_data_server'),
  /** A skill was learned or upgraded. */
  SKILLITEM_DATACHANGE: eventName<[skill: number]>('skill_skillitem_datachange'),
  PUBLIC_CD_OVER: eventName('skill_public_cd_over'),
  USE_ITEM: eventName('USE_ITEM'),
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
