import { GameByteArray } from './GameByteArray';
import { settings } from './settings';

/**
 * A command travels in a frame:
 * - 2 bytes: the length of the whole frame
 * - 4 bytes: the number of the command
 * - 1 byte that is always 0
 * - the payload
 *
 * The first 6 bytes are scrambled with a key.
 */
const SCRAMBLED_BYTES = 6;
const HEAD_BYTES = 7;
const LONGEST_FRAME = 0xffff;

function headKey(): Uint8Array {
  return new TextEncoder().encode(settings.orgKey);
}

/** Thrown when the connection brings bytes that can't be a frame. */
export class FrameError extends Error {}

/** Splits the bytes of a connection into frames. A frame may arrive in several pieces. */
export class FrameReader {
  /** Received bytes. Those from `start` to `end` aren't read yet. */
  private bytes = new Uint8Array(4096);
  private start = 0;
  private end = 0;
  /** The buffer that `onFrame` gets. All frames use the same one. */
  private readonly payload = new GameByteArray();
  private readonly key = headKey();

  /**
   * Adds received bytes and calls `onFrame` for each frame that is complete now. `onFrame` must read the payload before
   * it returns. Throws a `FrameError` if a frame has an impossible length.
   */
  push(data: ArrayBuffer | Uint8Array, onFrame: (command: number, payload: GameByteArray) => void): void {
    this.append(data instanceof ArrayBuffer ? new Uint8Array(data) : data);
    while (this.end - this.start >= SCRAMBLED_BYTES) {
      const { bytes, start } = this;
      const length = this.readLength();
      if (length < SCRAMBLED_BYTES) {
        this.reset();
        throw new FrameError(`a frame can't be ${length} bytes long`);
      }
      if (this.end - start < length) return;
      const command = this.readCommand();
      // Remove the frame before its handler runs, because the handler may reset this reader.
      this.start += length;
      this.payload.clear();
      if (length > HEAD_BYTES)
        this.payload.writeArrayBuffer(bytes.subarray(start + HEAD_BYTES, start + length));
      this.payload.pos = 0;
      onFrame(command, this.payload);
    }
  }

  /** Forgets the bytes of an unfinished frame. Call this before a new connection begins. */
  reset(): void {
    this.start = 0;
    this.end = 0;
  }

  /** Reads the length of the next frame. */
  private readLength(): number {
    const { bytes, start, key } = this;
    return (bytes[start] ^ key[0]) | ((bytes[start + 1] ^ key[1]) << 8);
  }

  /** Reads the command of the next frame. */
  private readCommand(): number {
    const { bytes, start, key } = this;
    const command =
      (bytes[start + 2] ^ key[2]) |
      ((bytes[start + 3] ^ key[3]) << 8) |
      ((bytes[start + 4] ^ key[4]) << 16) |
      ((bytes[start + 5] ^ key[5]) << 24);
    // Makes the number positive if the highest bit is set.
    return command >>> 0;
  }

  private append(data: Uint8Array): void {
    if (this.end + data.length > this.bytes.length) this.makeRoom(data.length);
    this.bytes.set(data, this.end);
    this.end += data.length;
  }

  /** Moves the unread bytes to the beginning of the buffer, and takes a larger buffer if that isn't enough. */
  private makeRoom(added: number): void {
    const unread = this.end - this.start;
    const needed = unread + added;
    const isTooSmall = needed > this.bytes.length;
    const target = isTooSmall ? new Uint8Array(Math.max(needed, this.bytes.length * 2)) : this.bytes;
    target.set(this.bytes.subarray(this.start, this.end));
    this.bytes = target;
    this.start = 0;
    this.end = unread;
  }
}

/** Builds the frames in which commands are sent. */
export class FrameWriter {
  private readonly frame = new GameByteArray();
  private readonly key = headKey();

  /**
   * Returns the frame of a command; null if the payload is too long for a frame. All frames use the same buffer, so
   * send one before you write the next.
   */
  write(command: number, payload?: GameByteArray | null): Uint8Array<ArrayBuffer> | null {
    const length = HEAD_BYTES + (payload?.length ?? 0);
    if (length > LONGEST_FRAME) return null;
    const frame = this.frame.clear().writeUint16(length).writeUint32(command);
    const head = frame.buffer;
    for (let i = 0; i < SCRAMBLED_BYTES; i++) head[i] ^= this.key[i];
    frame.writeUint8(0);
    if (payload) frame.writeArrayBuffer(payload.buffer);
    return frame.buffer;
  }
}
