import { BossRewardEvent } from '../../../core/events/BossRewardEvent';
import { FirstExplodeEvent } from '../../../core/events/FirstExplodeEvent';
import { GameEvent } from '../../../core/events/GameEvent';
import { GConst } from '../../../core/GConst';
import { Observer } from '../../../core/Observer';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { registries } from '../../../core/registries';
import { featurePopups } from '../../../core/windows/featurePopups';
import type { SceneDropItem } from '../../../figures/records';
import { UI_FirstExplodeIem } from '../../../gen/Main';
import { BossRewardModel } from '../../../model/boss/BossRewardModel';
import { RoleModel } from '../../../model/role/RoleModel';
import { otherSettings } from '../../../model/settings/otherSettings';
import { whenCalm } from '../../../ui/whenCalm';
import { SceneObjEvent } from '../../../world/events';
import { BossRewardService } from './BossRewardService';
import { FirstExplodeAlert } from './FirstExplodeAlert';
import { FirstExplodeModel } from './FirstExplodeModel';
import { FirstExplodeService } from './FirstExplodeService';
import { OfferRewardWin } from './OfferRewardWin';

const FIRST_DROPS = 2;
/** Kind of items. */
const EQUIPMENT = 1;

const bounties = BossRewardModel.ins();
const drops = FirstExplodeModel.ins();

/** Something has landed on the map: the player hears of it when it pays him. */
function onDrop({ belong, itemId = 0, item }: SceneDropItem): void {
  if (item?.type === EQUIPMENT && !drops.hasRed()) FirstExplodeService.ins().refresh();
  // Gold and potions fall beside it: they don't take its turn.
  if (belong !== RoleModel.ins().info.id || !drops.isWanted(itemId)) return;
  if (!ViewOpenManager.ins().isOpenByWinId(GConst.WINDOW_OFFER_REWARD, FIRST_DROPS)) return;
  whenCalm({
    owner: drops,
    view: UI_FirstExplodeIem,
    show: () => {
      const isQuiet = FirstExplodeService.ins().firstDropTodayTip >= GConst.MY_LOGIN_INFO.getServerDay();
      // Meanwhile it may be taken.
      if (isQuiet || !drops.isWanted(itemId)) return null;
      const notice = featurePopups.get('FirstDrops');
      notice?.open(itemId);
      return notice;
    },
  });
}

/** Brings rewards for killing bosses, and for equipment that drops for the first time. */
export function contribute(): void {
  const { windows, icons, services, startGame } = registries;
  windows.register(GConst.WINDOW_OFFER_REWARD, OfferRewardWin);
  featurePopups.register('FirstDrops', () => new FirstExplodeAlert());
  icons.add(
    GConst.WINDOW_OFFER_REWARD,
    { hasRed: () => bounties.isRed() || drops.hasRed() },
    ...[BossRewardEvent.UPDATE_BOSS_REWARD, FirstExplodeEvent.UPDATE_INFOS],
  );
  services.add('bounties', () => {
    BossRewardService.ins();
    FirstExplodeService.ins();
    Observer.ins().register(SceneObjEvent.ADD_ITEM, drops, onDrop);
    // The event may begin with the day.
    Observer.ins().register(GameEvent.THE_DAY_UPDATE, drops, () => FirstExplodeService.ins().refresh());
  });
  startGame.add('first drops', () => FirstExplodeService.ins().reqInfos(1, drops.cfgMax));
  otherSettings.firstDropTodayTip = {
    read: () => FirstExplodeService.ins().firstDropTodayTip,
    restore: (stored) => {
      FirstExplodeService.ins().firstDropTodayTip = Number(stored) || 0;
    },
  };
}
