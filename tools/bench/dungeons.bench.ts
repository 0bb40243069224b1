import { GConst } from '../../src/core/GConst';
import type { BaseView } from '../../src/core/windows/BaseView';
import { LayerManager } from '../../src/core/windows/LayerManager';
import { WindowManager } from '../../src/core/windows/WindowManager';
import { type DisplayNode, Stage } from '../../src/engine';
import { PersonalBossService } from '../../src/features/dungeon/bosses/personal/PersonalBossService';
import { WorldBossService } from '../../src/features/dungeon/bosses/world/WorldBossService';
import { ExpCopyService } from '../../src/features/dungeon/experience/ExpCopyService';
import { MultiTreasureService } from '../../src/features/dungeon/illusion/MultiTreasureService';
import { HeroCopyService } from '../../src/features/dungeon/realm/HeroCopyService';
import { MessageAlert } from '../../src/features/messages/MessageAlert';
import { ReviveView } from '../../src/features/revive/ReviveView';
import type { UI_MainView } from '../../src/gen/Main';
import { Root } from '../../src/toolkit';
import { command } from '../gallery/play';
import { enterGame, waitForMap } from './game';
import { measureGrowth } from './growth';
import { pause } from './measure';

const LEVEL_UPS = 60;
/** Item that opens a map of the illusion realm. */
const ILLUSION_KEY = 13_990;
/** Item that a fight against a personal boss costs. */
const BOSS_TOKEN = 14_101;
/** Milliseconds that the player stays on each map. */
const STAY_MS = 800;

interface Dungeon {
  /** Game master's commands that allow the player to enter. */
  preparation: readonly string[];
  enter(): void;
}

const dungeons: readonly Dungeon[] = [
  { preparation: ['energy_600'], enter: () => ExpCopyService.ins().enterCopy(3) },
  {
    preparation: ['ownbosses', `add_items_${BOSS_TOKEN}_1`],
    enter: () => PersonalBossService.ins().enter(1),
  },
  { preparation: ['worldboss'], enter: () => WorldBossService.ins().enter(1) },
  {
    preparation: [`add_items_${ILLUSION_KEY}_1`],
    enter: () => MultiTreasureService.ins().enter(ILLUSION_KEY),
  },
  { preparation: ['tower_1'], enter: () => HeroCopyService.ins().goIntoMap() },
];

/** Game master's commands that end a visit: by a victory, by death, or because the time is up. `null`: just leave. */
const endings = [null, 'SecKillMon', 'die', 'timeup'];

/** The part of the main window with the button that leads out of a dungeon. */
const getExit = () => {
  const { view } = WindowManager.ins().getView(GConst.WINDOW_MODULE_MAIN) as BaseView<UI_MainView>;
  return view.m_copyContainer;
};
const isInTown = () => GConst.curSceneId === GConst.SCENE_MAIN_CITY;

/** Clicks once at what leads back to the town: the button of an open window, or the exit. */
function clickToLeave(): void {
  const topWindow = Root.shownWindows.findLast(({ modal }) => modal);
  if (topWindow instanceof MessageAlert) topWindow.view.m_sureBtn.click();
  else if (topWindow instanceof ReviveView) topWindow.view.m_revivebtn1.click();
  else if (topWindow) topWindow.hide();
  else if (!isInTown()) getExit().m_exitBtn.click();
}

async function returnToTown(): Promise<void> {
  while (!isInTown() || Root.hasModalWindow || getExit().visible) {
    clickToLeave();
    await pause(200);
  }
  await waitForMap();
  await pause(STAY_MS);
}

async function visit({ preparation, enter }: Dungeon, ending: string | null): Promise<void> {
  for (const line of preparation) command(line);
  await pause(100);
  enter();
  while (isInTown()) await pause(20);
  await waitForMap();
  await pause(STAY_MS);
  if (ending) command(ending);
  await pause(STAY_MS);
  await returnToTown();
}

async function visitAll(): Promise<void> {
  for (const ending of endings) {
    for (const dungeon of dungeons) await visit(dungeon, ending);
  }
}

/** Counts a display node and everything in it. */
const countNodes = (node: DisplayNode): number =>
  node.children.reduce((sum, child) => sum + countNodes(child as DisplayNode), 1);

/** Visits of dungeons must leave nothing behind. */
export default {
  name: 'textures, listeners, timers, memory and windows after twenty copies / before (the worst of them)',
  target: 1.05,
  run: async () => ({
    ours: await measureGrowth({
      times: dungeons.length * endings.length,
      async begin() {
        await enterGame();
        command(`add_level_${LEVEL_UPS}`);
      },
      round: visitAll,
      countMore: () => ({
        windows: Root.shownWindows.length,
        nodes: countNodes(Stage.root) - countNodes(LayerManager.LAYER_MAP),
      }),
    }),
    bare: 1,
  }),
};
