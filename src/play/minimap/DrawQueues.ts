import { GConst } from '../../core/GConst';
import { LOOT_SCENES } from '../../model/map/mapKinds';

/** What is drawn on the small map, in the order in which a frame draws it. */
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
const HOME_KINDS = ['homeAlive', 'homeDead'] as const;
export type QueueKind = (typeof KINDS)[number] | (typeof HOME_KINDS)[number];

type Draw = () => void;
type Queues = Record<QueueKind, Draw[]>;

const makeQueues = () =>
  Object.fromEntries([...KINDS, ...HOME_KINDS].map((kind) => [kind, []])) as unknown as Queues;

/** Scenes other than which some marks make no sense. */
const ONLY_ON: Partial<Record<QueueKind, readonly number[]>> = {
  box: [...LOOT_SCENES, 891],
  homeAlive: [GConst.SCENE_BOSS_HOME],
  homeDead: [GConst.SCENE_BOSS_HOME],
  crossHangUp: GConst.SCENE_CROSS_GUAJI_ARR,
};

/** What waits to be drawn: at most one thing of each kind a frame, so that coming to a map doesn't halt it. */
export class DrawQueues {
  /** What came since the map began, and what came before it. */
  private waiting = makeQueues();
  private current = makeQueues();

  wait(kind: QueueKind, draw: Draw): void {
    this.waiting[kind].push(draw);
  }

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

  /** Another map begins: what came early belongs to it. */
  enter(scene: number): void {
    this.current = this.waiting;
    this.waiting = makeQueues();
    for (const [kind, scenes] of Object.entries(ONLY_ON))
      if (!scenes.includes(scene)) this.current[kind as QueueKind] = [];
  }

  drain(scene: number): void {
    const { waiting, current } = this;
    for (const kind of KINDS) waiting[kind].shift()?.();
    if (scene === GConst.SCENE_BOSS_HOME)
      for (const queues of [waiting, current]) for (const kind of HOME_KINDS) queues[kind].shift()?.();
    for (const kind of KINDS) current[kind].shift()?.();
  }
}
