/*
 * Puts boss fights and dungeons into the shared registries, and fills in the health window when a
 * boss is selected. `contribute` first registers the windows, the event handler and the service
 * used here, then runs the `contribute` of each entry in `parts`, in their order. After that,
 * control comes back through `SHOW_BOSS_PANEL`: `showBoss` builds a record from the monster and
 * hands it to the health window.
 */
import { operationEvents } from '../../core/events/operationEvents';
import { GConst } from '../../core/GConst';
import { Observer } from '../../core/Observer';
import { registries } from '../../core/registries';
import { WindowManager } from '../../core/windows/WindowManager';
import type { Monster } from '../../figures/avatar/Monster';
import { SceneMonsterPro } from '../../figures/records';
import { MiniMap2 } from '../../play/minimap/MiniMap2';
import { npcVisits } from '../task/npcVisits';
import { BossMarks } from './BossMarks';
import { BossBloodView } from './bossBlood/BossBloodView';
import { BattleBossService } from './bosses/BattleBossService';
import { BossShieldTipWin } from './bosses/BossShieldTipWin';
import { BossNpcClickView } from './bosses/npc/BossNpcClickView';
import { BossnpcView } from './bosses/npc/BossnpcView';
import { leadToBosses } from './bosses/npc/leadToBosses';
import { contribute as personalBosses } from './bosses/personal/contribute';
import { BossFightWin } from './bosses/window/BossFightWin';
import { contribute as worldBosses } from './bosses/world/contribute';
import { contribute as bounty } from './bounty/contribute';
import { contribute as copies } from './copies/contribute';
import { contribute as demons } from './demons/contribute';
import { contribute as experience } from './experience/contribute';
import { contribute as bossHome } from './home/contribute';
import { contribute as illusion } from './illusion/contribute';
import { contribute as realm } from './realm/contribute';
import { contribute as tower } from './tower/contribute';

/** The parts of this feature. Each one registers itself. */
const parts = [
  copies,
  personalBosses,
  worldBosses,
  bossHome,
  experience,
  demons,
  illusion,
  realm,
  bounty,
  tower,
];

/** Registers the fights with bosses, and the dungeons. */
export function contribute(): void {
  const { windows, services, startGame } = registries;
  windows.register(GConst.WINDOW_MODULE_BOSS_BLOOD, BossBloodView);
  windows.register(GConst.WINDOW_MODULE_BOSSFIGHT, BossFightWin);
  windows.register(GConst.WINDOW_MODULE_BOSSFIGHTNPC, BossnpcView);
  windows.register(GConst.WINDOW_MODULE_UP_YAOSHUANG, BossShieldTipWin);
  windows.register(GConst.WINDOW_MODULE_CIICKNPC_BOSSFIGHTNPC, BossNpcClickView);
  Observer.ins().register(operationEvents.SHOW_BOSS_PANEL, registries, showBoss);
  // Wrapped in a function, so the registry decides when the service is first fetched.
  services.add('bosses of the field', () => BattleBossService.ins());
  startGame.add('bosses of the field', () => BattleBossService.ins().reqGlobalData());
  MiniMap2.layers.push((map) => new BossMarks(map));
  npcVisits.push(leadToBosses);
  for (const addPart of parts) addPart();
}

/** Shows the health of the boss that the player has selected. Other monsters are ignored. */
function showBoss(monster: object): void {
  const { info } = monster as Monster;
  if (!info) return;
  // A shallow copy in a new record: values assigned to `info` later don't reach the window through
  // it.
  const boss = Object.assign(new SceneMonsterPro(), info);
  // Leaves before a window is touched, so selecting a monster without `bloodId` keeps an open
  // health window as it is.
  if (!boss.cfg?.bloodId) return;
  const windows = WindowManager.ins();
  windows.closeWindow(GConst.WINDOW_MODULE_CHECH_SMALL_PLAYER);
  const view = windows.getView(GConst.WINDOW_MODULE_BOSS_BLOOD) as BossBloodView;
  // Replaces the boss in place just when the open window shows another one. With boss 7 on show,
  // selecting 9 takes this branch, while selecting 7 again goes through `openWindowEx`.
  if (view.isShowing && view.boss.id !== boss.id) {
    view.data = [boss];
    view.updataShow();
  } else windows.openWindowEx(GConst.WINDOW_MODULE_BOSS_BLOOD, [boss]);
}
