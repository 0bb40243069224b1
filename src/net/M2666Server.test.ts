/*
 * Checks how sub-commands are signed and sent, and how their answers reach handlers. All tests
 * share one server and one log, `heard`, which observers and handlers fill and which is emptied
 * before each test. Answers go straight into `receive`, so no connection is needed.
 */
import { md5 } from 'js-md5';
import { afterAll, beforeEach, expect, test, vi } from 'vitest';
import { operationEvents } from '../core/events/operationEvents';
import { GConst } from '../core/GConst';
import { type EventName, Observer } from '../core/Observer';
import { Commands } from './Commands';
import { CSSocket } from './CSSocket';
import { GameByteArray } from './GameByteArray';
import { M2666Server } from './M2666Server';
import { settings } from './settings';

const server = M2666Server.ins();
/** A log of all requests, events and handled answers. */
const heard: unknown[] = [];
const send = vi.spyOn(CSSocket.ins(), 'sendData');
afterAll(() => send.mockRestore());

/** Lets an answer of the server arrive. */
function reply(type: number, sub: number, text: string): void {
  const payload = new GameByteArray().writeUint32(type).writeUint32(sub).writeUTFString(text);
  // Writing has moved `pos` to the end, where the first read would throw a RangeError.
  payload.pos = 0;
  server.receive(Commands.C2040, payload);
}

const { REDBAGRAIN_DOWNTIME, ENCHANTING_ACTIVATION_UPDATE, DEBUG_DISPATCH, SHOWMESSAGE } = operationEvents;
for (const name of [REDBAGRAIN_DOWNTIME, ENCHANTING_ACTIVATION_UPDATE, DEBUG_DISPATCH, SHOWMESSAGE])
  Observer.ins().register(name as EventName<unknown[]>, heard, (...args) => heard.push([name, ...args]));

beforeEach(() => {
  heard.length = 0;
});

test.each([
  [3, '3'],
  [undefined, ''],
])('a request contains its text, %s, and a signature', (text, sent) => {
  send.mockImplementationOnce((_command, payload) => {
    const bytes = payload as GameByteArray;
    bytes.pos = 0;
    heard.push(bytes.readInt32(), bytes.readInt32(), bytes.readInt32());
    heard.push(bytes.readUTFString(), bytes.readUTFString());
    return true;
  });
  server.ask(29, 5, text);
  // The leading 0 is the server number. The number 3 travels as the text "3", and a missing text
  // as an empty one; the salt is appended before hashing.
  expect(heard).toEqual([0, 29, 5, sent, md5(sent + settings.signSalt)]);
});

// "{}" has 2 characters, fewer than the 5 that `receive` requires, so its handler gets null. The 8
// characters of "{"time"}" pass that check and reach `parseObject`.
test.each<[string, number, number, string, unknown[]]>([
  ['an object', 116, 14, '{"time":9}', [[REDBAGRAIN_DOWNTIME, 1, 9, 2]]],
  ['no object', 18, 3, '{}', []],
  ['a broken object', 18, 3, '{"time"}', []],
  ['an object that lacks a field', 70, 2, '{"index":2}', []],
  ['no text', 70, 3, '', [[ENCHANTING_ACTIVATION_UPDATE]]],
  ['the result of a lost match', 116, 11, '{"flag":0}', [[SHOWMESSAGE, 14, '您惜败了']]],
  ['another text than expected', 87, 1, '2', []],
  ['a type without a handler', 144, 1, '{"time":9}', []],
])('a reply with %s', (_name, type, sub, text, expected) => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  // Reset for each case, so that a change made by an earlier reply can't affect this one.
  GConst.opengm = false;
  reply(type, sub, text);
  expect([heard, GConst.opengm]).toEqual([expected, false]);
});

test('the number of open systems is split into flags; a handler can stand for a whole type', () => {
  let flags: number[] = [];
  Observer.ins().register(M2666Server.SYSTEMS_OPENED, heard, ({ ary }) => {
    flags = ary;
  });
  reply(16, 2, '5');
  // 5 is 101 in binary: bits 0 and 2 are set, and the list is filled up to 32 flags.
  expect(flags).toEqual([1, 0, 1, ...Array(29).fill(0)]);
  // A null sub-type is stored under "67/", which `receive` tries after "67/8".
  server.onReply(67, null, (text) => heard.push(text));
  reply(67, 8, '{}');
  expect(heard).toEqual(['{}']);
});
