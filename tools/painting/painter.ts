import { pathToFileURL } from 'node:url';
import type { PaintAnswer, PaintTask } from './painters';
import { allSaved } from './pictures';

/** One of the processes that draw: takes one task after the other, until nobody wants it any more. */
process.on('message', async ({ module, args }: PaintTask) => {
  let answer: PaintAnswer;
  try {
    const { paint } = await import(pathToFileURL(module).href);
    answer = { result: await paint(...args) };
    await allSaved();
  } catch (error) {
    answer = { error: error instanceof Error ? `${error.stack}` : `${error}` };
  }
  process.send?.(answer);
});
process.on('disconnect', () => process.exit());
