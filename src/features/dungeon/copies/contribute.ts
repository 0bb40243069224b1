import { GConst } from '../../../core/GConst';
import { registries } from '../../../core/registries';
import { sceneEntered } from '../../../play/sceneWindows';
import { CopyCycle } from './CopyCycle';
import { CopyResultPanel } from './CopyResultPanel';
import { openCopyOf } from './copyScenes';
import { addWaysBack } from './ordinaryWays';
import { PerBossCountTimeWin } from './PerBossCountTimeWin';

/** Brings what all copies have in common. */
export function contribute(): void {
  registries.windows.register(GConst.WINDOW_MODULE_COPY_RESULT, CopyResultPanel);
  registries.windows.register(GConst.WINDOW_MODULE_PERBOSS_COUNT_TIME, PerBossCountTimeWin);
  registries.services.add('copies', () => new CopyCycle().start());
  addWaysBack();
  sceneEntered.add(openCopyOf);
}
