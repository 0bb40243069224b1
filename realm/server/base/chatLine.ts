import type { GameByteArray } from '../../../src/net/GameByteArray';
import type { Role } from './records';

type Speaker = Pick<Role, 'id' | 'name' | 'job' | 'sex' | 'level'> & {
  viplevel?: number;
  /** Players have their rank among their looks. */
  looks?: { viplevel?: number };
  userType?: number;
};

/** Kind of speakers whose names are written in changing colours. */
const GAME_MASTER = 2;

/** An answer to a game master's line, under his name. */
export const writeGmAnswer = (bytes: GameByteArray, master: Role, text: string): GameByteArray =>
  writeChatLine(bytes, { ...master, userType: GAME_MASTER }, text);

/** A chat line as every channel brings it. */
export function writeChatLine(
  bytes: GameByteArray,
  { id, name, job, sex, level, looks, viplevel = looks?.viplevel ?? 0, userType = 0 }: Speaker,
  text: string,
  guild = '',
  post = 0,
): GameByteArray {
  bytes.writeUint32(id).writeUTFString(name).writeByte(job).writeByte(sex).writeByte(userType);
  bytes.writeUTFString(text).writeByte(viplevel).writeUTFString(guild);
  return bytes.writeByte(post).writeUint16(level);
}
