import { existsSync } from 'node:fs';
import { type BuildResult, buildLayouts } from './layout/build';
import { painters } from './painting/painters';
import { unlessDone } from './sources';

const LAYOUT_SOURCES = ['layouts', 'drawing', 'tools/layout', 'tools/painting', 'src/toolkit/format.ts'];

/** Builds the resource tree: interface packages with their classes, and the practice realm's content beside them. */
export async function build({ content = true } = {}): Promise<boolean> {
  try {
    const [built] = await Promise.all([buildPackages(), content ? buildRealm() : null]);
    return built;
  } finally {
    painters.close();
  }
}

async function buildPackages(): Promise<boolean> {
  const started = performance.now();
  const built = await unlessDone(
    'node_modules/.cache/layouts.json',
    LAYOUT_SOURCES,
    ({ files }) => files.every((file) => existsSync(file)),
    packages,
  );
  if (!built) return false;
  for (const warning of built.warnings) console.warn(warning);
  console.log(`${built.components} components built in ${Math.round(performance.now() - started)} ms`);
  return true;
}

async function buildRealm(): Promise<void> {
  const { buildContent } = await import('../realm/content/build');
  await buildContent();
}

async function packages(): Promise<BuildResult | null> {
  const result = await buildLayouts();
  for (const error of result.errors) console.error(error);
  return result.errors.length > 0 ? null : result;
}

if (process.argv[1]?.endsWith('build.ts')) {
  process.exitCode = (await build({ content: !process.argv.includes('--layouts') })) ? 0 : 1;
}
