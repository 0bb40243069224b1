import { GConst } from '../../../core/GConst';
import { MapManager } from '../../../play/MapManager';
import { tower } from '../../../play/tower';
import { TowerService } from './TowerService';

const LEFT = 4;

/** Leads out of the tower of teams. */
export function leaveTeamTower(): void {
  tower.isClose = true;
  TowerService.ins().leave();
  MapManager.ins().checkMapIden(LEFT, GConst.curSceneId);
}
