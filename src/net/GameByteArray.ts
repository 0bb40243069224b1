const encoder = new TextEncoder();
const decoder = new TextDecoder();
const SMALLEST = 64;
const LONGEST_STRING = 0xffff;

/**
 * A growing block of bytes that packets are written to and read from. Integers are little-endian; a string
 * is its length in bytes and then its UTF-8 bytes. Reading past the end throws a RangeError.
 */
export class GameByteArray {
  pos = 0;

  private bytes: Uint8Array<ArrayBuffer>;
  private view: DataView;
  private used = 0;

  constructor(content?: Uint8Array | ArrayBuffer) {
    const given = content instanceof ArrayBuffer ? new Uint8Array(content) : content;
    this.bytes = new Uint8Array(Math.max(given?.length ?? 0, SMALLEST));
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

  /** The bytes held, wherever the position stands. The next write may change them. */
  get buffer(): Uint8Array<ArrayBuffer> {
    return this.bytes.subarray(0, this.used);
  }

  clear(): this {
    this.pos = 0;
    this.used = 0;
    return this;
  }

  writeByte(value: number): this {
    const at = this.reserve(1);
    this.bytes[at] = value;
    return this;
  }

  writeUint8(value: number): this {
    return this.writeByte(value);
  }

  writeInt16(value: number): this {
    // Reserved first: growing brings a new view.
    const at = this.reserve(2);
    this.view.setInt16(at, value, true);
    return this;
  }

  writeUint16(value: number): this {
    return this.writeInt16(value);
  }

  writeInt32(value: number): this {
    // Reserved first: growing brings a new view.
    const at = this.reserve(4);
    this.view.setInt32(at, value, true);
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

  writeUTFBytes(text: string): this {
    return this.writeArrayBuffer(encoder.encode(text));
  }

  writeArrayBuffer(block: Uint8Array | ArrayBuffer): this {
    const bytes = block instanceof ArrayBuffer ? new Uint8Array(block) : block;
    const at = this.reserve(bytes.length);
    this.bytes.set(bytes, at);
    return this;
  }

  readByte(): number {
    return this.view.getInt8(this.take(1));
  }

  readUint8(): number {
    return this.bytes[this.take(1)];
  }

  readInt16(): number {
    return this.view.getInt16(this.take(2), true);
  }

  readUint16(): number {
    return this.view.getUint16(this.take(2), true);
  }

  readInt32(): number {
    return this.view.getInt32(this.take(4), true);
  }

  readUint32(): number {
    return this.view.getUint32(this.take(4), true);
  }

  readUTFString(): string {
    const length = this.readUint16();
    const at = this.take(length);
    return decoder.decode(this.bytes.subarray(at, at + length));
  }

  /** As many things as a count says. The list grows as they are read: a broken count costs no memory. */
  readList<T>(count: number, read: (place: number) => T): T[] {
    const list: T[] = [];
    while (list.length < count) list.push(read(list.length));
    return list;
  }

  /** The next bytes as a block of their own. */
  readArrayBuffer(length: number): Uint8Array<ArrayBuffer> {
    const at = this.take(length);
    return this.bytes.slice(at, at + length);
  }

  private take(size: number): number {
    const at = this.pos;
    if (at + size > this.used) throw new RangeError(`packet ends ${at + size - this.used} bytes early`);
    this.pos = at + size;
    return at;
  }

  private reserve(size: number): number {
    const at = this.pos;
    const end = at + size;
    if (end > this.bytes.length) {
      const larger = new Uint8Array(Math.max(end, this.bytes.length * 2));
      larger.set(this.bytes);
      this.bytes = larger;
      this.view = new DataView(larger.buffer);
    }
    this.pos = end;
    if (end > this.used) this.used = end;
    return at;
  }
}
