import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { Lang } from '../../../core/texts/Lang';
import { goToMap } from '../../../world/travel';
import { TowerModel } from './TowerModel';

/** Takes the player to the map where teams meet for the tower, if he can still enter today. */
export function gatherForTower(): void {
  if (TowerModel.ins().teamEntriesLeft === 0) notices.tip(Lang.get('tower_entry_tips1'));
  else goToMap(GConst.SCENE_TEAM_TOWER_JIJIE);
}
