import type { AnimaType } from '../core/kinds';
import { eventName } from '../core/Observer';
import type { SceneBasePro, SceneDropItem, ScenePlayerPro } from '../figures/records';

/** Events about the map as a whole, and about fights on it. */
export const SceneEvent = {
  /** The own player's data for this map has arrived. */
  SCENE_OBJECT_LOAD: eventName<[record: ScenePlayerPro]>('secene_Object_load'),
  /** The server has sent the monsters for the small map. */
  UPDAT_MONSTER: eventName<[map: number]>('update_monster'),
  /** An object has appeared on the map. */
  GET_OBJ_APPEAR: eventName<[record: SceneBasePro]>('get_obj_appear'),
  /** A player or monster has died. */
  GET_OBJ_DEADED:
    eventName<[id: number, x: number, y: number, killer: number, extra: number]>('get_Obj_deaded'),
  /** The server has put the own player on another cell. */
  GET_FORCE_POS: eventName<[x: number, y: number]>('get_force_pos'),
  /** The server has moved the own player to another map. */
  GET_FLY_RESULT: eventName<[scene: number, x: number, y: number]>('get_fly_result'),
  /** A fighter dashes to a cell. */
  DO_DASH: eventName<[caster: number, dir: number, x: number, y: number]>('doDash'),
  /** A skill moves its target to a cell. */
  SPECIAL_FLY:
    eventName<[caster: number, skill: number, a: number, b: number, x: number, y: number, target: number]>(
      'specialFly',
    ),
  /** A map starts to load. */
  LOADING: eventName<[map: number]>('loading'),
  /** The state of the maps where players of several servers fight automatically, as JSON. */
  CROSS_GUAJI_DATA: eventName<[text: string]>('cross_guaji_data'),
  /** Shakes the ground. */
  PLAY_SHOCK_SCENE: eventName('play_shock_scene'),
  OTHER_PLAYER_UPDATE: eventName('other_player_update'),
  /** Id of the target that is attacked now; 0 for none. */
  UPDATE_ATTACK: eventName<[target: number]>('update_attack'),
  /** Something to dig or gather has appeared on the map. */
  ADD_COLLECTION_APPEAR: eventName('add_Collection_appear'),
};

type Move = [id: number, x: number, y: number, type: number];

/** Events about single objects on the map. */
export const SceneObjEvent = {
  /** The browser shows or hides the page. */
  VISIBILITYCHANGE: eventName<[isBack: boolean]>('scene_visibilitychange'),
  /** The own player has summoned a beast. With `entry` 0 the beast has gone. */
  OWN_BEAST: eventName<[id: number, entry: number]>('scene_own_beast'),
  /** A player or monster was removed from the map. */
  REMOVE_OBJ_SERVER: eventName<[id: number]>('scene_remove_obj_server'),
  /** Any object was removed from the map. */
  REMOVE_OBJ: eventName<[id: number, kind: AnimaType]>('scene_remove_obj'),
  /** A drop lies on the ground and can be picked up. */
  ADD_ITEM: eventName<[drop: SceneDropItem]>('scene_add_item'),
  /** A drop has left the ground. */
  REMOVE_ITEM: eventName<[id: number]>('scene_remove_item'),
  /** Any figure has moved, the own player included. */
  SECENE_OBJECT_MOVE: eventName<Move>('scene_secene_object_move'),
  SECENE_MOVE_ME: eventName<Move>('scene_secene_move_me'),
  SECENE_MOVE_OTHER: eventName<Move>('scene_secene_move_other'),
  /** The own player was put on another cell, and his actions have ended. */
  ME_FORCE_MOVE: eventName('scene_me_force_move'),
  /** The own player has taken a step. */
  MAINPLAYER_UPDATE_POS: eventName('scene_mainplayer_update_pos'),
  DEAD_PLAYER: eventName<[id: number]>('scene_dead_player'),
  DEAD_MONSTER: eventName<[id: number]>('scene_dead_monster'),
};
