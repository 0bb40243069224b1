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

/** After these, what races measure may be another number. */
const GROWTH = [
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

/** Brings the races and offers of a new server. */
export function contribute(): void {
  const { windows, icons, services, startGame, firstMap } = registries;
  windows.register(GConst.WINDOW_MODULE_OPEN_SERVICE_ACTIVITY, ServerStartView);
  windows.register(GConst.WINDOW_RANKINFO_DETAILE, RankInfoDetailView);
  services.add('new server', () => {
    const service = OpenServerService.ins();
    for (const event of GROWTH) Observer.ins().register(event, service, service.tellOfRaces, []);
  });
  const askHowItStands = () => OpenServerService.ins().initData();
  startGame.add('new server', askHowItStands);
  dayData.turned.add(askHowItStands);
  firstMap.add('packs', () => OpenServerService.ins().askForPacks());
  icons.add(
    GConst.WINDOW_MODULE_OPEN_SERVICE_ACTIVITY,
    {
      isShown: () => !ServerStartActModel.ins().checkALLActivityEnd(),
      hasRed: () => ServerStartActModel.ins().checkAllRedPoint(),
    },
    KaiFuEvent.KAI_FU_RED,
    operationEvents.UPDATE_ACTIVITY_ICON,
  );
}
