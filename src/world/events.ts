import type { AnimaType } from '../core/kinds';
import { eventName } from '../core/Observer';
import { UNIQUEID } from '../core/UNIQUEID';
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

const next = () => UNIQUEID.SCENE_NOTIFY_NEXT;

/** What happens to those on the map. The names are made up at start: only that they differ matters. */
export const SceneObjEvent = {
  VISIBILITYCHANGE: eventName<[isBack: boolean]>(next()),
  /** A beast that the own player has called is there; gone with entry 0. */
  OWN_BEAST: eventName<[id: number, entry: number]>(next()),
  REMOVE_OBJ_SERVER: eventName<[id: number]>(next()),
  REMOVE_OBJ: eventName<[id: number, kind: AnimaType]>(next()),
  ADD_ITEM: eventName<[drop: SceneDropItem]>(next()),
  REMOVE_ITEM: eventName<[id: number]>(next()),
  SECENE_OBJECT_MOVE: eventName<Move>(next()),
  SECENE_MOVE_ME: eventName<Move>(next()),
  SECENE_MOVE_OTHER: eventName<Move>(next()),
  ME_FORCE_MOVE: eventName(next()),
  MAINPLAYER_UPDATE_POS: eventName(next()),
  DEAD_PLAYER: eventName<[id: number]>(next()),
  DEAD_MONSTER: eventName<[id: number]>(next()),
};
