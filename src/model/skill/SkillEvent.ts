import { eventName } from '../../core/Observer';

/** Events about the player's skills, buffs and quick keys. */
export const SkillEvent = {
  /** The cooldown of a skill has started. */
  UPDATE_CD_SKILL: eventName<[skill: number]>('skill_update_cd_skill'),
  /** The list of learned skills has arrived. */
  SKILL_DATA_SERVER: eventName('skill_skill_data_server'),
  /** The player has learned a skill or has raised its level. */
  SKILLITEM_DATACHANGE: eventName<[skill: number]>('skill_skillitem_datachange'),
  /** The pause after a cast is over: other skills can be cast. */
  PUBLIC_CD_OVER: eventName('skill_public_cd_over'),
  USE_ITEM: eventName('USE_ITEM'),
  /** The player's own buffs have changed. */
  BUFF_UPDATE: eventName('buff_update'),
  /** The buffs of any player or monster have changed. */
  BUFF_ALL_UPDATE: eventName('BUFF_ALL_UPDATE'),
  /** The cooldowns on the skill bar have changed. Comes every few milliseconds while any is running. */
  UPDATE_SHOW_SKILL_CD: eventName('update_show_skill_cd'),
  SKILL_CD_OVER: eventName<[skill: number]>('skill_cd_over'),
  /** The player uses another skill plan now. */
  PLAN_CHOSEN: eventName('skill_plan_chosen'),
  SKILL_PLAN_CHANGE: eventName('skill_plan_change'),
  SKILL_PLAN_INIT: eventName<[refreshesLocks?: boolean]>('skill_plan_init'),
  /** The player has chosen a skill for which he must click a place on the map, or has cancelled it. */
  ACT_SKILL_CHANGE: eventName('act_skill_change'),
  CLICK_SKILL: eventName('click_skill_event'),
  UP_HERO_SKILL_UNPARALLELED: eventName('up_hero_skill_unparalleled'),
  ADD_MOSHEN_UPDATE: eventName<[on: boolean]>('add_moshen_update'),
  UP_SKILL_SET_PANEL_HERO_SKILL: eventName('up_skill_set_panel_hero_skill'),
  UP_SKILL_SET_PANEL_SKILL: eventName('up_skill_set_panel_skill'),
  /** The skills of the present plan have changed, or another plan is used. */
  UP_QUICK_SKILL_PANEL: eventName('up_quick_skill_panel'),
  UP_SKILL_SCENE_PLAN: eventName('up_skill_scene_plan'),
};
