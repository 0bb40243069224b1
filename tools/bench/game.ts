import { GConst } from '../../src/core/GConst';
import { MapManager } from '../../src/play/MapManager';
import { SceneService } from '../../src/world/SceneService';
import { pause } from './measure';

export const TOWN = { scene: 12, x: 89, y: 110 };
export const FOREST = { scene: 101, x: 64, y: 83 };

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

/** Moves the player to a place. Returns when its map is shown. */
export async function travelTo({ scene, x, y }: typeof TOWN): Promise<void> {
  SceneService.ins().reqInfoTran(scene, x, y);
  while (GConst.curSceneId !== scene) await pause(20);
  await waitForMap();
}
