import { ConfigData } from '../../../core/ConfigData';
import { EnumPlayerAction } from '../../../core/enums';
import { GConst } from '../../../core/GConst';
import type { BossRow } from '../../../model/boss/records';
import { journey } from '../../../model/map/journey';
import { ActMyseflManager } from '../../../play/actions/ActMyseflManager';
import { OnHookManager } from '../../../play/auto/OnHookManager';
import { flyHome } from '../../../world/travel';
import { BattleBossModel, BossTab } from './BattleBossModel';

const { KILL_MONSTER_ENTRYID, TEXTLINK_TRACE_NPC, EXECUTE_ACTION_TRANSIT } = EnumPlayerAction;
const act = (...action: Parameters<ActMyseflManager['executeAction']>) =>
  ActMyseflManager.ins().executeAction(...action);

/**
 * Sets off to a boss on one of its maps: by `travel`, or else over the main city and through whoever leads there.
 */
export function huntBoss(boss: BossRow, map: number, travel?: () => void): void {
  const { SCENE_MAIN_CITY: city, curSceneId: here } = GConst;
  const strike = () => strikeBoss(boss, map);
  // The window that the boss was chosen in forgets it as it closes.
  const chosen = BattleBossModel.ins().isGotoBoss(map);
  const leaveCity = () =>
    journey.doOnMap({ map, travel: travel ?? (() => walkFromCity(map, chosen)), onArrival: strike });
  if (travel || here === city || here === map) leaveCity();
  else journey.travelTo({ map: city, travel: flyHome, onArrival: leaveCity });
}

/** The townsperson who leads to a map has the number of the first map of its group; others have a portal. */
function walkFromCity(map: number, boss: number): void {
  const { SCENE_MAIN_CITY: city } = GConst;
  const first = BattleBossModel.ins().getMapList(map)[0]?.mapId ?? map;
  const npc = ConfigData.ins().CreatureNpc[first];
  if (npc) {
    act(TEXTLINK_TRACE_NPC, city, npc.x, npc.y, npc.id, 0, null, { boss });
    return;
  }
  const ports = Object.values(ConfigData.ins().WorldMapJump);
  const port = ports.findLast(({ screenId, jScreenId }) => screenId === city && jScreenId === first);
  if (port) act(EXECUTE_ACTION_TRANSIT, city, port.repopX, port.repopY, port.entry, 0, null, { boss });
}

/** False where it doesn't live: the player came for nothing in particular. */
function strikeBoss({ tab, creatureId }: BossRow, map: number): boolean {
  const model = BattleBossModel.ins();
  const isBranded = tab - 1 === BossTab.branded;
  const cell = isBranded
    ? model.getYaoShuangPosById(map, creatureId)
    : model.getMonsterPosById(map, creatureId);
  if (!cell) return false;
  OnHookManager.ins().stop();
  act(KILL_MONSTER_ENTRYID, map, cell.x, cell.y, creatureId);
  return true;
}
