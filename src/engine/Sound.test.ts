/*
 * Checks how `Sound` creates, reuses, silences and releases audio elements, with a fake element
 * that counts calls and lets a test raise 'ended' or 'error' itself. `Sound` is one shared object
 * that keeps its elements between tests, while the list of fakes is emptied. So each test needs
 * addresses of its own: a reused one would add no fake to the list.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { Loader } from './Loader';
import { Sound } from './Sound';

class FakeAudio extends EventTarget {
  static made: FakeAudio[] = [];
  currentTime = 0;
  volume = 1;
  /**
   * Must return a promise, because `Sound` calls `catch` on the result.
   */
  play = vi.fn(async () => {});
  pause = vi.fn();
  removeAttribute = vi.fn();

  constructor(readonly src: string) {
    super();
    FakeAudio.made.push(this);
  }
}

afterEach(() => {
  FakeAudio.made.length = 0;
  vi.unstubAllGlobals();
  Loader.root = '';
});

it('uses one audio element for each sound, and loads it from the loader’s root', () => {
  vi.stubGlobal('Audio', FakeAudio);
  Loader.root = 'https://elsewhere/';
  for (let i = 0; i < 100; i++) Sound.play('sound/step.mp3', 0);
  const [step] = FakeAudio.made;
  expect([FakeAudio.made.length, step.play.mock.calls.length, step.src]).toEqual([
    1,
    1,
    'https://elsewhere/sound/step.mp3',
  ]);
  Sound.stop('sound/step.mp3');
  Sound.play('sound/step.mp3', 2);
  // Two loops are left: the first 'ended' starts the sound again, the second pauses it, and the
  // third finds no entry and does nothing.
  for (let i = 0; i < 3; i++) step.dispatchEvent(new Event('ended'));
  expect([FakeAudio.made.length, step.play.mock.calls.length, step.pause.mock.calls.length]).toEqual([
    1, 3, 2,
  ]);
});

it('releases the least recently used sounds when there are too many, but none that is playing', () => {
  vi.stubGlobal('Audio', FakeAudio);
  Sound.play('music.ogg', 0);
  for (let i = 0; i < 100; i++) {
    Sound.play(`cry${i}.ogg`);
    FakeAudio.made.at(-1)?.dispatchEvent(new Event('ended'));
  }
  const kept = FakeAudio.made.filter(({ removeAttribute }) => removeAttribute.mock.calls.length === 0);
  // The endless music plus the last 29 cries, 71 to 99, make 30.
  expect([kept.length, kept[0].src, kept[1].src]).toEqual([30, 'music.ogg', 'cry71.ogg']);
  Sound.stop('music.ogg');
});

it('plays nothing at volume 0, and resumes only endless sounds afterwards', () => {
  vi.stubGlobal('Audio', FakeAudio);
  const plays = () => FakeAudio.made.map(({ play }) => play.mock.calls.length);
  Sound.play('music.mp3', 0);
  Sound.play('blow.mp3');
  Sound.volume = 0;
  expect(FakeAudio.made.map(({ pause }) => pause.mock.calls.length)).toEqual([1, 1]);
  Sound.play('steps.mp3', 0);
  Sound.play('cry.mp3');
  expect(plays()).toEqual([1, 1, 0, 0]);
  Sound.volume = 1;
  // The silenced endless steps kept their entry, so they start now for the first time.
  expect(plays()).toEqual([2, 1, 1, 0]);
});

it('requests a missing sound again only after some minutes', () => {
  vi.useFakeTimers();
  vi.stubGlobal('Audio', FakeAudio);
  const walk = () => {
    for (let step = 0; step < 100; step++) {
      Sound.play('missing.ogg', 0);
      // Fake time stands still during a walk, so the first error blocks the other 99 plays.
      FakeAudio.made.at(-1)?.dispatchEvent(new Event('error'));
    }
    return FakeAudio.made.length;
  };
  expect(walk()).toBe(1);
  vi.advanceTimersByTime(300_000);
  expect(walk()).toBe(2);
  vi.useRealTimers();
});
