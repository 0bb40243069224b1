import { Commands } from '../../../src/net/Commands';
import { ranks as levels, RankTask, rankTasks } from '../../content/features/ranks';
import type { Amount, Creature } from '../../content/tables/rows';
import type { Client } from '../base/Client';
import type { Role } from '../base/records';
import { isBoss } from '../world/Combat';
import type { Feature, Game } from '../world/Game';
import { giveOrSay } from './giveOrSay';
import { whenKillCounts } from './whenKillCounts';

declare module '../base/records' {
  interface Role {
    ranks: {
      /** Number of killed bosses. */
      kills: number;
      /** The claimed rewards: the VIP level, and the kind of the task or `GIFT`. */
      taken: [level: number, kind: number][];
    };
  }
}

/** Answers to a claim. */
const DONE = '1';
const REFUSED = '0';
/** Used in place of a task's kind: means the gift of the VIP level itself. */
const GIFT = 0;
const TOP_LEVEL = levels.length - 1;

/** VIP levels. The player reaches the next one when he has claimed the rewards of all its tasks. */
export const ranks: Feature = {
  fields: () => ({ ranks: { kills: 0, taken: [] } }),

  start(game) {
    game.on(Commands.C1960, tellState);
    game.on(Commands.C1961, (client) => raiseLevel(game, client), tellState);
    addClaim(game, Commands.C1962, claimGift);
    addClaim(game, Commands.C1963, claimTask);
    game.when('recharge', tellState);
    whenKillCounts(game, countBoss);
  },
};

const levelOf = ({ looks }: Role): number => looks.viplevel ?? 0;

/** The player's progress in each kind of task. */
const PROGRESS: Record<number, (role: Role) => number> = {
  [RankTask.level]: ({ level }) => level,
  [RankTask.recharged]: ({ recharged }) => Math.floor(recharged.total / 100),
  [RankTask.kills]: ({ ranks }) => ranks.kills,
  [RankTask.strengthened]: ({ strengthened }) =>
    Object.values(strengthened).reduce((sum, level) => sum + level, 0),
};

function tellState(client: Client): void {
  const { role } = client;
  if (!role) return;
  const kinds = [RankTask.recharged, RankTask.kills, RankTask.strengthened];
  client.sendJson(Commands.C1960, {
    vipLevel: levelOf(role),
    task: kinds.map((kind) => [kind, PROGRESS[kind](role)]),
    cashNum: role.recharged.total,
    data: role.ranks.taken,
  });
}

function countBoss(client: Client, killed: Creature): void {
  if (!client.role || !isBoss(killed)) return;
  client.role.ranks.kills++;
  tellState(client);
}

function raiseLevel(game: Game, client: Client): void {
  const { role } = client;
  if (!role) return;
  const next = levelOf(role) + 1;
  const tasks = rankTasks.filter(({ rank }) => rank === next);
  if (next > TOP_LEVEL || !tasks.every(({ kind }) => hasClaimed(role, next, kind))) return;
  role.looks.viplevel = next;
  game.world.tellLooks(client);
}

// Claiming the rewards of VIP levels

/** Answers a claim with the text that `claim` returns. `id` is the number in the request. */
function addClaim(
  game: Game,
  command: Commands,
  claim: (client: Client, role: Role, id: number) => string,
): void {
  game.on(command, (client, payload) => {
    if (!client.role) return;
    const result = claim(client, client.role, payload.readInt32());
    client.send(command, (bytes) => bytes.writeUTFString(result));
    tellState(client);
  });
}

const hasClaimed = ({ ranks }: Role, level: number, kind: number): boolean =>
  ranks.taken.some(([takenLevel, takenKind]) => takenLevel === level && takenKind === kind);

/** Claims the gift of a VIP level that the player has reached. */
function claimGift(client: Client, role: Role, level: number): string {
  if (level < 1 || level > levelOf(role)) return REFUSED;
  return giveOnce(client, role, [level, GIFT], levels[level]?.gift ?? []);
}

/** Claims the reward of a task for the next VIP level. */
function claimTask(client: Client, role: Role, id: number): string {
  const task = rankTasks.find((one) => one.id === id);
  if (task?.rank !== levelOf(role) + 1 || PROGRESS[task.kind](role) < task.need) return REFUSED;
  return giveOnce(client, role, [task.rank, task.kind], [task.reward]);
}

function giveOnce(
  client: Client,
  role: Role,
  [level, kind]: [level: number, kind: number],
  reward: readonly Amount[],
): string {
  if (hasClaimed(role, level, kind) || !giveOrSay(client, reward)) return REFUSED;
  role.ranks.taken.push([level, kind]);
  return DONE;
}
