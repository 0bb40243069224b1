/*
 * Drives the loading of a map with messages from the server, while each test decides when the grid
 * and the player's own data arrive. The loader is replaced by promises that stay open until
 * bringGrid is called, and sendMove only records the player's steps. loadScene has to come before
 * bringGrid, because the request for the grid is what sets it. Game time is moved on by wait,
 * which lets the tests reach the timeouts of the loading and see whether the player walks.
 */
import { afterEach, beforeEach, describe, expect, it, type MockInstance, vi } from 'vitest';
import { receive, recordRequests } from '../../tests/items';
import { addPlayer, openMap } from '../../tests/scene';
import { ConfigData } from '../core/ConfigData';
import { EnumPlayerAction, MoveType } from '../core/enums';
import { GConst } from '../core/GConst';
import { LoaderRes } from '../core/LoaderRes';
import { notices } from '../core/notices';
import { Clock } from '../engine';
import { ZelAstar } from '../grid/ZelAstar';
import { RoleModel } from '../model/role/RoleModel';
import { Commands } from '../net/Commands';
import { BaseSceneManager } from '../world/BaseSceneManager';
import { SceneService } from '../world/SceneService';
import { ActMyseflManager } from './actions/ActMyseflManager';
import { MapManager } from './MapManager';

const SIZE = 60;
// Ids of maps.
const FOREST = 5;
const TOWN = 6;
const ELSEWHERE = 7;
const { TEXTLINK_TRACE_SCENE } = EnumPlayerAction;
const map = MapManager.ins();
/**
 * Steps of 100 ms instead of one jump: wait(9) makes 90 of them and so passes the 8 seconds of
 * MapLoading once.
 */
const wait = (seconds: number) => {
  for (let i = 0; i < seconds * 10; i++) Clock.step(100);
};

/** Lets the map's grid finish loading. */
let bringGrid: () => Promise<void>;
const bringOwnRecord = () =>
  receive(Commands.C1500, (bytes) => bytes.writeUTFString(JSON.stringify([{ id: GConst.MYID, state: 0 }])));
let sent: ReturnType<typeof recordRequests>;
let walked: MockInstance<SceneService['sendMove']>;

beforeEach(() => {
  ConfigData.reset();
  // Two gates join the town and the forest, one in each direction. None leads to ELSEWHERE.
  ConfigData.setConfig({
    WorldMapJump: {
      Index: { entry: 0, screenId: 1, repopX: 2, repopY: 3, name: 4, jScreenId: 5, jRepopX: 6, jRepopY: 7 },
      Data: { 1: [1, TOWN, 20, 24, 'gate', FOREST, 10, 12], 2: [2, FOREST, 20, 24, 'gate', TOWN, 10, 12] },
    },
  });
  sent = recordRequests();
  GConst.isFirstGame = false;
  RoleModel.ins().info.id = GConst.MYID;
  walked = vi.spyOn(SceneService.prototype, 'sendMove').mockReturnValue();
  openMap();
  vi.spyOn(LoaderRes, 'loadAsync').mockImplementation(
    ([{ url }]) =>
      new Promise((resolve) => {
        if (!url.endsWith('.wrd')) return;
        bringGrid = async () => {
          const file = new Uint8Array(8 + SIZE * SIZE);
          // The file starts with width and height, 60 each. One zero byte per cell follows: 8 +
          // 3,600 bytes in all.
          new Uint32Array(file.buffer, 0, 2).fill(SIZE);
          resolve(file.buffer as never);
          // Loading goes on asynchronously after the promise is resolved. Without this wait, a
          // test would look too early.
          await vi.waitFor(() => expect(BaseSceneManager.isLoaded).toBe(true));
        };
      }),
  );
});
afterEach(() => vi.restoreAllMocks());

