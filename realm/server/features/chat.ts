import { Commands } from '../../../src/net/Commands';
import type { Client } from '../base/Client';
import { writeChatLine, writeGmAnswer } from '../base/chatLine';
import type { Role } from '../base/records';
import { looksOf, recordOf } from '../base/roles';
import type { Feature, Game } from '../world/Game';
import { whisperToStranger } from './friends';

/** Those on the same map hear it. */
const NEARBY = Commands.C1750;

/** Who hears a line: his team or guild, who is on the same map, or everybody. */
function hearersOf(game: Game, command: Commands, role: Role): readonly Client[] {
  const inCircle = game.chatReceivers.get(command);
  if (inCircle) return inCircle(role);
  const all = [...game.players()].flatMap(({ id }) => game.clientOf(id) ?? []);
  const room = game.clientOf(role.id)?.room;
  return command === NEARBY
    ? all.filter((one) => one.role?.sceneid === role.sceneid && one.room === room)
    : all;
}

/** Chat on the open channels; the world channel also carries the lines of game masters. */
export const chat: Feature = {
  start(game) {
    for (const command of [NEARBY, Commands.C1751, Commands.C1752, Commands.C1753]) {
      game.on(command, (client, payload) => {
        const text = payload.readUTFString();
        const { role } = client;
        if (!role) return;
        if (text.startsWith('gm_')) {
          if (game.gm) runLine(game, client, text);
          return;
        }
        // Without words somebody is patted.
        const patted = payload.bytesAvailable >= 4 ? payload.readInt32() : 0;
        const whom = patted > 0 ? game.combat.nameOf(patted) : '';
        const { faction, guildrank } = recordOf(role);
        for (const hearer of hearersOf(game, command, role))
          hearer.send(command, (bytes) => {
            writeChatLine(bytes, role, text, `${faction ?? ''}`, Number(guildrank ?? 0));
            if (patted > 0) bytes.writeUint32(patted).writeUTFString(whom);
          });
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
      const other = one === client ? (target.role ?? role) : role;
      writeChatLine(bytes, other, text, `${looksOf(other).faction ?? ''}`)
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
  const known = game.gmCommands.get(line[1]);
  // Numbers that may be left out stand in brackets.
  const needed = known?.usage.match(/_[A-Z]+/g)?.length ?? 0;
  if (!known || numbers.length < needed) {
    const { usage, does } = known ?? { usage: 'help', does: 'says all lines' };
    client.send(Commands.C1751, (bytes) => writeGmAnswer(bytes, role, `${usage}: ${does}`));
    return;
  }
  known.run({ client, role, game }, ...numbers);
  game.roles.save();
}
