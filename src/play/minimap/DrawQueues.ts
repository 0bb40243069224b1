import { GConst } from '../../core/GConst';
import { LOOT_SCENES } from '../../model/map/mapKinds';

/** The kinds of marks on the small map, in the order in which they are drawn. */
const KINDS = [
  'me',
  'team',
  'hangUp',
  'box',
  'bossMark',
  'object',
  'path',
  'move',
  'ports',
  'monsters',
  'npcs',
  'crossHangUp',
] as const;
/** Kinds of marks that are only drawn on the map of the boss home. */
const HOME_KINDS = ['homeAlive', 'homeDead'] as const;
export type QueueKind = (typeof KINDS)[number] | (typeof HOME_KINDS)[number];

type Draw = () => void;
type Queues = Record<QueueKind, Draw[]>;

const makeQueues = () =>
  Object.fromEntries([...KINDS, ...HOME_KINDS].map((kind) => [kind, []])) as unknown as Queues;

/** The only maps on which these kinds of marks are drawn. */
const ONLY_ON: Partial<Record<QueueKind, readonly number[]>> = {
  box: [...LOOT_SCENES, 891],
  homeAlive: [GConst.SCENE_BOSS_HOME],
  homeDead: [GConst.SCENE_BOSS_HOME],
  crossHangUp: GConst.SCENE_CROSS_GUAJI_ARR,
};

/**
 * Marks that wait to be drawn. Each frame draws at most one mark of each kind, so that the game doesn't stop for a
 * moment when the player comes to a map.
 */
export class DrawQueues {
  /** Marks that were requested since the player came to this map, or while the next map is loading. */
  private waiting = makeQueues();
  /** Marks that were requested while this map was loading, and those that `push` adds. */
  private current = makeQueues();

  /** Adds a mark that is drawn later. */
  wait(kind: QueueKind, draw: Draw): void {
    this.waiting[kind].push(draw);
  }

  /** Adds a mark that is drawn on this map only. */
  push(kind: QueueKind, draw: Draw): void {
    this.current[kind].push(draw);
  }

  clear(kind: QueueKind): void {
    this.waiting[kind] = [];
    this.current[kind] = [];
  }

  clearWaiting(kind: QueueKind): void {
    this.waiting[kind] = [];
  }

  clearCurrent(...kinds: QueueKind[]): void {
    for (const kind of kinds) this.current[kind] = [];
  }

  /**
   * The player leaves a map: forgets its waiting marks. Later requests are for the next map. The server may send the
   * marks of a shared map just before the player goes there, so these stay.
   */
  leave(): void {
    this.waiting = { ...makeQueues(), crossHangUp: this.waiting.crossHangUp };
  }

  /** The player comes to a map: the marks that were requested while it was loading belong to it. */
  enter(scene: number): void {
    this.current = this.waiting;
    this.waiting = makeQueues();
    for (const [kind, scenes] of Object.entries(ONLY_ON)) {
      if (!scenes.includes(scene)) this.current[kind as QueueKind] = [];
    }
  }

  /** Draws the next mark of each kind. */
  drawNext(scene: number): void {
    const { waiting, current } = this;
    for (const kind of KINDS) waiting[kind].shift()?.();
    if (scene === GConst.SCENE_BOSS_HOME) {
      for (const queues of [waiting, current]) {
        for (const kind of HOME_KINDS) queues[kind].shift()?.();
      }
    }
    for (const kind of KINDS) current[kind].shift()?.();
  }
}
