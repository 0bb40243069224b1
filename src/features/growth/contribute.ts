/*
 * Connects the growth features to the shared registries, the observer and a few hooks of other
 * modules. The call to contribute() mainly stores callbacks, and these fetch their models and
 * services through ins() when they run. One group starts the services, another sends the first
 * requests, and the rest answer events, item uses and questions about red dots or task progress.
 * Pop-ups for job changes and reincarnations are kept in closures between events.
 */
import { ConfigData } from '../../core/ConfigData';
import { GameEvent } from '../../core/events/GameEvent';
import { TransferJobEvent } from '../../core/events/TransferJobEvent';
import { GConst } from '../../core/GConst';
import { Observer } from '../../core/Observer';
import { registries } from '../../core/registries';
import { BossRewardModel } from '../../model/boss/BossRewardModel';
import { HeroModel } from '../../model/companion/HeroModel';
import { dayData } from '../../model/day/dayData';
import { ComposeModel } from '../../model/equipment/ComposeModel';
import { RongHunModel } from '../../model/equipment/RongHunModel';
import { StrengthenModel } from '../../model/equipment/StrengthenModel';
import { YaoShuangEquipModel } from '../../model/equipment/YaoShuangEquipModel';
import { RedPointManager } from '../../model/red/RedPointManager';
import { RedGroupEnum } from '../../model/red/redIds';
import { MergeJobEvent } from '../../model/role/MergeJobEvent';
import { turnSources } from '../../model/role/TurnModel';
import { TaskType } from '../../model/role/turnTasks';
import { featureUses } from '../../ui/menus/itemUses';
import { ExperAllMode } from '../dungeon/experience/ExperAllMode';
import { DragonSoulService } from './dragon/DragonSoulService';
import { addMirrors } from './jobs/addMirrors';
import { JobMergeDummyManager } from './jobs/JobMergeDummyManager';
import { JobMergeService } from './jobs/JobMergeService';
import { JobMergeWin } from './jobs/JobMergeWin';
import { showMerging, showSuccAlert } from './jobs/mergeWindows';
import { TransferJobOkWin } from './jobs/TransferJobOkWin';
import { TransferJobService } from './jobs/TransferJobService';
import { TransferJobView } from './jobs/TransferJobView';
import { ZhuanShengRewardAlert } from './reincarnation/ZhuanShengRewardAlert';
import { ZhuanShengWin } from './reincarnation/ZhuanShengWin';
import { ArtifactService } from './souls/ArtifactService';
import { GrowModel } from './souls/GrowModel';
import { GrowService } from './souls/GrowService';
import { GrowView } from './souls/GrowView';
import { SoulModel } from './souls/SoulModel';
import { SoulService } from './souls/SoulService';
import { SoulSkillAlert } from './souls/SoulSkillAlert';
import { MagicWeaponService } from './stunts/MagicWeaponService';
import { StuntService } from './stunts/StuntService';

/**
 * Registers what makes the player stronger beside his level: artifacts, war souls, the dragon soul, reincarnations, and
 * a change of the job or a second one.
 */
export function contribute(): void {
  const { windows, icons, services, firstMap } = registries;
  windows.register(GConst.WINDOW_MODULE_GROW, GrowView);
  windows.register(GConst.WINDOW_MODULE_SOUL_SKILL_ALERT, SoulSkillAlert);
  windows.register(GConst.WINDOW_ZHUANSHENG, ZhuanShengWin);
  windows.register(GConst.WINDOW_MODULE_TRANSFER, TransferJobView);
  windows.register(GConst.WINDOW_JOB_MERGE, JobMergeWin);
  icons.add(GConst.WINDOW_MODULE_GROW, {
    setSeen: watchGrowth,
    // The comparison with true turns any other node state, such as undefined, into no red dot.
    hasRed: () => RedPointManager.ins().getNodeState(RedGroupEnum.Grow) === true,
  });
  services.add('growth', startServices);
  firstMap.add('growth', askForLevels);
  firstMap.add('dragon soul', () => DragonSoulService.ins().sendGetDragon());
  // The hook delivers the end time, which is copied into GrowModel so that the growth code can
  // read it there.
  dayData.trialTold.add((end) => {
    GrowModel.ins().timeMabi = end;
  });
  // Both callbacks get the item: fits decides by its configId whether this use applies, and run
  // opens the window of SoulModel for the same id.
  featureUses.push({
    fits: ({ configId }) => ComposeModel.ins().isHecheng(configId),
    run: ({ configId }) => SoulModel.ins().openWin(configId),
  });
  // The class itself is given as the caller, so the registration needs no open window.
  Observer.ins().register(MergeJobEvent.SHOW_MERGING, JobMergeWin, showMerging);
  // DragonSoulService sets this flag once the rewards of super bursts arrive, so a new day has to
  // clear it.
  Observer.ins().register(GameEvent.THE_DAY_UPDATE, DragonSoulService, () => {
    DragonSoulService.ins().isFrist = false;
  });
  celebrateJobChanges();
  celebrateReincarnations();
  addMirrors();
  addTaskProgress();
}

