import { pathToFileURL } from 'node:url';
import type { PaintAnswer, PaintTask } from './painters';
import { waitForPictures } from './pictures';

// The program of a painter process. It receives one task at a time, runs it, and answers when all pictures are written.

async function runTask({ module, args }: PaintTask): Promise<PaintAnswer> {
  try {
    const { paint } = await import(pathToFileURL(module).href);
    const result = await paint(...args);
    await waitForPictures();
    return { result };
  } catch (error) {
    return { error: error instanceof Error ? `${error.stack}` : `${error}` };
  }
}

process.on('message', async (task: PaintTask) => {
  const answer = await runTask(task);
  process.send?.(answer);
});
process.on('disconnect', () => process.exit());
