import { Commands } from '../../../src/net/Commands';
import { ranks as levels, RankTask, rankTasks } from '../../content/features/ranks';
import type { Amount } from '../../content/tables/rows';
import type { Client } from '../base/Client';
import type { Role } from '../base/records';
import { isBoss } from '../world/Combat';
import type { Feature } from '../world/Game';
import { giveOrSay } from './giveOrSay';

declare module '../base/records' {
  interface Role {
    /** Bosses killed, and what was taken: a rank, and 0 for its gift or the kind of its task. */
    ranks: { kills: number; taken: [rank: number, kind: number][] };
  }
}

const [DONE, REFUSED] = ['1', '0'];
const GIFT = 0;
const TOP = levels.length - 1;

const levelOf = ({ looks }: Role): number => looks.viplevel ?? 0;

const hasTaken = ({ ranks }: Role, rank: number, kind: number) =>
  ranks.taken.some(([one, other]) => one === rank && other === kind);

const COUNTS: Record<number, (role: Role) => number> = {
  [RankTask.level]: ({ level }) => level,
  [RankTask.recharged]: ({ recharged }) => Math.floor(recharged.total / 100),
  [RankTask.kills]: ({ ranks }) => ranks.kills,
  [RankTask.strengthened]: ({ strengthened }) =>
    Object.values(strengthened).reduce((sum, level) => sum + level, 0),
};

function tell(client: Client): void {
  const { role } = client;
  if (!role) return;
  client.sendJson(Commands.C1960, {
    vipLevel: levelOf(role),
    task: [RankTask.recharged, RankTask.kills, RankTask.strengthened].map((kind) => [
      kind,
      COUNTS[kind](role),
    ]),
    cashNum: role.recharged.total,
    data: role.ranks.taken,
  });
}

/** Takes something once, when it is due. */
function claim(client: Client, rank: number, kind: number, reward: readonly Amount[]): string {
  const { role } = client;
  if (!role || hasTaken(role, rank, kind) || !giveOrSay(client, reward)) return REFUSED;
  role.ranks.taken.push([rank, kind]);
  return DONE;
}

function claimTask(client: Client, role: Role, id: number): string {
  const task = rankTasks.find((one) => one.id === id);
  const isDue = task?.rank === levelOf(role) + 1 && COUNTS[task.kind](role) >= task.need;
  return isDue ? claim(client, task.rank, task.kind, [task.reward]) : REFUSED;
}

/** Ranks of players, to which tasks lead. */
export const ranks: Feature = {
  fields: () => ({ ranks: { kills: 0, taken: [] } }),

  start(game) {
    const answer = (command: Commands, run: (client: Client, role: Role, number: number) => string) =>
      game.answer(command, (client, role, payload) => {
        const result = run(client, role, payload.readInt32());
        client.send(command, (bytes) => bytes.writeUTFString(result));
        tell(client);
        return undefined;
      });
    game.on(Commands.C1960, tell);
    game.answer(Commands.C1961, (client, role) => {
      const next = levelOf(role) + 1;
      const steps = rankTasks.filter(({ rank }) => rank === next);
      if (next <= TOP && steps.every(({ kind }) => hasTaken(role, next, kind))) {
        role.looks.viplevel = next;
        game.world.tellLooks(client);
      }
      tell(client);
      return undefined;
    });
    answer(Commands.C1962, (client, role, rank) =>
      rank >= 1 && rank <= levelOf(role) ? claim(client, rank, GIFT, levels[rank]?.gift ?? []) : REFUSED,
    );
    answer(Commands.C1963, claimTask);
    game.when('recharge', tell);
    game.when('kill', (client, killed) => {
      if (!client.role || !isBoss(killed)) return;
      client.role.ranks.kills++;
      tell(client);
    });
  },
};
