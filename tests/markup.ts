import { existsSync, readdirSync } from 'node:fs';
import { Texture } from '../src/engine';
import { Packages } from '../src/toolkit';
import type { ComponentDef, ImageDef, PackageFile, Pair } from '../src/toolkit/format';
import { Compiler, readControllers } from '../tools/layout/compile';
import { type Element, parseXml, readLayout } from '../tools/layout/xml';

/** The markup of each package, by component. */
const packages = new Map<string, Record<string, Element>>();
/** Empty pictures for all that the markup uses, by package and name. */
const pictures = new Map<string, Record<string, ImageDef>>();

function picturesOf(pack: string): Record<string, ImageDef> {
  const known = pictures.get(pack) ?? {};
  pictures.set(pack, known);
  return known;
}

/** Compiles markup into a package and loads it, as if it had been built. `markup` has the text of each component. */
export function addPackage(
  name: string,
  markup: Record<string, string>,
  more: Partial<PackageFile> = {},
): void {
  const parse = ([component, text]: [string, string]) => [component, parseXml(text, `${component}.xml`)];
  addRoots(name, Object.fromEntries(Object.entries(markup).map(parse)), more);
}

/** Reads a component of the client's layouts. A test needn't load a package of which it uses only some components. */
function readOwnLayout(pack: string, part: string): Element | undefined {
  const path = `layouts/${pack}/${part}.xml`;
  return existsSync(path) ? readLayout(path) : undefined;
}

/** Compiles and loads a package. `roots` has the parsed markup of each component. */
function addRoots(name: string, roots: Record<string, Element>, more: Partial<PackageFile> = {}): void {
  packages.set(name, roots);
  const components: Record<string, ComponentDef> = {};
  for (const [component, root] of Object.entries(roots)) {
    components[component] = new Compiler(root, name, `${component}.xml`, {
      component(url) {
        const [, pack, part] = /^ui:\/\/(.+)\/(.+)$/.exec(url) ?? [];
        const found = packages.get(pack)?.[part] ?? readOwnLayout(pack, part);
        if (!found) return undefined;
        const size = (found.attributes.get('size') ?? '0 0').split(' ').map(Number) as Pair;
        return { size, controllers: readControllers(found, url) };
      },
      picture(url, _file, _line, [width, height] = [16, 16]) {
        const [, pack, part] = /^ui:\/\/(.+)\/(.+)$/.exec(url) ?? [];
        picturesOf(pack)[part] ??= { frame: [0, 0, width, height] };
        return [width, height];
      },
      hasFont: () => true,
    }).compile();
  }
  const file = { name, atlas: false, scale: 1, images: picturesOf(name), fonts: {}, components, ...more };
  Packages.add(file, Texture.EMPTY);
}

/** Loads packages of the client's layouts, with empty pictures. */
export function addLayouts(...names: string[]): void {
  for (const name of names) {
    const files = readdirSync(`layouts/${name}`).filter((file) => file.endsWith('.xml'));
    const read = (file: string) => [file.slice(0, -4), readLayout(`layouts/${name}/${file}`)];
    addRoots(name, Object.fromEntries(files.map(read)));
  }
}

/** Creates a component from markup. `others` has the markup of components that it uses. */
export function make<T>(markup: string, others: Record<string, string> = {}): T {
  addPackage('Test', { ...others, Main: markup });
  const made = Packages.create('ui://Test/Main');
  if (!made) throw new Error('not built');
  return made as T;
}
