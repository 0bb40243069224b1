import { registerFont } from '../src/engine/node-fonts';

const FAMILY = 'Letters of pictures';
registerFont(FAMILY);

/** The font of all letters in pictures, as `pen.font` takes it: no system's own, so they look the same everywhere. */
export const lettering = (size: number, style = 'bold'): string => `${style} ${size}px "${FAMILY}"`;
