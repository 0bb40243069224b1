import { GConst } from '../../core/GConst';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import { WindowManager } from '../../core/windows/WindowManager';

/** Number of the bag's page that shows the storage, where the player keeps more items. */
const STORAGE_PAGE = 2;

function openIfClosed(window: number, data: unknown = null): void {
  if (!WindowManager.ins().isShow(window)) ViewOpenManager.ins().openWindow(window, data);
}

const openDemonGuard = () => openIfClosed(GConst.WINDOW_MODULE_DEMONGUARD);

/** Opens the tower's window. If the tower isn't open for the player yet, shows a notice with the reason. */
function openTower(): void {
  if (ViewOpenManager.ins().isOpenByWinId(GConst.WINDOW_MODULE_TOWER, 0, 0, true))
    openIfClosed(GConst.WINDOW_MODULE_TOWER);
}

/** Functions that open the window of an NPC, by the NPC's id. */
const WINDOWS: Record<number, () => void> = {
  1351: () => openIfClosed(GConst.WINDOW_MODULE_SINGLEFUBENVIEW),
  12075: () => openIfClosed(GConst.WINDOW_MODULE_AMBASSADOR),
  [GConst.huiShouNpc]: () => openIfClosed(GConst.WINDOW_MODULE_EQUIP_RECYCLE),
  // `openWindow` also works if the bag is already open: it then shows the page with the storage.
  [GConst.canKuNpc]: () => ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_BAG, [STORAGE_PAGE]),
  [GConst.YaBiaoTaskNPC]: () => openIfClosed(GConst.WINDOW_MODULE_BIAOCHE, [GConst.YaBiaoTaskNPC]),
  87101: openDemonGuard,
  87102: openDemonGuard,
  1331: openTower,
  2002: () => openIfClosed(GConst.WINDOW_MODULE_SHENLU),
};

/** Opens the window of an NPC. Some NPCs have none. */
export function openNpcWindow(npc: number): void {
  WINDOWS[npc]?.();
}
