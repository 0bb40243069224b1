import { beforeEach, expect, it, vi } from 'vitest';
import { notices } from '../core/notices';
import { Clock, Drawing, Pointer, type PointerInfo, Stage } from '../engine';
import { BaseService } from './BaseService';
import { CSSocket } from './CSSocket';
import { GameByteArray } from './GameByteArray';

const [CLAIM, LIST, RAISE, PLACE] = [9001, 9002, 9003, 9004];

class Shop extends BaseService {
  readonly placing = this.question<string>(PLACE, 'anyNumber');

  constructor() {
    super();
    this.question(CLAIM, 'oncePerSubject', CLAIM, LIST);
    this.question(RAISE, 'oneAtATime');
  }

  claim = (reward: number) => this.sendToServer(CLAIM, this.getBytes().writeInt32(reward));
  raise = (what: number) => this.sendToServer(RAISE, this.getBytes().writeInt32(what));
  place = (name: string) => this.sendToServer(this.placing, undefined, name);
}

const shop = Shop.ins();
const send = vi.spyOn(CSSocket.ins(), 'sendData').mockReturnValue(true);
const tip = vi.spyOn(notices, 'tip');
const answer = (command: number) => CSSocket.doNotifyMsg(command, new GameByteArray());
const wait = (milliseconds: number) => Clock.step(milliseconds);

beforeEach(() => {
  wait(6000);
  tip.mockClear();
});

it('is sent once for each subject, and an answer frees the one that it belongs to', () => {
  expect([shop.claim(1), shop.claim(1), shop.claim(2)]).toEqual([true, false, true]);
  answer(CLAIM);
  expect([shop.claim(1), shop.claim(2)]).toEqual([true, false]);
});

it('takes two messages about one request for one answer', () => {
  shop.claim(1);
  shop.claim(2);
  answer(LIST);
  answer(CLAIM);
  expect([shop.claim(2), shop.claim(1)]).toEqual([false, true]);
});

it('waits alone where only the answer tells what the next one costs', () => {
  expect([shop.raise(1), shop.raise(2)]).toEqual([true, false]);
  answer(RAISE);
  expect(shop.raise(2)).toBe(true);
});

it('hands back in turn what answers are about, and nothing with what comes unasked', () => {
  for (const name of ['a', 'b']) shop.place(name);
  const asked = [1, 2, 3].map(() => {
    answer(PLACE);
    return shop.placing.answeredSubject;
  });
  expect(asked).toEqual(['a', 'b', undefined]);
});

it('tells what late answers are about, each its own, and skips one that got lost', () => {
  const hear = () => {
    answer(PLACE);
    return shop.placing.answeredSubject;
  };
  shop.place('a');
  wait(6000);
  shop.place('b');
  expect([shop.placing.isWaiting(), hear(), hear()]).toEqual([true, 'a', 'b']);
  shop.place('lost');
  wait(6000);
  expect(shop.placing.isWaiting()).toBe(false);
  // Whatever was asked later has been answered.
  shop.raise(1);
  answer(RAISE);
  shop.place('c');
  expect([hear(), hear()]).toEqual(['c', undefined]);
});

it('waits for nothing that never went out, that is never answered, or that a lost connection took along', () => {
  send.mockReturnValueOnce(false);
  expect([shop.raise(1), shop.raise(1)]).toEqual([false, true]);
  wait(4900);
  expect(shop.raise(1)).toBe(false);
  wait(200);
  expect(shop.raise(1)).toBe(true);
  (CSSocket.ins() as unknown as { onSocketClose(): void }).onSocketClose();
  expect(shop.raise(1)).toBe(true);
});

it('counts a double click once, though its first half was answered, and says why a later click does nothing', () => {
  const button = Stage.root.addChild(new Drawing().rect(0, 0, 10, 10).fill(0xffffff));
  button.through = false;
  const results: boolean[] = [];
  button.listen('click', button, () => results.push(shop.raise(1)));
  Pointer.tap(5, 5);
  answer(RAISE);
  wait(100);
  Pointer.tap(5, 5);
  expect([results, tip.mock.calls]).toEqual([[true], []]);
  wait(400);
  Pointer.tap(5, 5);
  wait(1000);
  Pointer.tap(5, 5);
  expect([results, tip.mock.calls]).toEqual([[true, true, false], [['请不要频繁点击']]]);
  button.destroy();
});

it('asks about each of two rows that are clicked one right after the other, though the same list answers', () => {
  const list = Stage.root.addChild(new Drawing().rect(0, 0, 100, 100).fill(0xffffff));
  list.through = false;
  const asked: unknown[] = [];
  list.listen<PointerInfo>('click', list, ({ stageY }) => asked.push([stageY, shop.claim(stageY)]));
  for (const y of [10, 60, 60]) {
    Pointer.tap(5, y);
    answer(CLAIM);
    wait(100);
  }
  expect(asked).toEqual([
    [10, true],
    [60, true],
  ]);
  list.destroy();
});
