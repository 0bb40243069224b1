import { EventEmitter } from 'node:events';
import { expect, it, vi } from 'vitest';

const GIGABYTE = 1e9;
const hired: EventEmitter[] = [];

vi.mock('node:os', () => ({ availableParallelism: () => 8, freemem: () => 4 * GIGABYTE }));
vi.mock('node:child_process', () => ({
  fork: () => {
    const painter = Object.assign(new EventEmitter(), { send() {}, disconnect() {} });
    hired.push(painter);
    return painter;
  },
}));
const { painters } = await import('./painters');

it('hires as many as there is memory for, whose part the first have not taken yet', async () => {
  const pictures = Array.from({ length: 8 }, () => painters.paint('picture'));
  expect(hired).toHaveLength(2);
  // Who is done has his memory already: what is free now is free for others.
  hired[0].emit('message', { result: null });
  expect(hired).toHaveLength(3);
  while (hired.some((painter) => painter.emit('message', { result: null })));
  await Promise.all(pictures);
});
