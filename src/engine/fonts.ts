import { measureContext } from './canvas';

/** Family of the client's own font. Texts use it when the system has no other font for Chinese. */
export const OWN_FONT = 'Noto Sans SC Variable';

/** Two characters that only fonts for Chinese contain. */
const SAMPLES = ['雾', '讠'];

/** Whether the system has a font for Chinese. Without one, both samples are drawn as the same empty box. */
function systemHasChineseFont(): boolean {
  const context = measureContext();
  context.font = '100px sans-serif';
  const [first, second] = SAMPLES.map((character) => {
    const {
      width,
      actualBoundingBoxLeft: left,
      actualBoundingBoxRight: right,
    } = context.measureText(character);
    return `${width} ${left} ${right}`;
  });
  return first !== second;
}

/**
 * Loads the client's own font if the system has none for Chinese. It must be complete before the first text is drawn:
 * a canvas doesn't redraw its text when a font arrives later.
 */
export async function loadMissingFont(): Promise<void> {
  if (systemHasChineseFont()) return;
  await import('@fontsource-variable/noto-sans-sc').catch((error) => console.warn(error));
  await Promise.allSettled([...document.fonts].map((face) => face.load()));
}
