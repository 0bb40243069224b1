/*
 * Checks the path of data through the network code: values go into a buffer and come out again,
 * frames survive being cut anywhere, and the socket client hands them to handlers. A fake socket
 * takes the place of the browser's, and a test plays the server by calling the handlers of
 * FakeSocket.last. CSSocket.ins() is shared between tests, so the one with broken frames closes
 * its connection and puts the log level back before the next one connects.
 */
import { expect, test, vi } from 'vitest';
import { Logger, LogLevel } from '../core/Logger';
import { Observer } from '../core/Observer';
import { setSocketMaker } from '../engine';
import { BaseService } from './BaseService';
import { BaseVO } from './BaseVO';
import { FrameReader, FrameWriter } from './Codec';
import { Commands } from './Commands';
import { CSSocket, SOCKET_CLOSE, SOCKET_ERROR } from './CSSocket';
import { GameByteArray } from './GameByteArray';

/** Replaces the browser's socket. A test calls its handlers in place of the server. */
class FakeSocket {
  static last: FakeSocket;
  sent: Uint8Array[] = [];
  closed = false;
  onopen = () => {};
  onclose = () => {};
  onerror = () => {};
  onmessage: (event: { data: unknown }) => void = () => {};

  constructor(readonly address: string) {
    FakeSocket.last = this;
  }

  send(bytes: Uint8Array): void {
    this.sent.push(bytes.slice());
  }

  close(): void {
    this.closed = true;
    // As in a browser, the close event comes only after close() has returned. The handler is
    // looked up at that moment, so one that was replaced in between counts.
    queueMicrotask(() => this.onclose());
  }
}
setSocketMaker((address) => new FakeSocket(address) as unknown as WebSocket);

/** The frame of a command whose payload is a text. */
const frameOf = (command: number, text?: string) =>
  new FrameWriter()
    .write(command, text === undefined ? null : new GameByteArray().writeUTFString(text))!
    .slice();

function join(...parts: Uint8Array[]): Uint8Array {
  const whole = new Uint8Array(parts.reduce((length, part) => length + part.length, 0));
  let at = 0;
  for (const part of parts) {
    whole.set(part, at);
    at += part.length;
  }
  return whole;
}

// The values lie where signed and unsigned reading differ: 250 read as a signed byte would be -6,
// and 65000 as a signed 16-bit number -536.
test('the buffer writes and reads all kinds of values, and reads nothing past its end', () => {
  const bytes = new GameByteArray();
  bytes
    .writeByte(-2)
    .writeUint8(250)
    .writeInt16(-300)
    .writeUint16(65000)
    .writeInt32(-7)
    .writeUint32(4_000_000_000);
  bytes.writeUTFString('名字x');
  bytes.pos = 0;
  expect([bytes.readByte(), bytes.readUint8(), bytes.readInt16(), bytes.readUint16()]).toEqual([
    -2, 250, -300, 65000,
  ]);
  expect([bytes.readInt32(), bytes.readUint32(), bytes.readUTFString()]).toEqual([
    -7,
    4_000_000_000,
    '名字x',
  ]);
  expect(bytes.bytesAvailable).toBe(0);
  expect(() => bytes.readUint8()).toThrow(RangeError);
});

test('the buffer keeps its content when it grows', () => {
  const bytes = new GameByteArray();
  for (let i = 0; i < 500; i++) bytes.writeUint32(i).writeUint16(i);
  bytes.pos = 0;
  for (let i = 0; i < 500; i++) expect([bytes.readUint32(), bytes.readUint16()]).toEqual([i, i]);
});

test('frames are read correctly wherever the stream is cut into pieces', () => {
  const stream = join(frameOf(1200, 'a'), frameOf(1201), frameOf(1300, '汉字'));
  // With second equal to first, the middle piece is empty and the stream comes in two parts.
  // Otherwise up to five bytes lie between two cuts, so a frame can be spread over three pushes.
  for (let first = 0; first <= stream.length; first++) {
    for (const second of [first, Math.min(first + 5, stream.length)]) {
      const reader = new FrameReader();
      const got: [number, string][] = [];
      const take = (command: number, payload: GameByteArray) =>
        got.push([command, payload.bytesAvailable > 0 ? payload.readUTFString() : '']);
      for (const part of [stream.slice(0, first), stream.slice(first, second), stream.slice(second)])
        reader.push(part, take);
      expect(got).toEqual([
        [1200, 'a'],
        [1201, ''],
        [1300, '汉字'],
      ]);
    }
  }
});

