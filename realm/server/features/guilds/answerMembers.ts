import type { Commands } from '../../../../src/net/Commands';
import type { GameByteArray } from '../../../../src/net/GameByteArray';
import type { Client } from '../../base/Client';
import type { Role } from '../../base/records';
import type { Game } from '../../world/Game';
import type { Guild } from './Guild';

/** Answers a request of a guild's member. The returned code is sent; nothing is sent for `undefined`. */
type MemberAnswer = (client: Client, role: Role, guild: Guild, payload: GameByteArray) => number | undefined;

/** Answers a request of players who are in a guild. `notInGuild` is the answer to all others. */
export function answerMembers(
  game: Game,
  command: Commands,
  run: MemberAnswer,
  { notInGuild }: { notInGuild: number },
): void {
  game.answer(command, (client, role, payload) =>
    role.guild ? run(client, role, role.guild, payload) : notInGuild,
  );
}

/** Sends what a player asks for about his guild. Players without a guild get no answer. */
export function sendToMembers(
  game: Game,
  command: Commands,
  send: (client: Client, guild: Guild) => void,
): void {
  game.on(command, (client) => {
    const guild = client.role?.guild;
    if (guild) send(client, guild);
  });
}
