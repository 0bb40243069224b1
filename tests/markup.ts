import { readdirSync } from 'node:fs';
import { Packages } from '../src/toolkit';
import type { ComponentDef, PackageFile, Pair } from '../src/toolkit/format';
import { Compiler, readControllers } from '../tools/layout/compile';
import { type Element, parseXml, readLayout } from '../tools/layout/xml';

const packages = new Map<string, Record<string, Element>>();

/** Makes a package of components given as markup, as if it had been built and loaded. */
export function addPackage(
  name: string,
  markup: Record<string, string>,
  more: Partial<PackageFile> = {},
): void {
  const parse = ([component, text]: [string, string]) => [component, parseXml(text, `${component}.xml`)];
  addRoots(name, Object.fromEntries(Object.entries(markup).map(parse)), more);
}

function addRoots(name: string, roots: Record<string, Element>, more: Partial<PackageFile> = {}): void {
  packages.set(name, roots);
  const components: Record<string, ComponentDef> = {};
  for (const [component, root] of Object.entries(roots)) {
    components[component] = new Compiler(root, name, `${component}.xml`, {
      component(url) {
        const [, pack, part] = /^ui:\/\/(.+)\/(.+)$/.exec(url) ?? [];
        const found = packages.get(pack)?.[part];
        if (!found) return undefined;
        const size = (found.attributes.get('size') ?? '0 0').split(' ').map(Number) as Pair;
        return { size, controllers: readControllers(found, url) };
      },
      picture: (_url, _file, _line, size) => size ?? [16, 16],
      hasFont: () => true,
    }).compile();
  }
  Packages.add({ name, atlas: false, scale: 1, images: {}, fonts: {}, components, ...more });
}

/** Makes packages of the client's own layouts; pictures are left out. */
export function addLayouts(...names: string[]): void {
  for (const name of names) {
    const files = readdirSync(`layouts/${name}`).filter((file) => file.endsWith('.xml'));
    const read = (file: string) => [file.slice(0, -4), readLayout(`layouts/${name}/${file}`)];
    addRoots(name, Object.fromEntries(files.map(read)));
  }
}

/** Builds one component from markup. */
export function make<T>(markup: string, others: Record<string, string> = {}): T {
  addPackage('Test', { ...others, Main: markup });
  const made = Packages.create('ui://Test/Main');
  if (!made) throw new Error('not built');
  return made as T;
}
