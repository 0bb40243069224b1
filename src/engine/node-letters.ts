import { readdirSync } from 'node:fs';
import { GlobalFonts } from '@napi-rs/canvas';

const FILES = 'node_modules/@fontsource-variable/noto-sans-sc/files';

/** Gives canvases under Node the letters of the client's own font under a name, whatever the system has. */
export function registerLetters(family: string): void {
  if (GlobalFonts.has(family)) return;
  for (const file of readdirSync(FILES)) GlobalFonts.registerFromPath(`${FILES}/${file}`, family);
}
