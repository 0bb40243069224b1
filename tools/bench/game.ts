import { MapManager } from '../../src/play/MapManager';
import { pause } from './measure';

/** Starts the client and enters the game with a new role. Returns when the map of the town is shown. */
export async function enterGame(): Promise<void> {
  // Importing the module starts the client.
  await import('../../src/app/main');
  const play = await import('../gallery/play');
  await play.enterGame(`bench${Date.now() % 100_000}`);
  await waitForMap();
}

/** Stops the client's own frames. From now on, a bench runs each frame with `Clock.step`. */
export function stopFrames(): void {
  globalThis.requestAnimationFrame = () => 0;
}

export async function waitForMap(): Promise<void> {
  while (!MapManager.ins().cfgAndMyInfoOver) await pause(50);
}
