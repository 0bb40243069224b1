/*
 * Checks when a request is blocked and which request an answer is assigned to. `Shop` sends
 * through a mocked socket, `answer` plays the server, and `wait` moves the clock by hand, so the
 * time limits are tested without real delays. The shop and its questions live on from test to
 * test, which is why the clock jumps ahead before each one.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { notices } from '../core/notices';
import { Clock, Drawing, Pointer, Stage } from '../engine';
import { BaseService } from './BaseService';
import { CSSocket } from './CSSocket';
import { GameByteArray } from './GameByteArray';

const CLAIM = 9001;
/** Arrives after a claim, too. */
const LIST = 9002;
const RAISE = 9003;
const PLACE = 9004;

class Shop extends BaseService {
  readonly placing = this.question<string>(PLACE, 'anyNumber');

  constructor() {
    super();
    // Naming any answer replaces the default, which is the request's own command, so `CLAIM` must
    // be listed next to `LIST`.
    this.question(CLAIM, 'oncePerSubject', CLAIM, LIST);
    this.question(RAISE, 'oneAtATime');
  }

  claim = (reward: number) => this.sendToServer(CLAIM, this.getBytes().writeInt32(reward));
  raise = (item: number) => this.sendToServer(RAISE, this.getBytes().writeInt32(item));
  place = (name: string) => this.sendToServer(this.placing, undefined, name);
}

const shop = Shop.ins();
const send = vi.spyOn(CSSocket.ins(), 'sendData').mockReturnValue(true);
const tip = vi.spyOn(notices, 'tip');
const answer = (command: number) => CSSocket.doNotifyMsg(command, new GameByteArray());
const wait = (milliseconds: number) => Clock.step(milliseconds);

beforeEach(() => {
  // Longer than the 5000 ms for which an unanswered request blocks others, so nothing left by the
  // previous test is in the way.
  wait(6000);
  tip.mockClear();
});

it('sends one request for each subject, and allows the next one after its answer', () => {
  expect([shop.claim(1), shop.claim(1), shop.claim(2)]).toEqual([true, false, true]);
  answer(CLAIM);
  // The answer went to the oldest request, the claim of 1; the claim of 2 still waits.
  expect([shop.claim(1), shop.claim(2)]).toEqual([true, false]);
});

it('takes two commands that answer the same request for one answer', () => {
  shop.claim(1);
  shop.claim(2);
  answer(LIST);
  answer(CLAIM);
  // Both answers belong to the claim of 1: it was answered less than 500 ms ago and had not
  // received `CLAIM` yet. So 2 is still blocked.
  expect([shop.claim(2), shop.claim(1)]).toEqual([false, true]);
});

it('sends no other request before the answer if only one may wait', () => {
  expect([shop.raise(1), shop.raise(2)]).toEqual([true, false]);
  answer(RAISE);
  expect(shop.raise(2)).toBe(true);
});

it('gives each answer the subject of its request, and none to an answer without a request', () => {
  for (const name of ['a', 'b']) shop.place(name);
  const asked = [1, 2, 3].map(() => {
    answer(PLACE);
    return shop.placing.answeredSubject;
  });
  // The third answer finds no request, because both have already received this command.
  expect(asked).toEqual(['a', 'b', undefined]);
});

it('finds the subject of a late answer, and skips a request whose answer was lost', () => {
  const readAnswer = () => {
    answer(PLACE);
    return shop.placing.answeredSubject;
  };
  shop.place('a');
  wait(6000);
  shop.place('b');
  // After 6000 ms "a" no longer counts as waiting, but "b" does. "a" still gets the first answer,
  // since requests whose subject is needed have no time limit.
  expect([shop.placing.isWaiting(), readAnswer(), readAnswer()]).toEqual([true, 'a', 'b']);
  shop.place('lost');
  wait(6000);
  expect(shop.placing.isWaiting()).toBe(false);
  // The answer to a later request arrives, so the one to `lost` will never come.
  shop.raise(1);
  answer(RAISE);
  // Sending "c" is what removes "lost": it is older than 5000 ms and was sent before a request
  // that has been answered.
  shop.place('c');
  expect([readAnswer(), readAnswer()]).toEqual(['c', undefined]);
});

it('doesn’t wait for requests that weren’t sent, weren’t answered for long, or were lost with the connection', () => {
  // A request that couldn't be sent isn't remembered, so the second try goes through.
  send.mockReturnValueOnce(false);
  expect([shop.raise(1), shop.raise(1)]).toEqual([false, true]);
  wait(4900);
  expect(shop.raise(1)).toBe(false);
  wait(200);
  expect(shop.raise(1)).toBe(true);
  // The request sent just before would otherwise block the next one for 5000 ms.
  (CSSocket.ins() as unknown as { onSocketClose(): void }).onSocketClose();
  expect(shop.raise(1)).toBe(true);
});

it('sends one request for a double click, even if the answer comes in between, and tells the player to wait later', () => {
  const button = Stage.root.addChild(new Drawing().rect(0, 0, 10, 10).fill(0xffffff));
  button.through = false;
  const results: boolean[] = [];
  button.listen('click', button, () => results.push(shop.raise(1)));
  Pointer.tap(5, 5);
  answer(RAISE);
  wait(100);
  Pointer.tap(5, 5);
  // The answer has arrived, so nothing is waiting; the second tap is dropped as part of a double
  // click, and the listener doesn't even run.
  expect([results, tip.mock.calls]).toEqual([[true], []]);
  wait(400);
  Pointer.tap(5, 5);
  wait(1000);
  Pointer.tap(5, 5);
  // The tap after 500 ms counts as a new click and sends. The one 1000 ms later runs the listener
  // too, but its request is still unanswered, hence false and the tip.
  expect([results, tip.mock.calls]).toEqual([[true, true, false], [['请不要频繁点击']]]);
  button.destroy();
});

it('sends a request for each of two rows that are clicked one right after the other', () => {
  const list = Stage.root.addChild(new Drawing().rect(0, 0, 100, 100).fill(0xffffff));
  list.through = false;
  /** Each click's row, and whether a request was sent. */
  const clicks: unknown[] = [];
  list.listen('click', list, ({ stageY }) => clicks.push([stageY, shop.claim(stageY)]));
  for (const y of [10, 60, 60]) {
    Pointer.tap(5, y);
    answer(CLAIM);
    wait(100);
  }
  // The second tap at 60 leaves no entry, although its claim was already answered: only a quick
  // tap on the same place is ignored.
  expect(clicks).toEqual([
    [10, true],
    [60, true],
  ]);
  list.destroy();
});
