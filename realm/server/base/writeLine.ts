/*
 * Appends the speaker, the text and the guild to a message in one fixed order, so that the
 * channels share a layout; the level comes last, behind the post.
 */
import type { GameByteArray } from '../../../src/net/GameByteArray';
import type { Role } from './records';

type Speaker = Pick<Role, 'id' | 'name' | 'job' | 'sex' | 'level'>;

/** A chat line as every channel brings it. */
export function writeLine(
  bytes: GameByteArray,
  { id, name, job, sex, level }: Speaker,
  text: string,
  guild = '',
  post = 0,
): GameByteArray {
  bytes.writeUint32(id).writeUTFString(name).writeByte(job).writeByte(sex).writeByte(0);
  return bytes.writeUTFString(text).writeByte(0).writeUTFString(guild).writeByte(post).writeUint16(level);
}
