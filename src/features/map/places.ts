import { ICONS, iconUrl, MarkKind } from '../../play/minimap/marks';
import { ClientMovieManager } from '../../world/ClientMovieManager';
import { NodeData } from './TreeData';

/** The NPCs of the present map whose names are shown on maps. Null if the map has no NPCs at all. */
export function npcPlaces(): NodeData[] | null {
  const icon = iconUrl(ICONS[MarkKind.TYPE_NPC]);
  const npcs = ClientMovieManager.ins().getNpcsBySceneId();
  if (!npcs) return null;
  return npcs.filter(({ isShowNameInSM }) => isShowNameInSM).map((npc) => new NodeData(icon, npc.name, npc));
}

/** The portals of the present map. Null if it has none. */
export function portPlaces(): NodeData[] | null {
  const icon = iconUrl(ICONS[MarkKind.TYPE_PORT]);
  const ports = ClientMovieManager.ins().getPortsBySceneId();
  return ports?.map((port) => new NodeData(icon, port.name, port)) ?? null;
}