it('keeps the server’s messages about a map until its grid has loaded', async () => {
  map.loadScene(TOWN, 20, 20);
  bringOwnRecord();
  receive(Commands.C1533, (bytes) =>
    bytes.writeUint16(1).writeUint32(TOWN).writeUint16(23).writeUint16(20).writeUint8(1),
  );
  const other = addPlayer(7, 30, 30);
  receive(Commands.C1503, (bytes) =>
    bytes.writeUint32(7).writeUint16(32).writeUint16(30).writeByte(2).writeByte(0),
  );
  await bringGrid();
  expect([ZelAstar.isBlock({ x: 23, y: 20 }), other.logicPos]).toEqual([true, { x: 32, y: 30 }]);
});

// Each inner array is a list of arguments, so the third case passes [0, 0] as the size.
it.each([[0], [''], [[0, 0]]])('is as large as its grid if the table has %j as its size', async (size) => {
  ConfigData.ins().WorldMapInfo = { [TOWN]: { size } } as never;
  map.loadScene(TOWN, 20, 20);
  await bringGrid();
  expect([GConst.mapWidth, GConst.mapHeight]).toEqual([map.mapData.width, map.mapData.height]);
});

describe('a new map', () => {
  /** Brings the player to a map and waits for two seconds. The steps that he takes there are in `walked`. */
  const arrive = async (scene: number, meanwhile = () => {}) => {
    map.loadScene(scene, 20, 20);
    // Drops the steps from the map before, which would otherwise count as steps on this one.
    walked.mockClear();
    receive(Commands.C1504, (bytes) => bytes.writeUint16(20).writeUint16(20));
    meanwhile();
    bringOwnRecord();
    await bringGrid();
    wait(2);
  };
  const actions = ActMyseflManager.ins();

  it('ends what the player was doing on the last one', async () => {
    await arrive(FOREST);
    actions.executeAction(TEXTLINK_TRACE_SCENE, FOREST, 40, 20);
    expect(walked).toHaveBeenCalled();
    await arrive(TOWN);
    expect(walked).not.toHaveBeenCalled();
  });

  it('starts an action that was chosen while it loaded', async () => {
    await arrive(TOWN, () => actions.executeAction(TEXTLINK_TRACE_SCENE, TOWN, 30, 20));
    // The player stands at 20, 20, so the first step takes him two cells towards 30, 20.
    expect(walked.mock.calls[0]).toEqual([22, 20, MoveType.Run]);
  });

  it('continues a journey only if it is its goal', async () => {
    await arrive(FOREST);
    actions.executeAction(TEXTLINK_TRACE_SCENE, TOWN, 30, 20);
    await arrive(TOWN);
    expect(walked).toHaveBeenCalled();
    actions.executeAction(TEXTLINK_TRACE_SCENE, FOREST, 30, 20);
    await arrive(ELSEWHERE);
    expect(walked).not.toHaveBeenCalled();
  });
});

it('requests the player’s own data again when they are late, and then asks the player', async () => {
  const choose = vi.spyOn(notices, 'choose').mockReturnValue();
  map.loadScene(TOWN, 20, 20);
  await bringGrid();
  expect(sent.to(Commands.C1500)).toHaveLength(1);
  // The timer runs out after 8 seconds and causes a second request, but no question yet. The next
  // 9 seconds pass the second timer, and that one asks the player.
  wait(9);
  expect([sent.to(Commands.C1500).length, choose.mock.calls.length]).toEqual([2, 0]);
  wait(9);
  expect(choose).toHaveBeenCalledOnce();
  // Argument 3 is the choice to load again. It sends the third request and starts another timer of
  // 8 seconds.
  choose.mock.lastCall?.[3].run();
  const withdraw = vi.spyOn(notices, 'withdraw');
  bringOwnRecord();
  // The map has loaded after all, so the question disappears.
  expect(withdraw.mock.calls).toEqual([[choose.mock.lastCall?.[1]]]);
  // Well past the timer that the retry has started. The unchanged counts show that the arrival of
  // the player's data has stopped it.
  wait(20);
  expect([sent.to(Commands.C1500).length, choose.mock.calls.length]).toEqual([3, 1]);
});
