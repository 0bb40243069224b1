import { existsSync } from 'node:fs';
import { buildLayouts } from './layout/build';

/** Builds the resource tree: interface packages with their classes, and the practice realm's content. */
export async function build({ content = true } = {}): Promise<boolean> {
  const started = performance.now();
  const { errors, warnings, components } = await buildLayouts();
  for (const warning of warnings) console.warn(warning);
  for (const error of errors) console.error(error);
  if (errors.length > 0) return false;
  console.log(`${components} components built in ${Math.round(performance.now() - started)} ms`);
  if (content && existsSync('realm/content/build.ts')) {
    const { buildContent } = await import('../realm/content/build');
    await buildContent();
  }
  return true;
}

if (process.argv[1]?.endsWith('build.ts')) {
  process.exitCode = (await build({ content: !process.argv.includes('--layouts') })) ? 0 : 1;
}
