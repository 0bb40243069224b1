import { askToLeave } from '../../../core/askToLeave';
import { CopyType } from '../../../core/enums';
import { GConst } from '../../../core/GConst';
import { Lang } from '../../../core/texts/Lang';
import { type WayOut, waysOut } from '../../../ui/copies/copyKinds';
import { goHome } from '../../../world/travel';
import { copyOf } from './copyScenes';

const askingToGoHome =
  (text: string, cancel = '取消') =>
  () =>
    askToLeave(Lang.get(text), goHome, { cancel });

/** How copies are left. */
const quits: Partial<Record<CopyType, () => void>> = {
  [CopyType.WuShuangArr]: askingToGoHome('copy_tip13'),
  [CopyType.YaoShenBoss]: askingToGoHome('Auction_3', '我再想想'),
  [CopyType.Type12]: goHome,
};

/** The way out of a copy whose feature says none. */
export function ordinaryWay(type: CopyType): WayOut | undefined {
  const quit = quits[type];
  return quit && { quit };
}

/** Leads off the maps between servers, and out of the camp before the loot map. */
export function addWaysBack(): void {
  waysOut.push((scene) => {
    const isAway = scene === GConst.SCENE_AGO_LOOT_MAP || GConst.IS_SPANBATTLE;
    return isAway && !copyOf(scene) ? { isLit: true, quit: goHome } : undefined;
  });
}
