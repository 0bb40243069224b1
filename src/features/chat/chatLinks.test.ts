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
const lead = vi.spyOn(SceneService.ins(), 'reqInfoTran').mockImplementation(() => {});
const tip = vi.spyOn(notices, 'tip');
serveTables({ PlayerPanelTrans: { 1: { transId: 195, mapId: 190, randomPos: [[5, 6]] } } });
const [HERE, MEETING] = [12, 190].map((map) => `task_track_link_scene,${map},3,4`);

beforeEach(() => {
  vi.clearAllMocks();
  GConst.IS_SPANBATTLE = false;
});

it('follows a place on the own maps, but not from a map between servers', () => {
  followChatLink(`event:position,${HERE}`);
  expect(follow.mock.calls).toEqual([[HERE]]);
  GConst.IS_SPANBATTLE = true;
  followChatLink(`event:position,${HERE}`);
  expect([follow.mock.calls.length, tip.mock.calls]).toEqual([1, [['跨服期间无法传送']]]);
});

it('leads to where servers meet before it follows a place there', () => {
  followChatLink(`event:position,${MEETING}`);
  expect([lead.mock.calls, follow.mock.calls]).toEqual([[[190, 5, 6]], []]);
  Object.assign(BaseSceneManager, { isLoaded: true, hasOwnInfo: true });
  GConst.curSceneId = 190;
  journey.arrive();
  GConst.IS_SPANBATTLE = true;
  followChatLink(`event:position,${MEETING}`);
  expect([lead.mock.calls.length, follow.mock.calls]).toEqual([1, [[MEETING], [MEETING]]]);
});
