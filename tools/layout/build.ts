import { readdirSync, rmSync } from 'node:fs';
import { basename } from 'node:path';
import type { ComponentDef, PackageFile, Pair } from '../../src/toolkit/format';
import { type PackagePictures, readArt, stateOfArt } from './art';
import { buildAtlas, SCALE, type StandIns, standIn } from './atlas';
import { writeBinders } from './binders';
import { Compiler, readControllers } from './compile';
import { writeIfChanged } from './files';
import type { Surroundings } from './ReferenceReader';
import { type Element, LayoutError, readLayout } from './xml';

interface BuildOptions {
  layouts: string;
  output: string;
  binders: string;
}

const PLACES: BuildOptions = { layouts: 'layouts', output: 'res/gui', binders: 'src/gen' };

interface Source extends PackagePictures {
  name: string;
  folder: string;
  components: Map<string, { root: Element; file: string }>;
  standIns: StandIns;
  /** Changes with everything that the pictures are made of. */
  state: string;
}

export interface BuildResult {
  errors: string[];
  warnings: string[];
  components: number;
  /** All that was built. */
  files: string[];
}

/** Builds every interface package. With errors nothing is written. */
export async function buildLayouts(places: BuildOptions = PLACES): Promise<BuildResult> {
  const errors: string[] = [];
  const warnings: string[] = [];
  const sources = new Map<string, Source>();
  const folders = readdirSync(places.layouts, { withFileTypes: true }).filter(
    (one) => one.isDirectory() && one.name !== 'art',
  );
  for (const { name } of folders) sources.set(name, await readSource(`${places.layouts}/${name}`, errors));
  const around = surroundings(sources, warnings);
  const compiled = new Map<string, Record<string, ComponentDef>>();
  for (const source of sources.values()) {
    const components: Record<string, ComponentDef> = {};
    for (const [name, { root, file }] of source.components) {
      attempt(errors, () => {
        const mistakes: LayoutError[] = [];
        components[name] = new Compiler(root, source.name, file, around, mistakes).compile();
        errors.push(...mistakes.map(({ message }) => message));
      });
    }
    compiled.set(source.name, components);
  }
  const count = [...compiled.values()].reduce((sum, one) => sum + Object.keys(one).length, 0);
  if (errors.length > 0) return { errors, warnings, components: count, files: [] };
  await Promise.all(
    [...sources.values()].map(async ({ name, folder, state, pictures, standIns, fonts }) => {
      const components = compiled.get(name) ?? {};
      const path = `${places.output}/${name}`;
      const atlas = pictures.size > 0;
      const images = atlas ? await buildAtlas(folder, state, standIns, `${path}.webp`) : {};
      const file: PackageFile = { name, atlas, scale: SCALE, images, fonts, components };
      writeIfChanged(`${path}.json`, JSON.stringify(file));
      writeIfChanged(`${places.binders}/${name}.ts`, writeBinders(name, components));
    }),
  );
  writeIfChanged(`${places.output}/index.json`, JSON.stringify([...sources.keys()]));
  const files = filesOf(places, sources);
  removeStale(places, files);
  return { errors, warnings, components: count, files };
}

async function readSource(folder: string, errors: string[]): Promise<Source> {
  const name = basename(folder);
  const components: Source['components'] = new Map();
  for (const file of readdirSync(folder)
    .filter((one) => one.endsWith('.xml'))
    .sort()) {
    const path = `${folder}/${file}`;
    attempt(errors, () => {
      components.set(file.slice(0, -4), { root: readLayout(path), file: path });
    });
  }
  const state = stateOfArt(folder);
  return { name, folder, components, ...(await readArt(folder, state)), standIns: {}, state };
}

function surroundings(sources: Map<string, Source>, warnings: string[]): Surroundings {
  const find = (url: string) => {
    const [, pack, name] = /^ui:\/\/(.+)\/(.+)$/.exec(url) ?? [];
    return { source: sources.get(pack), name };
  };
  return {
    component(url) {
      const { source, name } = find(url);
      const found = source?.components.get(name);
      if (!found) return undefined;
      const size = (found.root.attributes.get('size') ?? '0 0').split(/\s+/).map(Number) as Pair;
      return { size, controllers: readControllers(found.root, found.file) };
    },
    picture(url, file, line, size) {
      const { source, name } = find(url);
      if (!source) throw new LayoutError(file, line, `no package for picture ${url}`);
      let picture = source.pictures.get(name);
      if (!picture) {
        warnings.push(`${file}:${line}: no picture ${url} yet, a stand-in is drawn`);
        picture = standIn(name, size?.[0] && size[1] ? size : undefined);
        source.pictures.set(name, picture);
        source.standIns[name] = picture.size;
      }
      return picture.size;
    },
    hasFont(url) {
      const { source, name } = find(url);
      return source?.fonts[name] !== undefined;
    },
  };
}

function filesOf({ output, binders }: BuildOptions, sources: Map<string, Source>): string[] {
  const packages = [...sources.values()].flatMap(({ name, pictures }) => [
    `${output}/${name}.json`,
    `${binders}/${name}.ts`,
    ...(pictures.size > 0 ? [`${output}/${name}.webp`] : []),
  ]);
  return [`${output}/index.json`, ...packages];
}

function removeStale({ output, binders }: BuildOptions, files: string[]): void {
  const kept = new Set(files);
  const there = [output, binders].flatMap((folder) => readdirSync(folder).map((file) => `${folder}/${file}`));
  for (const path of there) if (!kept.has(path)) rmSync(path);
}

function attempt(errors: string[], run: () => void): void {
  try {
    run();
  } catch (error) {
    if (!(error instanceof LayoutError)) throw error;
    errors.push(error.message);
  }
}
