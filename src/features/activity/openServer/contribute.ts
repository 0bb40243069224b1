/*
 * Connects the activities of a new server with the rest of the game through the shared registries:
 * two windows, the start of the service, the requests for its state, and the icon. Later, events
 * about the player's progress go to the service, which announces them again as changes of the
 * races and of the icon.
 */
import { ArtifactEvent } from '../../../core/events/ArtifactEvent';
import { GameEvent } from '../../../core/events/GameEvent';
import { KaiFuEvent } from '../../../core/events/KaiFuEvent';
import { operationEvents } from '../../../core/events/operationEvents';
import { StrengthEvent } from '../../../core/events/StrengthEvent';
import { ZhanHunEvent } from '../../../core/events/ZhanHunEvent';
import { GConst } from '../../../core/GConst';
import { Observer } from '../../../core/Observer';
import { registries } from '../../../core/registries';
import { HeroEvent } from '../../../model/companion/HeroEvent';
import { dayData } from '../../../model/day/dayData';
import { MyDetailService } from '../../../model/role/MyDetailService';
import { OpenServerService } from './OpenServerService';
import { RankInfoDetailView } from './RankInfoDetailView';
import { ServerStartActModel } from './ServerStartActModel';
import { ServerStartView } from './ServerStartView';

/** The events after which the player's progress in a race may have changed. */
const PROGRESS_EVENTS = [
  operationEvents.PLAYER_LEVEL_UP,
  GameEvent.PLAYER_TURN_LEVEL_UP,
  HeroEvent.ON_HERO_ZHENG_INFO,
  StrengthEvent.QUENCHING_INFO_BACK,
  StrengthEvent.STRENGTH_INFO_BACK,
  StrengthEvent.STRENGTH_UP_LEVEL_BACK,
  MyDetailService.UPDATE_ROLE_ONE_EQUIP,
  ArtifactEvent.ARTIFACT_DATA_REFRESH,
  ZhanHunEvent.DATA_REFRESH,
];

/** Adds the activities of a new server: races, gift packs, funds, and rewards for recharging. */
export function contribute(): void {
  const { windows, icons, services, startGame, firstMap } = registries;
  const askForState = () => OpenServerService.ins().initData();
  windows.register(GConst.WINDOW_MODULE_OPEN_SERVICE_ACTIVITY, ServerStartView);
  windows.register(GConst.WINDOW_RANKINFO_DETAILE, RankInfoDetailView);
  services.add('new server', startService);
  startGame.add('new server', askForState);
  // The list of held activities depends on the day. The answers to these requests also announce a
  // change of the icon, so the tabs and red dots are worked out again for the new day.
  dayData.turned.add(askForState);
  // `initData` doesn't ask for the packs, so their bought counts need this request of their own.
  firstMap.add('packs', () => OpenServerService.ins().askForPacks());
  icons.add(
    GConst.WINDOW_MODULE_OPEN_SERVICE_ACTIVITY,
    {
      // Both functions work out the list of held activities anew at each call, so the icon needs
      // no stored state.
      isShown: () => !ServerStartActModel.ins().checkALLActivityEnd(),
      hasRed: () => ServerStartActModel.ins().checkAllRedPoint(),
    },
    KaiFuEvent.KAI_FU_RED,
    operationEvents.UPDATE_ACTIVITY_ICON,
  );
}

function startService(): void {
  const service = OpenServerService.ins();
  // `announceRaceChange` is passed unbound but uses `this`, so the service is handed over with it.
  for (const event of PROGRESS_EVENTS)
    Observer.ins().register(event, service, service.announceRaceChange, []);
}
