import { ICONS, iconUrl, MarkKind } from '../../play/minimap/marks';
import { ClientMovieManager } from '../../world/ClientMovieManager';
import { NodeData } from './TreeData';

/** The townspeople of the current scene that have a name; nothing when the scene has none at all. */
export function npcPlaces(): NodeData[] | null {
  const icon = iconUrl(ICONS[MarkKind.TYPE_NPC]);
  const npcs = ClientMovieManager.ins().getNpcsBySceneId();
  return (
    npcs?.filter(({ isShowNameInSM }) => isShowNameInSM).map((npc) => new NodeData(icon, npc.name, npc)) ??
    null
  );
}

export function portPlaces(): NodeData[] | null {
  const icon = iconUrl(ICONS[MarkKind.TYPE_PORT]);
  const ports = ClientMovieManager.ins().getPortsBySceneId();
  return ports?.map((port) => new NodeData(icon, port.name, port)) ?? null;
}
