import { Commands } from '../../../src/net/Commands';
import type { Client } from '../base/Client';
import type { Role } from '../base/records';
import { recordOf } from '../base/roles';
import { writeLine } from '../base/writeLine';
import type { Feature, Game } from '../world/Game';
import { whisperToStranger } from './friends';

const GUILD_LINES = Commands.C1753;

/** What is said in a guild stays there. */
function tellGuild(game: Game, role: Role, text: string): void {
  const { guildid = 0, faction, guildrank } = recordOf(role);
  if (guildid === 0) return;
  for (const one of game.roles.all)
    if (recordOf(one).guildid === guildid)
      game
        .clientOf(one.id)
        ?.send(GUILD_LINES, (bytes) => writeLine(bytes, role, text, `${faction}`, Number(guildrank)));
}

/** Chat on the open channels; the world channel also carries the lines of game masters. */
export const chat: Feature = {
  start(game) {
    for (const command of [Commands.C1750, Commands.C1751, Commands.C1752, Commands.C1753]) {
      game.on(command, (client, payload) => {
        const text = payload.readUTFString();
        const { role } = client;
        if (!role) return;
        if (text.startsWith('gm_')) {
          if (game.gm) runLine(game, client, text);
          return;
        }
        if (command === GUILD_LINES) tellGuild(game, role, text);
        else game.tellAll(command, (bytes) => writeLine(bytes, role, text));
      });
    }
    game.on(Commands.C1757, (client, payload) =>
      whisper(game, client, payload.readUint32(), payload.readUTFString()),
    );
  },
};

/** A line for one player: both sides see it. */
function whisper(game: Game, client: Client, targetId: number, text: string): void {
  const { role } = client;
  const target = game.clientOf(targetId);
  if (!target) whisperToStranger(game, client, targetId, text);
  if (!role || !target) return;
  for (const one of [client, target])
    one.send(Commands.C1757, (bytes) => {
      bytes.writeUint32(role.id);
      writeLine(bytes, one === client ? (target.role ?? role) : role, text)
        .writeByte(1)
        .writeUint32(0);
    });
}

/** Runs a line of game masters: its word, and the numbers after it. */
function runLine(game: Game, client: Client, text: string): void {
  const line = /^gm_run_([A-Za-z]+(?:_[a-z]+)?)((?:_-?\d+)*)$/.exec(text);
  const { role } = client;
  if (!line || !role) return;
  const numbers = line[2].split('_').slice(1).map(Number);
  game.lines.get(line[1])?.run({ client, role, game }, ...numbers);
  game.roles.save();
}
