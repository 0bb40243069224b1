import { askToLeave } from '../../../core/askToLeave';
import { CopyType } from '../../../core/enums';
import { GConst } from '../../../core/GConst';
import { Lang } from '../../../core/texts/Lang';
import { copyKinds, waysOut } from '../../../ui/copies/copyKinds';
import { goHome } from '../../../world/travel';

/** Sets up the two maps of the last task for a second job: the player can fight automatically there, and leave. */
export function addMirrors(): void {
  copyKinds.add(CopyType.Mirrors, { fights: true });
  const quit = () => askToLeave(Lang.get('copy_tip13'), goHome);
  waysOut.push((scene) =>
    scene === GConst.SCENE_JOB_HALL || scene === GConst.SCENE_JOB_MIRRORS ? { quit } : undefined,
  );
}
