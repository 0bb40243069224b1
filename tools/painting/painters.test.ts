import { EventEmitter } from 'node:events';
import { expect, it, vi } from 'vitest';

const GIGABYTE = 1e9;
const started: EventEmitter[] = [];

vi.mock('node:os', () => ({ availableParallelism: () => 8, freemem: () => 4 * GIGABYTE }));
vi.mock('node:child_process', () => ({
  fork: () => {
    const painter = Object.assign(new EventEmitter(), { send() {}, disconnect() {} });
    started.push(painter);
    return painter;
  },
}));
const { painters } = await import('./painters');

it('starts only as many painters as there is free memory for', async () => {
  const pictures = Array.from({ length: 8 }, () => painters.paint('picture'));
  expect(started).toHaveLength(2);
  // The first painter has finished a task. The free memory no longer includes what it uses, so another one fits.
  started[0].emit('message', { result: null });
  expect(started).toHaveLength(3);
  while (started.some((painter) => painter.emit('message', { result: null })));
  await Promise.all(pictures);
});
