import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { Lang } from '../../../core/texts/Lang';
import { goToMap } from '../../../world/travel';
import { TowerModel } from './TowerModel';

/** Travels to where teams gather for the tower, while the player may still climb it today. */
export function gatherForTower(): void {
  if (TowerModel.ins().teamVisits === 0) notices.tip(Lang.get('tower_entry_tips1'));
  else goToMap(GConst.SCENE_TEAM_TOWER_JIJIE);
}
