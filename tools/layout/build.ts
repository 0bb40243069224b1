import { readdirSync, rmSync } from 'node:fs';
import { basename } from 'node:path';
import type { ComponentDef, PackageFile, Pair } from '../../src/toolkit/format';
import { hashArt, type PackagePictures, readArt } from './art';
import { buildAtlas, SCALE, type StandIns, standIn } from './atlas';
import { writeBinders } from './binders';
import { Compiler, readControllers } from './compile';
import { writeIfChanged } from './files';
import type { Surroundings } from './ReferenceReader';
import { type Element, LayoutError, readLayout } from './xml';

/** The folders of the build. */
interface Folders {
  layouts: string;
  /** Folder for the built packages. */
  output: string;
  /** Folder for the generated classes. */
  binders: string;
}

const PROJECT_FOLDERS: Folders = { layouts: 'layouts', output: 'res/gui', binders: 'src/gen' };

/** A package before it is built. */
interface Source extends PackagePictures {
  name: string;
  folder: string;
  components: Map<string, { root: Element; file: string }>;
  /** Pictures that layouts use but that don't exist yet. */
  standIns: StandIns;
  /** A hash of everything that the pictures depend on. */
  artHash: string;
}

export interface BuildResult {
  errors: string[];
  warnings: string[];
  /** Number of components. */
  components: number;
  /** The paths of all built files. */
  files: string[];
}

/** Builds all interface packages. Writes nothing if a layout has a mistake. */
export async function buildLayouts(folders: Folders = PROJECT_FOLDERS): Promise<BuildResult> {
  const errors: string[] = [];
  const warnings: string[] = [];
  const sources = await readSources(folders.layouts, errors);
  const compiled = compileAll(sources, { errors, warnings });
  const components = [...compiled.values()].reduce((sum, one) => sum + Object.keys(one).length, 0);
  if (errors.length > 0) return { errors, warnings, components, files: [] };
  const writing = [...sources.values()].map((source) =>
    writePackage(source, compiled.get(source.name) ?? {}, folders),
  );
  await Promise.all(writing);
  writeIfChanged(`${folders.output}/index.json`, JSON.stringify([...sources.keys()]));
  const files = listOutput(folders, sources);
  removeOldFiles(folders, files);
  return { errors, warnings, components, files };
}

/** Reads all packages. Every folder in `layouts` is one, except `art`, which has helpers for drawing. */
async function readSources(layouts: string, errors: string[]): Promise<Map<string, Source>> {
  const sources = new Map<string, Source>();
  for (const entry of readdirSync(layouts, { withFileTypes: true })) {
    if (!entry.isDirectory() || entry.name === 'art') continue;
    sources.set(entry.name, await readSource(`${layouts}/${entry.name}`, errors));
  }
  return sources;
}

async function readSource(folder: string, errors: string[]): Promise<Source> {
  const components: Source['components'] = new Map();
  const files = readdirSync(folder).filter((file) => file.endsWith('.xml'));
  for (const file of files.sort()) {
    const path = `${folder}/${file}`;
    collectError(errors, () => {
      components.set(file.slice(0, -'.xml'.length), { root: readLayout(path), file: path });
    });
  }
  const artHash = hashArt(folder);
  const art = await readArt(folder, artHash);
  return { name: basename(folder), folder, components, ...art, standIns: {}, artHash };
}

/** Compiles the components of all packages. Returns them by package and name. */
function compileAll(
  sources: Map<string, Source>,
  { errors, warnings }: Pick<BuildResult, 'errors' | 'warnings'>,
): Map<string, Record<string, ComponentDef>> {
  const surroundings = createSurroundings(sources, warnings);
  const compiled = new Map<string, Record<string, ComponentDef>>();
  for (const source of sources.values()) {
    const components: Record<string, ComponentDef> = {};
    for (const [name, { root, file }] of source.components) {
      collectError(errors, () => {
        const mistakes: LayoutError[] = [];
        components[name] = new Compiler(root, source.name, file, surroundings, mistakes).compile();
        errors.push(...mistakes.map(({ message }) => message));
      });
    }
    compiled.set(source.name, components);
  }
  return compiled;
}

/** Lets the layouts of all packages refer to each other. Missing pictures get a placeholder and a warning. */
function createSurroundings(sources: Map<string, Source>, warnings: string[]): Surroundings {
  const find = (url: string) => {
    const [, packageName, name] = /^ui:\/\/(.+)\/(.+)$/.exec(url) ?? [];
    return { source: sources.get(packageName), name };
  };
  return {
    component(url) {
      const { source, name } = find(url);
      const component = source?.components.get(name);
      if (!component) return undefined;
      const { root, file } = component;
      const size = (root.attributes.get('size') ?? '0 0').split(/\s+/).map(Number) as Pair;
      return { size, controllers: readControllers(root, file) };
    },
    picture(url, file, line, size) {
      const { source, name } = find(url);
      if (!source) throw new LayoutError(file, line, `no package for picture ${url}`);
      const picture = source.pictures.get(name);
      if (picture) return picture.size;
      warnings.push(`${file}:${line}: no picture ${url} yet, a stand-in is drawn`);
      const hasBothSides = size?.[0] && size[1];
      const placeholder = standIn(name, hasBothSides ? size : undefined);
      source.pictures.set(name, placeholder);
      source.standIns[name] = placeholder.size;
      return placeholder.size;
    },
    hasFont(url) {
      const { source, name } = find(url);
      return source?.fonts[name] !== undefined;
    },
  };
}

/** Writes the files of a package: its atlas, its components and their classes. */
async function writePackage(
  { name, folder, artHash, pictures, standIns, fonts }: Source,
  components: Record<string, ComponentDef>,
  folders: Folders,
): Promise<void> {
  const path = `${folders.output}/${name}`;
  const hasAtlas = pictures.size > 0;
  const images = hasAtlas
    ? await buildAtlas({ folder, hash: artHash, standIns, output: `${path}.webp` })
    : {};
  const file: PackageFile = { name, atlas: hasAtlas, scale: SCALE, images, fonts, components };
  writeIfChanged(`${path}.json`, JSON.stringify(file));
  writeIfChanged(`${folders.binders}/${name}.ts`, writeBinders(name, components));
}

function listOutput({ output, binders }: Folders, sources: Map<string, Source>): string[] {
  const files = [`${output}/index.json`];
  for (const { name, pictures } of sources.values()) {
    files.push(`${output}/${name}.json`, `${binders}/${name}.ts`);
    if (pictures.size > 0) files.push(`${output}/${name}.webp`);
  }
  return files;
}

/** Deletes everything in the output folders that isn't in `files`, such as packages that no longer exist. */
function removeOldFiles({ output, binders }: Folders, files: readonly string[]): void {
  const current = new Set(files);
  for (const folder of [output, binders]) {
    for (const name of readdirSync(folder)) {
      const path = `${folder}/${name}`;
      if (!current.has(path)) rmSync(path);
    }
  }
}

/** Runs a function. If it throws a `LayoutError`, adds the message to `errors`. */
function collectError(errors: string[], run: () => void): void {
  try {
    run();
  } catch (error) {
    if (!(error instanceof LayoutError)) throw error;
    errors.push(error.message);
  }
}
