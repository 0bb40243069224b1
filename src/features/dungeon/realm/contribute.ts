/*
 * Connects the realm with the rest of the game: its windows, icon, services, scene handlers and
 * dungeon page go into shared registries. Apart from the windows, the entries are mostly callbacks
 * that do their work later, when their registry calls them. A single `HeroCopyVisit` is created
 * here and shared by the service start, the map changes and the dungeon page, so that they all see
 * the same visit.
 */
import { CopyType } from '../../../core/enums';
import { HeroCopyEvent } from '../../../core/events/HeroCopyEvent';
import { GConst } from '../../../core/GConst';
import { registries } from '../../../core/registries';
import { UI_HeroProgress } from '../../../gen/Main';
import { turnSources } from '../../../model/role/TurnModel';
import { TaskType } from '../../../model/role/turnTasks';
import { sceneEntered } from '../../../play/sceneWindows';
import { Packages } from '../../../toolkit';
import { copyKinds } from '../../../ui/copies/copyKinds';
import { stagePage } from '../../../ui/copies/StagePage';
import { HeroCopyService } from './HeroCopyService';
import { HeroCopyVisit } from './HeroCopyVisit';
import { HeroFubenAllAwardWin } from './HeroFubenAllAwardWin';
import { HeroFubenHangWin } from './HeroFubenHangWin';
import { HeroFubenPowerAlert } from './HeroFubenPowerAlert';
import { HeroFubenRankWin } from './HeroFubenRankWin';
import { HeroFubenResultWin } from './HeroFubenResultWin';
import { HeroFubenWin } from './HeroFubenWin';
import { HeroProgressPanel } from './HeroProgressPanel';
import { isInRealm } from './isInRealm';
import { MiJingTowerModel } from './MiJingTowerModel';

function startServices(visit: HeroCopyVisit): void {
  // The result is dropped: the call counts for its effect, and it comes before the visit starts.
  HeroCopyService.ins();
  visit.start();
}

function addWindows(): void {
  const { windows } = registries;
  windows.register(GConst.WINDOW_HUANSHEN_MIJING, HeroFubenWin);
  windows.register(GConst.WINDOW_HUANSHEN_MIJING_ALLAWARD, HeroFubenAllAwardWin);
  windows.register(GConst.WIDOW_HUANSHEN_GUAJI, HeroFubenHangWin);
  windows.register(GConst.WINDOW_HUANSHEN_RANK, HeroFubenRankWin);
  windows.register(GConst.WINDOW_HUANSHEN_RESULT, HeroFubenResultWin);
  windows.register(GConst.HERO_FUBEN_POWER_ALERT, HeroFubenPowerAlert);
}

/** Registers the secret realm of the companions: a dungeon with many floors. */
export function contribute(): void {
  const { icons, services, interfaceReady, enterGameScene } = registries;
  const model = MiJingTowerModel.ins();
  const visit = new HeroCopyVisit();
  const { UPDATE_COPY_INFO, AUTO_MATIC_ON_MAP, UPDATE_FACE_INFO, UPDATE_HANG_AWARD } = HeroCopyEvent;
  addWindows();
  // The dot stands for either of two things: a floor reward to claim, or enough hours of income.
  icons.add(
    GConst.WINDOW_HUANSHEN_MIJING,
    { hasRed: () => model.isRed() || model.hangHasRed() },
    UPDATE_FACE_INFO,
    UPDATE_HANG_AWARD,
  );
  // After this, an instance made from the generated URL is a `HeroProgressPanel`.
  interfaceReady.add('progress in the secret realm', () =>
    Packages.bind(UI_HeroProgress.URL, HeroProgressPanel),
  );
  services.add('secret realm', () => startServices(visit));
  enterGameScene.add('secret realm', () => HeroCopyService.ins().checkAllInfo());
  // Some reincarnation tasks ask for cleared floors.
  turnSources.values.set(TaskType.Floors, () => model.clearedFloor);
  // Entering the sky tower counts as another map too, because `isInRealm` is false there in spite
  // of the equal scene id.
  sceneEntered.add(() => {
    if (!isInRealm()) visit.onOtherMap();
  });
  // `wayOut` and `readFloor` are handed over as bare functions, so they have to work without being
  // called on `visit`.
  copyKinds.add(CopyType.Tower, {
    fights: true,
    wayOut: visit.wayOut,
    page: () => stagePage(visit.readFloor, UPDATE_COPY_INFO, AUTO_MATIC_ON_MAP, UPDATE_FACE_INFO),
  });
}
