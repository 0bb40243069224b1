import { registerFont } from '../src/engine/node-fonts';

const FAMILY = 'Letters of pictures';
registerFont(FAMILY);

/**
 * The font of all letters in pictures, as a value for `pen.font`. The project brings its own font, so that the pictures
 * look the same on every computer.
 */
export const lettering = (size: number, style = 'bold'): string => `${style} ${size}px "${FAMILY}"`;
