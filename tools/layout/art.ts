import { existsSync, readdirSync } from 'node:fs';
import { pathToFileURL } from 'node:url';
import { loadImage } from '@napi-rs/canvas';
import type { Art, PackageArt } from '../../drawing/art';
import type { FontDef } from '../../src/toolkit/format';
import { hashOf, hashWithImports } from '../sources';

/** A picture of a package: drawn by code (`Art`) or read from a file. */
export type PictureSource = Art | { size: [number, number]; slice?: Art['slice']; file: string };

export interface PackagePictures {
  /** The pictures by name. */
  pictures: Map<string, PictureSource>;
  fonts: Record<string, FontDef>;
}

const drawingCodeOf = (folder: string) => `${folder}/art.ts`;
const imageFolderOf = (folder: string) => `${folder}/images`;

/** A hash of everything that a package's atlas depends on: its image files, and the code that draws and packs them. */
export function hashArt(folder: string): string {
  const code = [`${import.meta.dirname}/atlas.ts`, drawingCodeOf(folder)].filter((path) => existsSync(path));
  return hashOf([imageFolderOf(folder)]) + hashWithImports(code);
}

/** Lists the pictures and fonts of a package. `hash` is the result of `hashArt`. */
export async function readArt(folder: string, hash: string): Promise<PackagePictures> {
  const code = drawingCodeOf(folder);
  // Node remembers modules by their address. The hash in it makes Node load a changed module again.
  const art: PackageArt = existsSync(code) ? await import(`${pathToFileURL(code)}?${hash}`) : {};
  const pictures = new Map<string, PictureSource>(Object.entries(art.pictures ?? {}));
  const imageFolder = imageFolderOf(folder);
  const files = existsSync(imageFolder) ? readdirSync(imageFolder) : [];
  for (const file of files) {
    const path = `${imageFolder}/${file}`;
    const { width, height } = await loadImage(path);
    pictures.set(file.replace(/\.\w+$/, ''), { size: [width, height], file: path });
  }
  return { pictures, fonts: art.fonts ?? {} };
}
