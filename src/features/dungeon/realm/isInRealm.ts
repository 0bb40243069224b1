import { GConst } from '../../../core/GConst';
import { tower } from '../../../play/tower';

/** Whether the player is in the secret realm, and not in the sky tower, which has the same scene. */
export const isInRealm = (): boolean => GConst.curSceneId === GConst.HERO_COPY_BOSS && !tower.isClimbing;
