import { eventName } from '../../core/Observer';

/** Events about the health of all fighters, the own player included, and about the owners of bosses. */
export const BossBloodEvent = {
  /** The health of a monster or player has changed. */
  UPDATE_MONSTER_HP:
    eventName<[id: number, hp: number, maxhp: number, maxmp: number, mp: number]>('update_monster_hp'),
  UPDATE_BOSS_OWNER: eventName<[boss: number, owner: string]>('update_boss_owmer'),
  UPDATE_BOSS_OWNER_YAOSHENG: eventName<[id: number, name: string]>('update_boss_owmer_yaosheng'),
  /** A target was killed by a death blow. */
  UPDATE_BOSS_ZHANSHA: eventName<[target: number]>('update_boss_zhansha'),
  UPDATE_ICON_STATE: eventName<[shown: boolean]>('update_icon_state'),
  UPDATE_GUIDE_BOSS_OWNER: eventName('update_guide_boss_owmer'),
};