test('100,000 broken frames, cut anywhere, stop neither the client nor the good frames after them', () => {
  Logger.Level = LogLevel.Error + 1;
  vi.stubGlobal('reportError', () => {});
  const socket = CSSocket.ins();
  let good = 0;
  CSSocket.regist(4001, (_command, payload) => (good += payload.readUint8()), {});
  // This handler reads a list of texts, which the broken frames rarely contain.
  CSSocket.regist(
    4002,
    (_command, payload) => payload.readList(payload.readInt32(), () => payload.readUTFString()),
    {},
  );
  const probe = new FrameWriter().write(4001, new GameByteArray().writeUint8(1))!.slice();
  let seed = 1;
  // The fixed seed gives the same frames in each run. The first call makes the seed 48271, so
  // random(24) returns 7 and the first body has 7 bytes. The products stay far below 2^53 and are
  // therefore exact.
  const random = (below: number) => (seed = (seed * 48271) % 2147483647) % below;
  const connect = () => {
    socket.connect('h', 1);
    FakeSocket.last.onopen();
  };
  const body = new GameByteArray();
  let lost = 0;
  for (let round = 0; round < 100_000; round++) {
    if (!socket.connected) connect();
    body.clear();
    // About three bytes in four are zero, so the counts and lengths read from them are often small
    // and the handler gets further into the body.
    for (let left = random(24); left > 0; left--) body.writeUint8(random(4) === 0 ? random(256) : 0);
    const frame = new FrameWriter().write(4002, body)!;
    const bytes = join(frame, probe);
    const isHeadBroken = round % 8 === 0;
    // The mask is 1 to 255, never 0, so the chosen byte really changes.
    if (isHeadBroken) bytes[random(6)] ^= 1 + random(255);
    const cut = round % (bytes.length + 1);
    const before = good;
    const line = FakeSocket.last;
    // slice() gives each part a buffer of its own. With subarray() they would share one, and
    // part.buffer would hold the whole stream.
    for (const part of [bytes.slice(0, cut), bytes.slice(cut)]) line.onmessage({ data: part.buffer });
    if (!isHeadBroken) {
      lost += before + 1 - good;
      continue;
    }
    // With a wrong length, the reader can't find the next frame. A new connection must work again.
    socket.close();
    connect();
    const again = good;
    FakeSocket.last.onmessage({ data: probe.slice().buffer });
    lost += again + 1 - good;
  }
  expect(lost).toBe(0);
  socket.close();
  vi.unstubAllGlobals();
  Logger.Level = LogLevel.Debug;
});

test('a service sends its command as a frame; without a connection nothing is sent; an old connection is ignored', async () => {
  class Service extends BaseService {
    ask(): void {
      this.sendToServer(Commands.C1200, this.getBytes().writeUint8(1).writeUint16(2));
    }
  }
  const heard: string[] = [];
  Observer.ins().register(SOCKET_CLOSE, heard, () => heard.push('close'));
  Observer.ins().register(SOCKET_ERROR, heard, () => heard.push('error'));
  const socket = CSSocket.ins();
  socket.connect('one', 1);
  const first = FakeSocket.last;
  Service.ins().ask();
  first.onopen();
  Service.ins().ask();
  // Three bytes of payload and seven around them. The first ask() came before onopen and has left
  // nothing behind, not even a delayed frame.
  expect(first.sent.map((bytes) => bytes.length)).toEqual([10]);
  new FrameReader().push(first.sent[0], (command, payload) => {
    expect([command, payload.readUint8(), payload.readUint16(), payload.bytesAvailable]).toEqual([
      1200, 1, 2, 0,
    ]);
  });
  socket.connect('one', 1);
  expect(FakeSocket.last).toBe(first);
  socket.connect('two', 2);
  expect([first.closed, socket.connected, FakeSocket.last.address]).toEqual([true, false, 'ws://two:2']);
  // Lets the queued onclose of the first socket run. Nothing is heard of it, because that socket
  // has been replaced; the close of the current one is announced, although it never opened.
  await Promise.resolve();
  expect(heard).toEqual([]);
  FakeSocket.last.onclose();
  expect(heard).toEqual(['close']);
});

test('a record takes values for its fields in either spelling, and nothing else', () => {
  class PlayerRecord extends BaseVO {
    level = 0;
    mapName = '';
    later: unknown = null;
  }
  const record = new PlayerRecord();
  // JSON.parse makes __proto__ an ordinary own key, which an object literal would not. Level fills
  // level, later keeps its null, parse stays a method, and the 9 reaches nothing.
  record.parse(
    JSON.parse('{"Level":3,"mapName":"x","later":1,"parse":1,"constructor":2,"__proto__":{"level":9}}'),
  );
  expect([record.level, record.mapName, record.later, typeof record.parse]).toEqual([
    3,
    'x',
    null,
    'function',
  ]);
});
