import type { AnimaType } from '../core/kinds';
import { eventName } from '../core/Observer';
import type { SceneBasePro, SceneDropItem, ScenePlayerPro } from '../figures/records';

/** What happens to the scene as a whole. */
export const SceneEvent = {
  /** The own player's record has come. */
  SCENE_OBJECT_LOAD: eventName<[record: ScenePlayerPro]>('secene_Object_load'),
  UPDAT_MONSTER: eventName<[map: number]>('update_monster'),
  GET_OBJ_APPEAR: eventName<[record: SceneBasePro]>('get_obj_appear'),
  GET_OBJ_DEADED:
    eventName<[id: number, x: number, y: number, killer: number, extra: number]>('get_Obj_deaded'),
  GET_FORCE_POS: eventName<[x: number, y: number]>('get_force_pos'),
  GET_FLY_RESULT: eventName<[scene: number, x: number, y: number]>('get_fly_result'),
  DO_DASH: eventName<[caster: number, dir: number, x: number, y: number]>('doDash'),
  SPECIAL_FLY:
    eventName<[caster: number, skill: number, a: number, b: number, x: number, y: number, target: number]>(
      'specialFly',
    ),
  LOADING: eventName<[map: number]>('loading'),
  CROSS_GUAJI_DATA: eventName<[text: string]>('cross_guaji_data'),
  PLAY_SHOCK_SCENE: eventName('play_shock_scene'),
  OTHER_PLAYER_UPDATE: eventName('other_player_update'),
  /** Id of the target that is attacked now; 0 for none. */
  UPDATE_ATTACK: eventName<[target: number]>('update_attack'),
  ADD_COLLECTION_APPEAR: eventName('add_Collection_appear'),
};

type Move = [id: number, x: number, y: number, type: number];

/** What happens to those on the map. */
export const SceneObjEvent = {
  VISIBILITYCHANGE: eventName<[isBack: boolean]>('scene_visibilitychange'),
  /** A beast that the own player has called is there; gone with entry 0. */
  OWN_BEAST: eventName<[id: number, entry: number]>('scene_own_beast'),
  REMOVE_OBJ_SERVER: eventName<[id: number]>('scene_remove_obj_server'),
  REMOVE_OBJ: eventName<[id: number, kind: AnimaType]>('scene_remove_obj'),
  ADD_ITEM: eventName<[drop: SceneDropItem]>('scene_add_item'),
  REMOVE_ITEM: eventName<[id: number]>('scene_remove_item'),
  SECENE_OBJECT_MOVE: eventName<Move>('scene_secene_object_move'),
  SECENE_MOVE_ME: eventName<Move>('scene_secene_move_me'),
  SECENE_MOVE_OTHER: eventName<Move>('scene_secene_move_other'),
  ME_FORCE_MOVE: eventName('scene_me_force_move'),
  MAINPLAYER_UPDATE_POS: eventName('scene_mainplayer_update_pos'),
  DEAD_PLAYER: eventName<[id: number]>('scene_dead_player'),
  DEAD_MONSTER: eventName<[id: number]>('scene_dead_monster'),
};
