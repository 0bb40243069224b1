import { GConst } from '../../core/GConst';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import { WindowManager } from '../../core/windows/WindowManager';

/** The bag's page with the storage. */
const STORAGE_PAGE = 2;

function openIfClosed(window: number, data: unknown = null): void {
  if (!WindowManager.ins().isShow(window)) ViewOpenManager.ins().openWindow(window, data);
}

const openDemonGuard = () => openIfClosed(GConst.WINDOW_MODULE_DEMONGUARD);

/** Opens the tower's window, or tells the player why it isn't open for him yet. */
function openTower(): void {
  if (ViewOpenManager.ins().isOpenByWinId(GConst.WINDOW_MODULE_TOWER, 0, 0, true))
    openIfClosed(GConst.WINDOW_MODULE_TOWER);
}

/** The windows that NPCs open, by the id of the NPC. */
const WINDOWS: Record<number, () => void> = {
  1351: () => openIfClosed(GConst.WINDOW_MODULE_SINGLEFUBENVIEW),
  12075: () => openIfClosed(GConst.WINDOW_MODULE_AMBASSADOR),
  [GConst.huiShouNpc]: () => openIfClosed(GConst.WINDOW_MODULE_EQUIP_RECYCLE),
  // If the bag is open already, this call turns it to the storage.
  [GConst.canKuNpc]: () => ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_BAG, [STORAGE_PAGE]),
  [GConst.YaBiaoTaskNPC]: () => openIfClosed(GConst.WINDOW_MODULE_BIAOCHE, [GConst.YaBiaoTaskNPC]),
  87101: openDemonGuard,
  87102: openDemonGuard,
  1331: openTower,
  2002: () => openIfClosed(GConst.WINDOW_MODULE_SHENLU),
};

/** Opens the window that belongs to an NPC. Does nothing for an NPC without a window. */
export function openNpcWindow(npc: number): void {
  WINDOWS[npc]?.();
}
