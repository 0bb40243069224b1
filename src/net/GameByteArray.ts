const encoder = new TextEncoder();
const decoder = new TextDecoder();
/** Size of a new buffer, in bytes. It grows when more is written. */
const START_SIZE = 64;
/** The length of a string is written as a 16-bit number. */
const LONGEST_STRING = 0xffff;

/**
 * A buffer for writing and reading the payload of a command. Numbers are little-endian. A string is written as its
 * length in bytes, followed by its UTF-8 bytes. Reading past the end throws a RangeError.
 */
export class GameByteArray {
  /** Where the next value is read or written. */
  pos = 0;

  private bytes: Uint8Array<ArrayBuffer>;
  private view: DataView;
  /** How many of the `bytes` belong to the payload. */
  private used = 0;

  constructor(content?: Uint8Array | ArrayBuffer) {
    const given = content instanceof ArrayBuffer ? new Uint8Array(content) : content;
    this.bytes = new Uint8Array(Math.max(given?.length ?? 0, START_SIZE));
    this.view = new DataView(this.bytes.buffer);
    if (given) {
      this.bytes.set(given);
      this.used = given.length;
    }
  }

  get length(): number {
    return this.used;
  }

  get bytesAvailable(): number {
    return this.used - this.pos;
  }

  /** All bytes of the payload, whatever `pos` is. They aren't copied, so the next write may change them. */
  get buffer(): Uint8Array<ArrayBuffer> {
    return this.bytes.subarray(0, this.used);
  }

  /** Removes the payload, so that the buffer can be used again. */
  clear(): this {
    this.pos = 0;
    this.used = 0;
    return this;
  }

  writeByte(value: number): this {
    const start = this.reserve(1);
    this.bytes[start] = value;
    return this;
  }

  writeUint8(value: number): this {
    return this.writeByte(value);
  }

  writeInt16(value: number): this {
    // `reserve` may replace `this.view`, so it can't be called inside the next line.
    const start = this.reserve(2);
    this.view.setInt16(start, value, true);
    return this;
  }

  writeUint16(value: number): this {
    return this.writeInt16(value);
  }

  writeInt32(value: number): this {
    // `reserve` may replace `this.view`, so it can't be called inside the next line.
    const start = this.reserve(4);
    this.view.setInt32(start, value, true);
    return this;
  }

  writeUint32(value: number): this {
    return this.writeInt32(value);
  }

  writeUTFString(text: string): this {
    const bytes = encoder.encode(text);
    if (bytes.length > LONGEST_STRING) throw new RangeError('string too long for a packet');
    this.writeUint16(bytes.length);
    return this.writeArrayBuffer(bytes);
  }

  /** Writes a text without its length. */
  writeUTFBytes(text: string): this {
    return this.writeArrayBuffer(encoder.encode(text));
  }

  writeArrayBuffer(block: Uint8Array | ArrayBuffer): this {
    const bytes = block instanceof ArrayBuffer ? new Uint8Array(block) : block;
    const start = this.reserve(bytes.length);
    this.bytes.set(bytes, start);
    return this;
  }

  readByte(): number {
    return this.view.getInt8(this.advance(1));
  }

  readUint8(): number {
    return this.bytes[this.advance(1)];
  }

  readInt16(): number {
    return this.view.getInt16(this.advance(2), true);
  }

  readUint16(): number {
    return this.view.getUint16(this.advance(2), true);
  }

  readInt32(): number {
    return this.view.getInt32(this.advance(4), true);
  }

  readUint32(): number {
    return this.view.getUint32(this.advance(4), true);
  }

  readUTFString(): string {
    const length = this.readUint16();
    const start = this.advance(length);
    return decoder.decode(this.bytes.subarray(start, start + length));
  }

  /** Reads a list: calls `read` once for each item, with the item's index. */
  readList<T>(count: number, read: (index: number) => T): T[] {
    // The list grows item by item, because a broken packet may contain a count of billions: `new Array(count)` would
    // fail.
    const list: T[] = [];
    while (list.length < count) list.push(read(list.length));
    return list;
  }

  /** Returns a copy of the next bytes. */
  readArrayBuffer(length: number): Uint8Array<ArrayBuffer> {
    const start = this.advance(length);
    return this.bytes.slice(start, start + length);
  }

  /** Moves `pos` over the next bytes, which are about to be read. Returns where they begin. */
  private advance(size: number): number {
    const start = this.pos;
    const end = start + size;
    if (end > this.used) throw new RangeError(`packet ends ${end - this.used} bytes early`);
    this.pos = end;
    return start;
  }

  /** Makes room for the next bytes, and moves `pos` over them. Returns where they begin. */
  private reserve(size: number): number {
    const start = this.pos;
    const end = start + size;
    if (end > this.bytes.length) {
      const larger = new Uint8Array(Math.max(end, this.bytes.length * 2));
      larger.set(this.bytes);
      this.bytes = larger;
      this.view = new DataView(larger.buffer);
    }
    this.pos = end;
    if (end > this.used) this.used = end;
    return start;
  }
}
