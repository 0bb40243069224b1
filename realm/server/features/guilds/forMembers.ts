import type { Commands } from '../../../../src/net/Commands';
import type { Client } from '../../base/Client';
import type { Role } from '../../base/records';
import type { Game } from '../../world/Game';
import type { Guild } from './Guild';

type Answer = (client: Client, role: Role, guild: Guild) => number | undefined;

/** Answers requests of who is in a guild; others get the code that says so, or nothing. */
export const forMembers =
  (game: Game) =>
  (command: Commands, outside: number | undefined, run: Answer): void =>
    game.answer(command, (client, role) => (role.guild ? run(client, role, role.guild) : outside));
