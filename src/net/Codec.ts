import { GameByteArray } from './GameByteArray';
import { settings } from './settings';

const HEAD = 6;
/** The head, and the flag byte before the payload. */
const FULL_HEAD = 7;
const LONGEST_FRAME = 0xffff;

function headKey(): Uint8Array {
  return new TextEncoder().encode(settings.orgKey);
}

/** XORs the head of a frame with the key, which scrambles it and back. */
function scramble(bytes: Uint8Array, at: number, key: Uint8Array): void {
  for (let i = 0; i < HEAD; i++) bytes[at + i] ^= key[i];
}

export class FrameError extends Error {}

/**
 * Cuts what a connection brings into frames: length, command, a flag byte, payload. Bytes may come in any
 * pieces. One payload buffer serves all frames; whoever gets it reads it before returning.
 */
export class FrameReader {
  private bytes = new Uint8Array(4096);
  private start = 0;
  private end = 0;
  private readonly payload = new GameByteArray();
  private readonly key = headKey();

  /** Calls `onFrame` for every frame that is whole now. A length that can't be throws a FrameError. */
  push(data: ArrayBuffer | Uint8Array, onFrame: (command: number, payload: GameByteArray) => void): void {
    this.append(data instanceof ArrayBuffer ? new Uint8Array(data) : data);
    const { key } = this;
    while (this.end - this.start >= HEAD) {
      const { bytes, start } = this;
      const length = (bytes[start] ^ key[0]) | ((bytes[start + 1] ^ key[1]) << 8);
      if (length < HEAD) {
        this.reset();
        throw new FrameError(`a frame can't be ${length} bytes long`);
      }
      if (this.end - start < length) return;
      const command =
        ((bytes[start + 2] ^ key[2]) |
          ((bytes[start + 3] ^ key[3]) << 8) |
          ((bytes[start + 4] ^ key[4]) << 16) |
          ((bytes[start + 5] ^ key[5]) << 24)) >>>
        0;
      // Taken out before it is handled: a handler may close or reset this reader.
      this.start += length;
      this.payload.clear();
      if (length > FULL_HEAD)
        this.payload.writeArrayBuffer(bytes.subarray(start + FULL_HEAD, start + length));
      this.payload.pos = 0;
      onFrame(command, this.payload);
    }
  }

  /** Forgets what an old connection left unfinished. */
  reset(): void {
    this.start = this.end = 0;
  }

  private append(data: Uint8Array): void {
    const unread = this.end - this.start;
    if (this.end + data.length > this.bytes.length) {
      const target =
        unread + data.length > this.bytes.length
          ? new Uint8Array(Math.max(unread + data.length, this.bytes.length * 2))
          : this.bytes;
      target.set(this.bytes.subarray(this.start, this.end));
      this.bytes = target;
      this.start = 0;
      this.end = unread;
    }
    this.bytes.set(data, this.end);
    this.end += data.length;
  }
}

/** Builds frames, always in the same buffer: send one before the next is made. */
export class FrameWriter {
  private readonly frame = new GameByteArray();
  private readonly key = headKey();

  /** The frame of a command; nothing when the payload is too long for one. */
  write(command: number, payload?: GameByteArray | null): Uint8Array<ArrayBuffer> | null {
    const length = FULL_HEAD + (payload?.length ?? 0);
    if (length > LONGEST_FRAME) return null;
    const frame = this.frame.clear().writeUint16(length).writeUint32(command);
    scramble(frame.buffer, 0, this.key);
    frame.writeUint8(0);
    if (payload) frame.writeArrayBuffer(payload.buffer);
    return frame.buffer;
  }
}
