/*
 * Clicks on `position` links are tested by target map and by `GConst.IS_SPANBATTLE`. The links go
 * through the real `followChatLink`, while the stubs `follow` and `fly` only record their calls.
 * Both tests share these spies and the global state.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { serveTables } from '../../../tests/items';
import { GConst } from '../../core/GConst';
import { notices } from '../../core/notices';
import { textLinks } from '../../core/textLinks';
import { journey } from '../../model/map/journey';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { SceneService } from '../../world/SceneService';
import { followChatLink } from './chatLinks';

const follow = vi.spyOn(textLinks, 'follow').mockImplementation(() => {});
const fly = vi.spyOn(SceneService.ins(), 'reqInfoTran').mockImplementation(() => {});
const tip = vi.spyOn(notices, 'tip');
// With a single entry in `randomPos`, the landing place is certain: 5, 6.
serveTables({ PlayerPanelTrans: { 1: { transId: 195, mapId: 190, randomPos: [[5, 6]] } } });
const ON_OWN_SERVER = 'task_track_link_scene,12,3,4';
const ON_MEETING_MAP = 'task_track_link_scene,190,3,4';

beforeEach(() => {
  // Forgets the recorded calls but keeps the stubs, so each test counts from zero.
  vi.clearAllMocks();
  GConst.IS_SPANBATTLE = false;
});

it('follows a link to a map of the own server, but not from the map where several servers meet', () => {
  followChatLink(`event:position,${ON_OWN_SERVER}`);
  expect(follow.mock.calls).toEqual([[ON_OWN_SERVER]]);
  GConst.IS_SPANBATTLE = true;
  followChatLink(`event:position,${ON_OWN_SERVER}`);
  expect([follow.mock.calls.length, tip.mock.calls]).toEqual([1, [['跨服期间无法传送']]]);
});

it('flies to the map where several servers meet before it follows a link there', () => {
  followChatLink(`event:position,${ON_MEETING_MAP}`);
  expect([fly.mock.calls, follow.mock.calls]).toEqual([[[190, 5, 6]], []]);
  // Describes a player who has landed on map 190, so that `arrive()` releases the waiting link.
  Object.assign(BaseSceneManager, { isLoaded: true, hasOwnInfo: true });
  GConst.curSceneId = 190;
  journey.arrive();
  GConst.IS_SPANBATTLE = true;
  followChatLink(`event:position,${ON_MEETING_MAP}`);
  // Still one flight: the first link was followed on arrival, the second at once because the flag
  // was set.
  expect([fly.mock.calls.length, follow.mock.calls]).toEqual([1, [[ON_MEETING_MAP], [ON_MEETING_MAP]]]);
});
