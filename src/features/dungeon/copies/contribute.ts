/*
 * Registers two windows, starts the cycle that opens and closes dungeon interfaces, and hooks
 * exits and scene entry into the shared lists.
 */
import { GConst } from '../../../core/GConst';
import { registries } from '../../../core/registries';
import { sceneEntered } from '../../../play/sceneWindows';
import { CopyCycle } from './CopyCycle';
import { CopyResultPanel } from './CopyResultPanel';
import { openCopyOf } from './copyScenes';
import { PerBossCountTimeWin } from './PerBossCountTimeWin';
import { addMapExits } from './usualWaysOut';

/** Registers what all dungeons share: their interface, the result window and the exit button. */
export function contribute(): void {
  registries.windows.register(GConst.WINDOW_MODULE_COPY_RESULT, CopyResultPanel);
  registries.windows.register(GConst.WINDOW_MODULE_PERBOSS_COUNT_TIME, PerBossCountTimeWin);
  // No reference is kept here; the cycle passes itself to `Observer` as the owner of its handlers.
  registries.services.add('copies', () => new CopyCycle().start());
  addMapExits();
  sceneEntered.add(openCopyOf);
}
