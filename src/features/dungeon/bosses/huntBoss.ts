import { ConfigData } from '../../../core/ConfigData';
import { EnumPlayerAction } from '../../../core/enums';
import { GConst } from '../../../core/GConst';
import type { BossRow } from '../../../model/boss/records';
import { journey } from '../../../model/map/journey';
import { ActMyseflManager } from '../../../play/actions/ActMyseflManager';
import { flyHome } from '../../../world/travel';
import { BattleBossModel, BossTab } from './BattleBossModel';

const { KILL_MONSTER_ENTRYID, TEXTLINK_TRACE_NPC, EXECUTE_ACTION_TRANSIT } = EnumPlayerAction;
const act = (...action: Parameters<ActMyseflManager['executeAction']>) =>
  ActMyseflManager.ins().executeAction(...action);

/**
 * Sends the player to a boss on one of its maps, and lets him attack it there. He travels by `travel`. Without it, he
 * goes to the main city, and from there through a portal or with the help of an NPC.
 */
export function huntBoss(boss: BossRow, map: number, travel?: () => void): void {
  const { SCENE_MAIN_CITY: city, curSceneId } = GConst;
  // The window in which the player has selected the boss closes during the journey, and forgets the boss.
  const wantedBoss = BattleBossModel.ins().isGotoBoss(map);
  const travelFromCity = travel ?? (() => walkFromCity(map, wantedBoss));
  const onArrival = () => attackBoss(boss, map);
  const goToMap = () => journey.doOnMap({ map, travel: travelFromCity, onArrival });
  if (travel || curSceneId === city || curSceneId === map) goToMap();
  else journey.travelTo({ map: city, travel: flyHome, onArrival: goToMap });
}

/**
 * Walks to the NPC or portal in the main city that leads to a map. The NPC's id is that of the first map to which he
 * leads.
 */
function walkFromCity(map: number, boss: number): void {
  const city = GConst.SCENE_MAIN_CITY;
  const firstMap = BattleBossModel.ins().getMapList(map)[0]?.mapId ?? map;
  const npc = ConfigData.ins().CreatureNpc[firstMap];
  if (npc) {
    act(TEXTLINK_TRACE_NPC, city, npc.x, npc.y, npc.id, 0, null, { boss });
    return;
  }
  const portals = Object.values(ConfigData.ins().WorldMapJump);
  const portal = portals.findLast(({ screenId, jScreenId }) => screenId === city && jScreenId === firstMap);
  if (portal)
    act(EXECUTE_ACTION_TRANSIT, city, portal.repopX, portal.repopY, portal.entry, 0, null, { boss });
}

/** Lets the player attack a boss on the present map. Returns false if the boss doesn't appear there. */
function attackBoss({ tab, creatureId }: BossRow, map: number): boolean {
  const model = BattleBossModel.ins();
  const isBranded = tab - 1 === BossTab.branded;
  const cell = isBranded
    ? model.getYaoShuangPosById(map, creatureId)
    : model.getMonsterPosById(map, creatureId);
  if (!cell) return false;
  act(KILL_MONSTER_ENTRYID, map, cell.x, cell.y, creatureId);
  return true;
}
