import { createHash } from 'node:crypto';
import { existsSync, readdirSync, readFileSync, rmSync } from 'node:fs';
import { basename } from 'node:path';
import { pathToFileURL } from 'node:url';
import { loadImage } from '@napi-rs/canvas';
import type { PackageArt } from '../../drawing/art';
import type { ComponentDef, FontDef, PackageFile, Pair } from '../../src/toolkit/format';
import { buildAtlas, type PictureSource, SCALE, standIn } from './atlas';
import { writeBinders } from './binders';
import { Compiler, readControllers } from './compile';
import { writeIfChanged } from './files';
import type { Surroundings } from './ReferenceReader';
import { type Element, LayoutError, readLayout } from './xml';

export interface BuildOptions {
  layouts: string;
  output: string;
  binders: string;
}

const PLACES: BuildOptions = { layouts: 'layouts', output: 'res/gui', binders: 'src/gen' };

interface Source {
  name: string;
  components: Map<string, { root: Element; file: string }>;
  pictures: Map<string, PictureSource>;
  fonts: Record<string, FontDef>;
  standIns: Set<string>;
  /** Changes with everything that draws the pictures. */
  fingerprint: string;
}

export interface BuildResult {
  errors: string[];
  warnings: string[];
  components: number;
}

/** Builds every interface package. With errors nothing is written. */
export async function buildLayouts(places: BuildOptions = PLACES): Promise<BuildResult> {
  const errors: string[] = [];
  const warnings: string[] = [];
  const sources = new Map<string, Source>();
  const folders = readdirSync(places.layouts, { withFileTypes: true }).filter(
    (one) => one.isDirectory() && one.name !== 'art',
  );
  for (const { name } of folders)
    sources.set(name, await readSource(`${places.layouts}/${name}`, places.layouts, errors));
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
  if (errors.length > 0) return { errors, warnings, components: count };
  for (const source of sources.values()) {
    const components = compiled.get(source.name) ?? {};
    const path = `${places.output}/${source.name}`;
    const atlas = source.pictures.size > 0;
    const images = atlas
      ? await buildAtlas(source.name, source.pictures, source.standIns, source.fingerprint, `${path}.png`)
      : {};
    const file: PackageFile = {
      name: source.name,
      atlas,
      scale: SCALE,
      images,
      fonts: source.fonts,
      components,
    };
    writeIfChanged(`${path}.json`, JSON.stringify(file));
    writeIfChanged(`${places.binders}/${source.name}.ts`, writeBinders(source.name, components));
  }
  writeIfChanged(`${places.output}/index.json`, JSON.stringify([...sources.keys()]));
  removeStale(places, sources);
  return { errors, warnings, components: count };
}

async function readSource(folder: string, layouts: string, errors: string[]): Promise<Source> {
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
  const art = `${folder}/art.ts`;
  // A watcher builds again and again in one process: the address changes with the content.
  const fingerprint = hashOf([art, ...drawingFiles(layouts)]);
  const drawn: PackageArt = existsSync(art) ? await import(`${pathToFileURL(art)}?${fingerprint}`) : {};
  const pictures = new Map<string, PictureSource>(Object.entries(drawn.pictures ?? {}));
  if (existsSync(`${folder}/images`)) {
    for (const file of readdirSync(`${folder}/images`)) {
      const path = `${folder}/images/${file}`;
      const { width, height } = await loadImage(path);
      pictures.set(file.replace(/\.\w+$/, ''), { size: [width, height], file: path });
    }
  }
  return { name, components, pictures, fonts: drawn.fonts ?? {}, standIns: new Set(), fingerprint };
}

/** Everything that the packages' art is drawn with. */
function drawingFiles(layouts: string): string[] {
  const shared = existsSync(`${layouts}/art`)
    ? readdirSync(`${layouts}/art`).map((one) => `${layouts}/art/${one}`)
    : [];
  return [...shared.sort(), `${layouts}/theme.ts`].filter((path) => existsSync(path));
}

function hashOf(paths: string[]): string {
  const hash = createHash('sha1');
  for (const path of paths) if (existsSync(path)) hash.update(path).update(readFileSync(path));
  return hash.digest('hex');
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
        source.standIns.add(name);
      }
      return picture.size;
    },
    hasFont(url) {
      const { source, name } = find(url);
      return source?.fonts[name] !== undefined;
    },
  };
}

function removeStale({ output, binders }: BuildOptions, sources: Map<string, Source>): void {
  for (const folder of [output, binders]) {
    for (const file of existsSync(folder) ? readdirSync(folder) : []) {
      if (file !== 'index.json' && !sources.has(file.replace(/\.\w+$/, ''))) rmSync(`${folder}/${file}`);
    }
  }
}

function attempt(errors: string[], run: () => void): void {
  try {
    run();
  } catch (error) {
    if (!(error instanceof LayoutError)) throw error;
    errors.push(error.message);
  }
}
