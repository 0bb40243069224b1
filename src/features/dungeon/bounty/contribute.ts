import { BossRewardEvent } from '../../../core/events/BossRewardEvent';
import { FirstExplodeEvent } from '../../../core/events/FirstExplodeEvent';
import { GameEvent } from '../../../core/events/GameEvent';
import { GConst } from '../../../core/GConst';
import { Observer } from '../../../core/Observer';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { registries } from '../../../core/registries';
import { featurePopups } from '../../../core/windows/featurePopups';
import { WindowManager } from '../../../core/windows/WindowManager';
import type { SceneDropItem } from '../../../figures/records';
import { UI_FirstExplodeIem } from '../../../gen/Main';
import { BossRewardModel } from '../../../model/boss/BossRewardModel';
import { RoleModel } from '../../../model/role/RoleModel';
import { otherSettings } from '../../../model/settings/otherSettings';
import { type Shown, whenCalm } from '../../../ui/whenCalm';
import { SceneObjEvent } from '../../../world/events';
import { BossRewardService } from './BossRewardService';
import { FirstExplodeAlert } from './FirstExplodeAlert';
import { FirstExplodeModel } from './FirstExplodeModel';
import { FirstExplodeService } from './FirstExplodeService';
import { OfferRewardWin } from './OfferRewardWin';

/** Number of the tab with the first drops in the table of opening rules. */
const FIRST_DROPS = 2;
/** Type of the items that can be worn. */
const EQUIPMENT = 1;

const bounties = BossRewardModel.ins();
const drops = FirstExplodeModel.ins();

/** An item has dropped on the map. If it brings the player a reward, a notice tells him as soon as he isn't busy. */
function onDrop({ belong, itemId = 0, item }: SceneDropItem): void {
  if (item?.type === EQUIPMENT && !drops.hasRed()) FirstExplodeService.ins().refresh();
  // Other drops must not get as far as `whenCalm`: they would replace a notice that still waits.
  if (belong !== RoleModel.ins().info.id || !drops.isWanted(itemId)) return;
  if (!ViewOpenManager.ins().isOpenByWinId(GConst.WINDOW_OFFER_REWARD, FIRST_DROPS)) return;
  // The player sees the reward in the list, which is open.
  const window = WindowManager.ins().getShown(GConst.WINDOW_OFFER_REWARD) as OfferRewardWin | null;
  if (window?.initedOk && window.isShowingFirstExplode()) return;
  whenCalm({ owner: drops, view: UI_FirstExplodeIem, show: () => openNotice(itemId) });
}

/** Opens the notice about a drop. Returns null if the player has claimed the reward or switched the notices off. */
function openNotice(itemId: number): Shown | null | undefined {
  const isSwitchedOff = FirstExplodeService.ins().firstDropTodayTip >= GConst.MY_LOGIN_INFO.getServerDay();
  if (isSwitchedOff || !drops.isWanted(itemId)) return null;
  const notice = featurePopups.get('FirstDrops');
  notice?.open(itemId);
  return notice;
}

function startServices(): void {
  BossRewardService.ins();
  FirstExplodeService.ins();
  Observer.ins().register(SceneObjEvent.ADD_ITEM, drops, onDrop);
  // The event may begin with a new day.
  Observer.ins().register(GameEvent.THE_DAY_UPDATE, drops, () => FirstExplodeService.ins().refresh());
}

/** Registers the rewards for killing bosses, and those for equipment that drops for the first time. */
export function contribute(): void {
  const { windows, icons, services, startGame } = registries;
  windows.register(GConst.WINDOW_OFFER_REWARD, OfferRewardWin);
  featurePopups.register('FirstDrops', () => new FirstExplodeAlert());
  icons.add(
    GConst.WINDOW_OFFER_REWARD,
    { hasRed: () => bounties.isRed() || drops.hasRed() },
    BossRewardEvent.UPDATE_BOSS_REWARD,
    FirstExplodeEvent.UPDATE_INFOS,
  );
  services.add('bounties', startServices);
  startGame.add('first drops', () => FirstExplodeService.ins().reqInfos(1, drops.cfgMax));
  otherSettings.firstDropTodayTip = {
    read: () => FirstExplodeService.ins().firstDropTodayTip,
    restore: (stored) => {
      FirstExplodeService.ins().firstDropTodayTip = Number(stored) || 0;
    },
  };
}
