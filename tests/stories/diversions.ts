import { vi } from 'vitest';
import { ConfigData } from '../../src/core/ConfigData';
import { CopyType, EnumPlayerAction } from '../../src/core/enums';
import { AnimaType } from '../../src/core/kinds';
import { ownItems } from '../../src/model/item/ownItems';
import { CopyTypeModel } from '../../src/model/map/CopyTypeModel';
import { ActMyseflManager } from '../../src/play/actions/ActMyseflManager';
import { OnHookManager } from '../../src/play/auto/OnHookManager';
import { UiWindow } from '../../src/toolkit';
import { whenCalm } from '../../src/ui/whenCalm';
import { SceneService } from '../../src/world/SceneService';
import { addPackage } from '../markup';
import { isSafe, type StoryEvents } from './events';
import { type MainTasks, WOLF_KING } from './MainTasks';
import { format, type Story } from './Story';
import { MEADOW, MIDDLE, WOOD } from './TestServer';

/** A window without content: clicks hit the map behind it. */
const popUp = Object.assign(new UiWindow(), { staysCentered: true });
const POP_UP_PACKAGE = 'PopUp';

/**
 * The player must do something for his main task within this number of seconds. He may be idle for 18 seconds, walk over
 * two maps, and fight against two monsters.
 */
const MOST_SECONDS = 90;

/** Things that lead the player away from his main task, or back to it. */
export const diversionsFrom = (tasks: MainTasks): StoryEvents => ({
  clicksMainTask(story) {
    story.tell('He clicks his main task.');
    tasks.click();
  },

  async doesSideTask(story) {
    const at = story.findCell();
    story.tell(`He clicks a side task, which leads to ${format(at)}.`);
    tasks.clickSideTask(at);
    await story.wait(story.dice.between(1000, 8000));
    story.tell('The side task is done.');
    tasks.endSideTask();
  },

  huntsBoss(story) {
    const { server } = story;
    const cell = story.findCell(8);
    // The boss can't be attacked in the safe area.
    if (isSafe(cell)) return;
    const { x, y } = server.add(AnimaType.Monster, cell, { entry: WOLF_KING, isBoss: true, isWild: true });
    story.tell(`He hunts the boss at ${x}/${y}, which he has chosen in a window.`);
    ActMyseflManager.ins().executeAction(
      EnumPlayerAction.KILL_MONSTER_ENTRYID,
      server.scene,
      x,
      y,
      WOLF_KING,
    );
  },

  async reloadsPage(story) {
    story.tell('He reloads the page.');
    tasks.isLeft = false;
    tasks.reload();
    story.server.enter(story.server.scene, story.server.me);
    await story.wait(1000);
  },

  async visitsDungeon(story) {
    const { server, dice } = story;
    const { scene } = server;
    story.tell('He enters a dungeon.');
    server.enter(scene === WOOD ? MEADOW : WOOD, MIDDLE);
    await story.wait(800);
    CopyTypeModel.ins().copyType = CopyType.Tower;
    OnHookManager.ins().start();
    await story.wait(dice.between(1000, 6000));
    story.tell('The dungeon is over.');
    CopyTypeModel.ins().copyType = CopyType.Unknown;
    server.enter(scene, MIDDLE);
    tasks.isLeft = false;
    await story.wait(800);
  },

  /** A window opens by itself, and stays open. */
  seesPopUp(story) {
    story.tell('A window opens by itself.');
    const show = () => {
      popUp.show();
      return popUp;
    };
    whenCalm({ owner: popUp, view: { _packName: POP_UP_PACKAGE }, show, besideFights: true });
  },

  fillsBag(story) {
    const isFull = ownItems.hasFreeCell();
    story.tell(isFull ? 'His bag is full.' : 'His bag has room again.');
    vi.mocked(ownItems.hasFreeCell).mockReturnValue(!isFull);
  },

  /**
   * The player goes through a portal. If an automatic fight starts by itself on that map, he wants it, unless his main
   * task leads there.
   */
  async usesPortal(story) {
    story.tell('He goes through a portal.');
    SceneService.ins().clickPort(story.server.scene === MEADOW ? 1 : 2);
    await story.wait(800);
    tasks.isLeft = story.server.scene !== tasks.task.scene;
  },
});

/** Lets the automatic fight start by itself in the wood. Returns a function that ends that. */
export function letFightsStart(): () => void {
  const { BossFightMap, WorldMapInfo } = ConfigData.ins();
  addPackage(POP_UP_PACKAGE, {});
  const wood = WorldMapInfo[WOOD];
  BossFightMap[WOOD] = { mapId: WOOD } as (typeof BossFightMap)[number];
  Object.assign(wood, {
    hangUp: 1,
    hangUpTime: 30,
    hangUpLsit: [
      [60, 60],
      [70, 70],
    ],
  });
  return () => {
    popUp.hideImmediately();
    delete BossFightMap[WOOD];
    Object.assign(wood, { hangUp: 0, hangUpTime: 0, hangUpLsit: [] });
  };
}

/** Waits until the player has done his next two main tasks. Returns false if he does nothing for them for too long. */
export async function doesTasks(story: Story, tasks: MainTasks): Promise<boolean> {
  const last = tasks.finished + 2;
  let waited = 0;
  while (tasks.finished < last && waited < MOST_SECONDS) {
    const { progress } = tasks;
    await story.wait(1000);
    waited = tasks.progress > progress ? 0 : waited + 1;
  }
  return waited < MOST_SECONDS;
}
