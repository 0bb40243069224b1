import { MapManager } from '../../src/play/MapManager';
import { pause } from './measure';

/** Plays into the practice realm's town. */
export async function enterGame(): Promise<void> {
  await import('../../src/app/main');
  const play = await import('../gallery/play');
  await play.enterGame(`bench${Date.now() % 100_000}`);
  await mapIsThere();
}

/** From now on frames come only when they are asked for. */
export function haltFrames(): void {
  globalThis.requestAnimationFrame = () => 0;
}

export async function mapIsThere(): Promise<void> {
  while (!MapManager.ins().cfgAndMyInfoOver) await pause(50);
}