/** Checks for red dots only while the icon of the window is visible. */
function watchGrowth(isIconVisible: boolean): void {
  // A visible icon gives start() and then redSleep(false); a hidden one gives only redSleep(true).
  if (isIconVisible) GrowModel.ins().start();
  GrowModel.ins().redSleep(!isIconVisible);
}

/**
 * The results of ins() are dropped on purpose: services such as DragonSoulService register their
 * message handlers in the constructor.
 */
function startServices(): void {
  GrowService.ins();
  SoulService.ins();
  ArtifactService.ins();
  DragonSoulService.ins();
  TransferJobService.ins();
  // This manager needs init() as well, because its observer is registered there and not in a
  // constructor.
  JobMergeDummyManager.ins().init();
  // JobMergeService stores the new job in the role data before it runs this hook, so the alert can
  // already read it.
  JobMergeService.ins().merged.add(showSuccAlert);
  StuntService.ins();
  MagicWeaponService.ins();
}

/**
 * The state of the dragon soul isn't requested here, since it has its own entry in firstMap.
 */
function askForLevels(): void {
  StuntService.ins().askForSymbols();
  MagicWeaponService.ins().askForWeapons();
  ArtifactService.ins().askForLevels();
  SoulService.ins().askForSouls();
}

function celebrateJobChanges(): void {
  // Created at the first success and then reused, so repeated job changes share one pop-up.
  let popup: TransferJobOkWin | undefined;
  Observer.ins().register(TransferJobEvent.TRANSFERJOB_SUCCESS, TransferJobView, (job) => {
    popup ??= new TransferJobOkWin();
    popup.open(job);
  });
}

function celebrateReincarnations(): void {
  let popup: ZhuanShengRewardAlert | undefined;
  Observer.ins().register(GameEvent.UPDATE_ZHUANSHENG_BACK, ZhuanShengWin, () => {
    popup ??= new ZhuanShengRewardAlert();
    popup.open();
  });
}

/** Registers where reincarnation tasks read the player's progress, by the kind of the task. */
function addTaskProgress(): void {
  const { values } = turnSources;
  values.set(TaskType.Strengthen, () => StrengthenModel.ins().getMaxStrenLv());
  values.set(TaskType.HeroLevel, () => HeroModel.ins().getMaxLevel());
  // Yields a flag and not the level: a soul at level 7 counts as 1, one at level 0 as 0.
  values.set(TaskType.WarSoul, ({ taskNum }) => (SoulModel.ins().getLvById(taskNum) > 0 ? 1 : 0));
  // Progress is 0 as long as livelyData is absent.
  values.set(TaskType.Lively, () => ExperAllMode.ins().livelyData?.current ?? 0);
  values.set(TaskType.BrandedSet, ({ taskNum }) => YaoShuangEquipModel.ins().getTaoNumByTaoLv(taskNum));
  values.set(TaskType.WornPieces, ({ taskNum2, taskNum3 }) =>
    RongHunModel.ins().getTaoNumByLvAt(taskNum2, taskNum3),
  );
  // Here taskNum selects a row of BossRewardView. If that row lists three creatures and two of
  // them are killed, the progress is 2; a missing row gives 0.
  values.set(TaskType.FirstKills, ({ taskNum }) => {
    const bosses = ConfigData.ins().BossRewardView[taskNum]?.creatureIds ?? [];
    return bosses.filter((boss) => BossRewardModel.ins().isBossKilled(taskNum, boss)).length;
  });
}
