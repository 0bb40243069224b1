/*
 * Feeds faked server answers through the service into the shared model, then checks what the
 * window, the tips and the registered way out make of it. Both tests use the same service and
 * model, so values that one test sets are still there in the next.
 */
import { expect, it, vi } from 'vitest';
import { bindCells, receive, recordRequests, serveTables } from '../../../../tests/items';
import { CopyType } from '../../../core/enums';
import { notices } from '../../../core/notices';
import { RoleModel } from '../../../model/role/RoleModel';
import { Commands } from '../../../net/Commands';
import { copyKinds } from '../../../ui/copies/copyKinds';
import { BossHomeService } from './BossHomeService';
import { BossHomeView } from './BossHomeView';
import { contribute } from './contribute';

const text = (des: string) => ({ des });
serveTables({
  Lang: {
    color_tip: text('{0} {1}'),
    kill_num: text('已讨伐 {0}'),
    bossHome_2133_2: text('需{0}转'),
    bossHome_2133_3: text('需{0}位'),
  },
});
bindCells('BossHome');
// Creating the service registers its handlers. The contribution below only adds a factory for it,
// and nothing here runs that factory.
BossHomeService.ins();
contribute();
const sent = recordRequests();

it('shows the conditions for entering, and tells the player why he may not enter', () => {
  const tip = vi.spyOn(notices, 'tip').mockReturnValue();
  const window = new BossHomeView();
  RoleModel.ins().info.zslevel = 1;
  window.show();
  const sendKills = (daily_kills: number) =>
    receive(Commands.C2135, (bytes) =>
      bytes.writeUTFString(
        JSON.stringify({ daily_kills, remain_times: 1, total_times: 10, metempsychosis_limit: 2 }),
      ),
    );
  const shown = () => [window.view.m_txtLevel.text, window.view.m_txtCond.text];
  sendKills(9);
  expect(shown()).toEqual(['#FF2222 2转', '#FF2222 已讨伐 9/10']);
  sendKills(14);
  expect(shown()[1]).toBe('#00FF00 已讨伐 10/10');
  // Codes 2 and 3 take their numbers from the last conditions, 2 and 10. Code 9 has no text in the
  // table, so it gives no tip.
  for (const code of [2, 3, 9]) receive(Commands.C2133, (bytes) => bytes.writeByte(code));
  expect(tip.mock.calls).toEqual([['需2转'], ['需10位']]);
});

it('asks before the player leaves only while bosses are alive', () => {
  const choose = vi.spyOn(notices, 'choose').mockReturnValue();
  const quit = () => copyKinds.get(CopyType.BossHome).wayOut?.()?.quit();
  // With 2 bosses alive the question comes first. Its mock never runs the callback, so no request
  // goes out.
  receive(Commands.C2136, (bytes) => bytes.writeInt32(2));
  quit();
  expect([choose.mock.calls.length, sent.to(Commands.C2134).length]).toEqual([1, 0]);
  receive(Commands.C2136, (bytes) => bytes.writeInt32(0));
  quit();
  expect(sent.to(Commands.C2134)).toHaveLength(1);
});
