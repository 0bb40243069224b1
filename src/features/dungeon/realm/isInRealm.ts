import { GConst } from '../../../core/GConst';
import { tower } from '../../../play/tower';

/** Whether the player is in the secret realm. The sky tower uses the same map, so the map's id isn't enough. */
export const isInRealm = (): boolean => GConst.curSceneId === GConst.HERO_COPY_BOSS && !tower.isClimbing;
