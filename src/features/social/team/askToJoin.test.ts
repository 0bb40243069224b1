/*
 * Checks which of two things happens after a player accepts a team's message in the chat: a
 * request to join goes out, or he travels to another map. The table tries both types of team on
 * both kinds of map, and the last test starts from the raw text of a link.
 */
import { expect, it, vi } from 'vitest';
import { recordRequests, serveTables } from '../../../../tests/items';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { Commands } from '../../../net/Commands';
import { Question } from '../../../net/Question';
import { SceneService } from '../../../world/SceneService';
import { followChatLink } from '../../chat/chatLinks';
import { askToJoin } from './askToJoin';
import { contribute } from './contribute';

const goal = (id: number, type: number) => ({ id, type, name: '', maxLimit: 6, needValue: 0, entry: 12 });
const meetingMap = { entry: GConst.SCENE_TEAM_TOWER_JIJIE, repopX: 1, repopY: 1 };
serveTables({
  TeamCfg: { 1: goal(1, 1), 2: goal(2, 2) },
  WorldMapInfo: { [GConst.SCENE_TEAM_TOWER_JIJIE]: meetingMap },
  Lang: {},
});
vi.spyOn(ViewOpenManager.ins(), 'isOpenByStyle').mockReturnValue(true);
const requests = recordRequests();
const travels = vi.spyOn(SceneService.ins(), 'goOtherMap').mockReturnValue(true);
// Presses the first button at once, so `join` has already run when `askToJoin` returns and the
// calls can be counted directly.
vi.spyOn(notices, 'choose').mockImplementation((_text, _owner, { run }) => run());

it.each([
  ['asks to join an ordinary team on the own server', 1, false, [1, 0]],
  ['does nothing for an ordinary team on a shared map', 1, true, [0, 0]],
  ['travels to the meeting map for a team of the tower on the own server', 2, false, [0, 1]],
  ['asks to join a team of the tower on a shared map', 2, true, [1, 0]],
])('%s', (_title, type, isOnSharedMap, expected) => {
  requests.clear();
  Question.forgetAll();
  travels.mockClear();
  GConst.IS_SPANBATTLE = isOnSharedMap;
  askToJoin({ leader: 5, name: 'p5', type, team: 9 });
  // Reset before the check, because a failed `expect` throws and would leave the flag set for the
  // next test.
  GConst.IS_SPANBATTLE = false;
  expect([requests.to(Commands.C1832).length, travels.mock.calls.length]).toEqual(expected);
});

it('joins the right team when the name in the link contains commas', () => {
  contribute();
  requests.clear();
  Question.forgetAll();
  // The last two fields are type 1 and team 7, so the name is `Bob,1,99`. Reading from the front
  // would give team 99.
  followChatLink('event:jointeam,5,Bob,1,99,1,7');
  expect(requests.to(Commands.C1832)).toEqual([[7, 0, 0, 0]]);
});
