import { Commands } from '../../../src/net/Commands';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import type { Client } from '../base/Client';
import { readMessage, writeChatLine, writeGmAnswer } from '../base/chatLine';
import type { Role } from '../base/records';
import { looksOf, recordOf } from '../base/roles';
import type { Feature, Game } from '../world/Game';
import { whisperToStranger } from './acquaintances';

/** The chat channel that only players on the same map receive. */
const NEARBY = Commands.C1750;
const WORLD = Commands.C1751;
// The features of teams and guilds register who receives these channels.
const TEAM = Commands.C1752;
const GUILD = Commands.C1753;

/** A command of game masters: its word, then numbers, such as `gm_run_add_items_12001_5`. */
const GM_LINE = /^gm_run_([A-Za-z]+(?:_[a-z]+)?)((?:_-?\d+)*)$/;
/** The largest number that a command can have. The messages to the client have no room for larger ones. */
const LARGEST_NUMBER = 0xffffffff;

/** Everybody who receives a message on a channel. */
function receiversOf(game: Game, channel: Commands, speaker: Role): readonly Client[] {
  const findReceivers = game.chatReceivers.get(channel);
  if (findReceivers) return findReceivers(speaker);
  const all = [...game.players()].flatMap(({ id }) => game.clientOf(id) ?? []);
  if (channel !== NEARBY) return all;
  const room = game.clientOf(speaker.id)?.room;
  return all.filter((one) => one.role?.sceneid === speaker.sceneid && one.room === room);
}

/** Sends a player's message to all receivers. A text that begins with `gm_` is a command of game masters. */
function speak(game: Game, client: Client, channel: Commands, payload: GameByteArray): void {
  const text = readMessage(payload);
  const { role } = client;
  if (!role) return;
  if (text.startsWith('gm_')) {
    if (game.gm) runGmLine(game, client, text);
    return;
  }
  // A pat has an empty text. After it comes the id of the patted player.
  const pattedId = payload.bytesAvailable >= 4 ? payload.readInt32() : 0;
  const pattedName = pattedId > 0 ? game.combat.nameOf(pattedId) : '';
  const { faction, guildrank } = recordOf(role);
  for (const receiver of receiversOf(game, channel, role)) {
    receiver.send(channel, (bytes) => {
      writeChatLine(bytes, role, text, `${faction ?? ''}`, Number(guildrank ?? 0));
      if (pattedId > 0) bytes.writeUint32(pattedId).writeUTFString(pattedName);
    });
  }
}

/** Sends a message to one player. Both of them see it, each with the name of the other. */
function whisper(game: Game, client: Client, targetId: number, text: string): void {
  const { role } = client;
  const target = game.clientOf(targetId);
  if (!target) whisperToStranger(game, client, targetId, text);
  if (!role || !target) return;
  for (const receiver of [client, target]) {
    receiver.send(Commands.C1757, (bytes) => {
      bytes.writeUint32(role.id);
      const other = receiver === client ? (target.role ?? role) : role;
      writeChatLine(bytes, other, text, `${looksOf(other).faction ?? ''}`)
        .writeByte(1)
        .writeUint32(0);
    });
  }
}

/**
 * Runs a command of game masters. If a number is missing or too large, or the command doesn't exist, the chat shows how to
 * use it.
 */
function runGmLine(game: Game, client: Client, text: string): void {
  const line = GM_LINE.exec(text);
  const { role } = client;
  if (!line || !role) return;
  const [, word, numberText] = line;
  const numbers = numberText.split('_').slice(1).map(Number);
  const command = game.gmCommands.get(word);
  // Numbers in brackets may be left out, so they don't count here.
  const needed = command?.usage.match(/_[A-Z]+/g)?.length ?? 0;
  const isPossible = numbers.every((number) => Math.abs(number) <= LARGEST_NUMBER);
  if (!command || numbers.length < needed || !isPossible) {
    const { usage, does } = command ?? { usage: 'help', does: 'lists all commands' };
    client.send(Commands.C1751, (bytes) => writeGmAnswer(bytes, role, `${usage}: ${does}`));
    return;
  }
  command.run({ client, role, game }, ...numbers);
}

/** The chat, and the commands of game masters, who enter them as messages. */
export const chat: Feature = {
  start(game) {
    for (const channel of [NEARBY, WORLD, TEAM, GUILD])
      game.on(channel, (client, payload) => speak(game, client, channel, payload));
    game.on(Commands.C1757, (client, payload) =>
      whisper(game, client, payload.readUint32(), readMessage(payload)),
    );
  },
};
