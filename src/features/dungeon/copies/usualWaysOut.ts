import { askToLeave } from '../../../core/askToLeave';
import { CopyType } from '../../../core/enums';
import { GConst } from '../../../core/GConst';
import { Lang } from '../../../core/texts/Lang';
import { type WayOut, waysOut } from '../../../ui/copies/copyKinds';
import { goHome } from '../../../world/travel';
import { copyOf } from './copyScenes';

/** Returns a function that asks the player whether he wants to leave, and then takes him to the town. */
const askAndGoHome =
  (text: string, cancel = '取消') =>
  () =>
    askToLeave(Lang.get(text), goHome, { cancel });

/** What the exit button does in dungeons whose feature doesn't describe it. */
const exits: Partial<Record<CopyType, () => void>> = {
  [CopyType.WuShuangArr]: askAndGoHome('copy_tip13'),
  [CopyType.YaoShenBoss]: askAndGoHome('Auction_3', '我再想想'),
  [CopyType.Type12]: goHome,
};

/** The exit button for a dungeon whose feature doesn't describe one; `undefined` for no button. */
export function usualWayOut(type: CopyType): WayOut | undefined {
  const quit = exits[type];
  return quit && { quit };
}

/** Adds exit buttons for the maps that several servers share, and for the camp in front of the loot map. */
export function addMapExits(): void {
  waysOut.push((scene) => {
    const hasExit = scene === GConst.SCENE_AGO_LOOT_MAP || GConst.IS_SPANBATTLE;
    return hasExit && !copyOf(scene) ? { isLit: true, quit: goHome } : undefined;
  });
}
