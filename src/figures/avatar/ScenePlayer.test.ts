/*
 * Checks how players on an open map show their mounts, shadows, ghosts and effects, and whom the
 * settings hide. Each test starts on a fresh map with the own player in guild 3 on server 1, and
 * adds strangers to it. The settings, the configuration and the scene flags are shared objects, so
 * what one test changes stays until it is put back. Spies on animations and loading count the work
 * that the figures start.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { addPlayer, openMap } from '../../../tests/scene';
import { ConfigData } from '../../core/ConfigData';
import { MoveType } from '../../core/enums';
import { GConst } from '../../core/GConst';
import { Direction, StateInputType } from '../../core/kinds';
import { Clock, Loader, LoadPriority } from '../../engine';
import { ZelMapUtil } from '../../grid/ZelMapUtil';
import { RoleModel } from '../../model/role/RoleModel';
import { SettingModel } from '../../model/settings/SettingModel';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import type { PlayerMyself } from '../../world/PlayerMyself';
import { PartEnum } from '../parts/AvatarParts';
import { ExeActionInfo } from './ExeActionInfo';
import type { ScenePlayer } from './ScenePlayer';
import { StateInput } from './StateInput';
import { UIAvatar } from './UIAvatar';

const { idle, walk, run, attack } = StateInputType;
const settings = SettingModel.ins().data;
let me: PlayerMyself;

beforeEach(() => {
  me = openMap();
  BaseSceneManager.isLoaded = true;
  GConst.loginParams.server_id = 1;
  RoleModel.ins().info.guildid = 3;
});
afterEach(() => {
  vi.restoreAllMocks();
  // The tests write into the one shared settings object, so these values have to be put back for
  // the next test.
  Object.assign(settings, { showAllPlayer: true, showMyFaction: true, showflagFightOtherTeam: false });
  BaseSceneManager.isLoaded = BaseSceneManager.isMatchScene = false;
});

describe('a rider', () => {
  const mountOf = (player: ScenePlayer) =>
    player.mainBody.children.find((child) => child instanceof UIAvatar);
  const request = (player: ScenePlayer, type: StateInputType) =>
    player.handState(StateInput.create(type, Direction.right));

  it('sits still while its mount walks, and gets off to attack', () => {
    const rider = addPlayer(7, 52, 50, { mount: 2101 });
    expect(mountOf(rider)).toBeDefined();
    request(rider, walk);
    expect(rider.info?.actionValue).toBe(walk);
    // Set up after the first walk, so that only the repeated request counts. That one has the
    // stored action and direction while the mount is shown, and playAction returns before it
    // reaches the body.
    const startAnimation = vi.spyOn(rider.parts, 'playAtFirst');
    request(rider, walk);
    expect(startAnimation).not.toHaveBeenCalled();
    request(rider, attack);
    expect(mountOf(rider)).toBeUndefined();
    request(rider, idle);
    expect(mountOf(rider)).toBeDefined();
  });

  it('gets on and off its mount without stopping on its way', () => {
    const walker = addPlayer(7, 52, 50);
    walker.doMove(ExeActionInfo.step(54, 50, MoveType.Run, Direction.right));
    const startAnimation = vi.spyOn(walker.parts, 'playAtFirst');
    // 2101 puts the walker on a mount in the middle of his run, and 0 takes him off again.
    for (const mount of [2101, 0]) {
      Object.assign(walker.info ?? {}, { mount });
      walker.setMount();
    }
    // One start for each change: the body first goes to idle on the mount, then back to run on
    // foot. The stored action is still run, because setMount writes it back after showAction.
    expect([startAnimation.mock.calls.length, walker.info?.actionValue]).toEqual([2, run]);
    Clock.step(1000);
    expect(walker.x).toBe(ZelMapUtil.toLocalByXY(54, 50).x);
  });

  it('has its own shadow again when it gets off while it stands still', () => {
    const rider = addPlayer(7, 52, 50, { mount: 2101 });
    const hasShadow = () => Boolean(rider.parts.getPart(PartEnum.SHADOW)?.parent);
    expect(hasShadow()).toBe(false);
    // Has to come before setMount, which reads the mount from the record to choose between riding
    // and the player's own shadow.
    if (rider.info) rider.info.mount = 0;
    rider.setMount();
    expect([mountOf(rider), hasShadow()]).toEqual([undefined, true]);
  });
});

it('loads the own figure before strangers and their mounts', () => {
  const load = vi.spyOn(Loader, 'load').mockImplementation(() => {});
  const listPriorities = () =>
    new Set(
      load.mock.calls.splice(0).flatMap(([, options]) => (options?.type === 'sheet' ? options.priority : [])),
    );
  addPlayer(7, 52, 50, { mount: 2101 });
  expect([...listPriorities()]).toEqual([LoadPriority.strangers]);
  me.changeCloth(1001);
  expect([...listPriorities()]).toEqual([LoadPriority.usual]);
});

// The guild rule needs both the guild and the server to match. With guild 3 but server 2 the
// player counts as a stranger, so showAllPlayer decides, and `false` hides him.
it.each([
  ['hides a stranger', { showAllPlayer: false }, {}, false, false],
  ['shows a member of the own guild', { showAllPlayer: false }, { guildid: 3, serverId: 1 }, false, true],
  [
    'hides a member of a guild on another server',
    { showAllPlayer: false },
    { guildid: 3, serverId: 2 },
    false,
    false,
  ],
  ['hides a member of the own guild', { showMyFaction: false }, { guildid: 3, serverId: 1 }, false, false],
  ['hides a member of the own team', { showflagFightOtherTeam: true }, { flagteam: 1 }, true, false],
  ['shows a member of the other team', { showflagFightOtherTeam: true }, { flagteam: 2 }, true, true],
])('%s with the settings %o', (_case, changes, fields, isFlagFight, isShown) => {
  ConfigData.ins().WorldMapInfo = { [GConst.curSceneId]: { subType: isFlagFight ? 17 : 0 } } as never;
  // The settings must be in place before the player is added, because nothing applies them again
  // before the check.
  Object.assign(settings, changes);
  if (me.info) me.info.flagteam = 1;
  expect(addPlayer(7, 52, 50, fields).mainBody.visible).toBe(isShown);
});

it('loses its ghosts and its wardrobe effect when it dies, and has both again after a revival', () => {
  ConfigData.reset();
  // Index gives the column of each field: in this row soul is 5, the same number as the player's
  // cardid, and ghostId and changeId are 81 and 82.
  ConfigData.setConfig({
    SoulLevel: {
      Index: { key: 0, soul: 1, soulLevel: 2, ghostId: 3, changeId: 4 },
      Data: { 1: [1, 5, 1, 81, 82] },
    },
  });
  const player = addPlayer(7, 52, 50, { cardid: 5, dragonid: 6001 });
  // Ghosts are children of the main body, while the wardrobe effect is a child of the figure
  // itself, so the two are counted apart.
  const count = () => [player.mainBody.children.length, player.children.length];
  const alive = count();
  player.updateState(2);
  // Death takes two ghosts from the main body and one effect from the figure.
  expect(count()).toEqual([alive[0] - 2, alive[1] - 1]);
  player.updateState(0);
  expect(count()).toEqual(alive);
});
