import type { GameByteArray } from '../../../src/net/GameByteArray';
import type { Role } from './records';

/** The sender of a chat message: a player's role, or a record made for a computer player. */
type Speaker = Pick<Role, 'id' | 'name' | 'job' | 'sex' | 'level'> & {
  viplevel?: number;
  /** Roles have their VIP level here. */
  looks?: { viplevel?: number };
  userType?: number;
};

/** User type of game masters, whose names have changing colours. */
const GAME_MASTER = 2;

/**
 * Number of characters that a chat message can have. The client's fields take 60, but each item in the text becomes a long
 * link.
 */
const LONGEST_MESSAGE = 3000;

/** Reads a message that a player has written. */
export const readMessage = (payload: GameByteArray): string =>
  payload.readUTFString().slice(0, LONGEST_MESSAGE);

/** Writes the answer to a game master's command, with him as the sender. */
export const writeGmAnswer = (bytes: GameByteArray, master: Role, text: string): GameByteArray =>
  writeChatLine(bytes, { ...master, userType: GAME_MASTER }, text);

/** Writes a chat message in the form that all channels share. `post` is the sender's position in his guild. */
export function writeChatLine(
  bytes: GameByteArray,
  speaker: Speaker,
  text: string,
  guild = '',
  post = 0,
): GameByteArray {
  const { id, name, job, sex, level, looks, userType = 0 } = speaker;
  const vipLevel = speaker.viplevel ?? looks?.viplevel ?? 0;
  bytes.writeUint32(id).writeUTFString(name).writeByte(job).writeByte(sex).writeByte(userType);
  bytes.writeUTFString(text).writeByte(vipLevel).writeUTFString(guild);
  return bytes.writeByte(post).writeUint16(level);
}
