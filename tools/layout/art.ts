import { existsSync, readdirSync } from 'node:fs';
import { pathToFileURL } from 'node:url';
import { loadImage } from '@napi-rs/canvas';
import type { Art, PackageArt } from '../../drawing/art';
import type { FontDef } from '../../src/toolkit/format';
import { hashOf, hashWithImports } from '../sources';

/** A picture of a package: drawn by code, or a file. */
export type PictureSource = Art | { size: [number, number]; slice?: Art['slice']; file: string };

export interface PackagePictures {
  pictures: Map<string, PictureSource>;
  fonts: Record<string, FontDef>;
}

const drawnIn = (folder: string) => `${folder}/art.ts`;
const filesIn = (folder: string) => `${folder}/images`;

/** A mark of all that a package's atlas is made of: it changes with what draws and packs the pictures. */
export function stateOfArt(folder: string): string {
  const sources = [`${import.meta.dirname}/atlas.ts`, drawnIn(folder)].filter((path) => existsSync(path));
  return hashOf([filesIn(folder)]) + hashWithImports(sources);
}

export async function readArt(folder: string, state: string): Promise<PackagePictures> {
  const art = drawnIn(folder);
  // Whoever builds again in the same process reads it afresh: the address changes with the content.
  const drawn: PackageArt = existsSync(art) ? await import(`${pathToFileURL(art)}?${state}`) : {};
  const pictures = new Map<string, PictureSource>(Object.entries(drawn.pictures ?? {}));
  const files = filesIn(folder);
  for (const name of existsSync(files) ? readdirSync(files) : []) {
    const { width, height } = await loadImage(`${files}/${name}`);
    pictures.set(name.replace(/\.\w+$/, ''), { size: [width, height], file: `${files}/${name}` });
  }
  return { pictures, fonts: drawn.fonts ?? {} };
}
