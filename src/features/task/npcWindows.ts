import { GConst } from '../../core/GConst';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import { WindowManager } from '../../core/windows/WindowManager';

const [SMITH, STOREKEEPER] = [GConst.huiShouNpc, GConst.canKuNpc];
const STORE_PAGE = 2;

function openOnce(window: number, data: unknown = null): void {
  if (!WindowManager.ins().isShow(window)) ViewOpenManager.ins().openWindow(window, data);
}

const openDemonGuard = () => openOnce(GConst.WINDOW_MODULE_DEMONGUARD);

/** Townspeople who stand for a window. */
const WINDOWS: Record<number, () => void> = {
  1351: () => openOnce(GConst.WINDOW_MODULE_SINGLEFUBENVIEW),
  12075: () => openOnce(GConst.WINDOW_MODULE_AMBASSADOR),
  [SMITH]: () => openOnce(GConst.WINDOW_MODULE_EQUIP_RECYCLE),
  // A bag that is open already turns to the storage.
  [STOREKEEPER]: () => ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_BAG, [STORE_PAGE]),
  [GConst.YaBiaoTaskNPC]: () => openOnce(GConst.WINDOW_MODULE_BIAOCHE, [GConst.YaBiaoTaskNPC]),
  87101: openDemonGuard,
  87102: openDemonGuard,
  1331: () => {
    if (ViewOpenManager.ins().isOpenByWinId(GConst.WINDOW_MODULE_TOWER, 0, 0, true))
      openOnce(GConst.WINDOW_MODULE_TOWER);
  },
  2002: () => openOnce(GConst.WINDOW_MODULE_SHENLU),
};

export function openNpcWindow(npc: number): void {
  WINDOWS[npc]?.();
}
