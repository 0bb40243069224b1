import { readdirSync } from 'node:fs';
import { GlobalFonts } from '@napi-rs/canvas';

const FONT_FOLDER = 'node_modules/@fontsource-variable/noto-sans-sc/files';

/** Makes the client's own font available to canvases under Node, with `family` as its name. */
export function registerFont(family: string): void {
  if (GlobalFonts.has(family)) return;
  for (const file of readdirSync(FONT_FOLDER)) GlobalFonts.registerFromPath(`${FONT_FOLDER}/${file}`, family);
}
