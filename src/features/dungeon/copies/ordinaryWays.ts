import { CopyType } from '../../../core/enums';
import { GameGlobal } from '../../../core/GameGlobal';
import { GConst } from '../../../core/GConst';
import { neighbours } from '../../../model/neighbours';
import { Commands } from '../../../net/Commands';
import { MapManager } from '../../../play/MapManager';
import { askToLeave } from '../../../ui/copies/askToLeave';
import { type WayOut, waysOut } from '../../../ui/copies/copyKinds';
import { CopyService } from './CopyService';
import { copyOf } from './copyScenes';

const LEFT = 4;

const service = () => CopyService.ins();
const leaveBy = (command: Commands) => () => service().leave(command);
const asking = (text: () => string, leave: () => void) => () => askToLeave(text(), leave);
const lang = (key: string) => () => GameGlobal.ins.getLang(key);

/** How copies are left. */
const quits: Partial<Record<CopyType, () => void>> = {
  [CopyType.GuildBoss]: leaveBy(Commands.C2334),
  [CopyType.Tower]: asking(() => '退出幻神秘境会导致挑战失败，确定退出吗?', leaveBy(Commands.C2281)),
  [CopyType.WuShuangArr]: asking(lang('copy_tip13'), () => service().goHome()),
  [CopyType.YaoShenBoss]: asking(lang('Auction_3'), () => service().goHome()),
  [CopyType.TeamTower]: asking(lang('copy_tip13'), () => {
    service().goHome();
    MapManager.ins().checkMapIden(LEFT, GConst.curSceneId);
  }),
  [CopyType.Type12]: () => service().goHome(),
};

/** The way out of a copy whose feature says none. */
export function ordinaryWay(type: CopyType): WayOut | undefined {
  const quit = quits[type];
  return quit && { quit };
}

/** Leads off the maps between servers. */
export function addWaysBack(): void {
  waysOut.push((scene) => {
    const { activity } = neighbours;
    // A flag fight has a way out of its own.
    const isAway = activity.isPKLootMap() || (GConst.IS_SPANBATTLE && !activity.isFlagFightMode());
    return isAway && !copyOf(scene) ? { isLit: true, quit: () => service().goHome() } : undefined;
  });
}
