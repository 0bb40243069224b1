import { existsSync } from 'node:fs';
import { type BuildResult, buildLayouts } from './layout/build';
import { painters } from './painting/painters';
import { runIfChanged } from './sources';

/** The interface packages are built again when one of these files or folders has changed. */
const LAYOUT_SOURCES = ['layouts', 'drawing', 'tools/layout', 'tools/painting', 'src/toolkit/format.ts'];

/**
 * Builds the resource tree `res/`: the interface packages and, unless `content` is false, the resources of the practice
 * server. Also writes the classes of the interface into `src/gen/`. Returns false when a layout has a mistake.
 */
export async function build({ content = true } = {}): Promise<boolean> {
  try {
    const [areLayoutsBuilt] = await Promise.all([buildInterface(), content ? buildPracticeContent() : null]);
    return areLayoutsBuilt;
  } finally {
    painters.close();
  }
}

async function buildInterface(): Promise<boolean> {
  const started = performance.now();
  const result = await runIfChanged({
    recordPath: 'node_modules/.cache/layouts.json',
    sources: LAYOUT_SOURCES,
    isStillThere: ({ files }) => files.every((file) => existsSync(file)),
    run: buildLayoutsOrReport,
  });
  if (!result) return false;
  for (const warning of result.warnings) console.warn(warning);
  console.log(`${result.components} components built in ${Math.round(performance.now() - started)} ms`);
  return true;
}

/** Builds the layouts. Prints their mistakes and returns `null` if there are any. */
async function buildLayoutsOrReport(): Promise<BuildResult | null> {
  const result = await buildLayouts();
  for (const error of result.errors) console.error(error);
  return result.errors.length > 0 ? null : result;
}

/** Loads the code of the practice server's content only when it is needed: it is large. */
async function buildPracticeContent(): Promise<void> {
  const { buildContent } = await import('../realm/content/build');
  await buildContent();
}

// Started as a program: `tsx tools/build.ts [--layouts]`. With `--layouts` only the interface is built.
if (process.argv[1]?.endsWith('build.ts')) {
  const isBuilt = await build({ content: !process.argv.includes('--layouts') });
  process.exitCode = isBuilt ? 0 : 1;
}
