/*
 * Enters five kinds of copies from the main city, once for each of four endings, and leaves each
 * again by clicking through whatever windows are open. The current scene id steers the visits:
 * each one starts in the city, waits until the id changes, and ends when the player is back with
 * no modal window left. The default export hands this round to `growthBy`, together with counts of
 * windows and display nodes.
 */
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
import { enterGame, mapIsThere } from './game';
import { growthBy } from './held';
import { pause } from './measure';

const LEVEL_UPS = 60;
/** Opens a map of the illusion realm. */
const KEY = 13_990;
/** What a boss of one's own costs. */
const TOKEN = 14_101;
/**
 * Waited three times in a visit: after arrival, after the ending and after the return. With the
 * 100 ms before entering, twenty visits take at least 20 * 2.5 = 50 seconds.
 */
const STAY_MS = 800;

/** Copies of several kinds: what a visit takes, and how one gets in. */
const copies: readonly [needs: readonly string[], enter: () => void][] = [
  [['energy_600'], () => ExpCopyService.ins().enterCopy(3)],
  [['ownbosses', `add_items_${TOKEN}_1`], () => PersonalBossService.ins().enter(1)],
  [['worldboss'], () => WorldBossService.ins().enter(1)],
  [[`add_items_${KEY}_1`], () => MultiTreasureService.ins().enter(KEY)],
  [['tower_1'], () => HeroCopyService.ins().goIntoMap()],
];

/** How visits end, besides by the button. */
const endings = [undefined, 'SecKillMon', 'die', 'timeup'];

const exit = () => {
  const { view } = WindowManager.ins().getView(GConst.WINDOW_MODULE_MAIN) as BaseView<UI_MainView>;
  return view.m_copyContainer;
};
const isHome = () => GConst.curSceneId === GConst.SCENE_MAIN_CITY;

/** Clicks whatever leads out, as a player would who wants nothing else. */
async function comeHome(): Promise<void> {
  // Being home isn't enough, as a window or the exit may still show. The pause runs after each
  // pass, so the client has 200 ms to react before the next click.
  for (; !isHome() || Root.hasModalWindow || exit().visible; await pause(200)) {
    const top = Root.shownWindows.findLast(({ modal }) => modal);
    if (top instanceof MessageAlert) top.view.m_sureBtn.click();
    else if (top instanceof ReviveView) top.view.m_revivebtn1.click();
    else if (top) top.hide();
    else if (!isHome()) exit().m_exitBtn.click();
  }
  await mapIsThere();
  await pause(STAY_MS);
}

async function visitAll(): Promise<void> {
  for (const ending of endings)
    for (const [needs, enter] of copies) {
      for (const line of needs) command(line);
      await pause(100);
      enter();
      // Without this wait, `comeHome` could find the player still in the city and return before
      // the visit began.
      while (isHome()) await pause(20);
      await mapIsThere();
      await pause(STAY_MS);
      // Without an ending, the player leaves by the exit button in `comeHome`.
      if (ending) command(ending);
      await pause(STAY_MS);
      await comeHome();
    }
}

/**
 * The sum starts at 1 for the node itself: a node with two childless children counts 3.
 */
const nodesIn = (node: DisplayNode): number =>
  node.children.reduce((sum, child) => sum + nodesIn(child as DisplayNode), 1);

/** Whoever has been in many copies holds no more than whoever comes from the first. */
export default {
  name: 'textures, listeners, timers, memory and windows after twenty copies / before (the worst of them)',
  target: 1.05,
  run: async () => ({
    ours: await growthBy({
      times: copies.length * endings.length,
      async begin() {
        await enterGame();
        command(`add_level_${LEVEL_UPS}`);
      },
      round: visitAll,
      // Nodes of the map layer are subtracted, so that a different number of figures there doesn't
      // pass for growth.
      held: () => ({
        windows: Root.shownWindows.length,
        nodes: nodesIn(Stage.root) - nodesIn(LayerManager.LAYER_MAP),
      }),
    }),
    bare: 1,
  }),
};
