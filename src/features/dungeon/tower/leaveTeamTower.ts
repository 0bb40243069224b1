import { GConst } from '../../../core/GConst';
import { MapManager } from '../../../play/MapManager';
import { tower } from '../../../play/tower';
import { TowerResult, TowerService } from './TowerService';

/** Takes the player out of the team tower, and shows him the result. */
export function leaveTeamTower(): void {
  tower.isClose = true;
  TowerService.ins().leave();
  MapManager.ins().checkMapIden(TowerResult.left, GConst.curSceneId);
}
