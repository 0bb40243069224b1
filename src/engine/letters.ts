import { measureContext } from './canvas';

/** The family of the client's own letters, which texts name last. */
export const OWN_LETTERS = 'Noto Sans SC Variable';

/** Two letters of which only fonts for Chinese have both; the box that stands for a missing one always looks the same. */
const SAMPLES = ['雾', '讠'];

function systemHasLetters(): boolean {
  const pen = measureContext();
  pen.font = '100px sans-serif';
  const [one, other] = SAMPLES.map((letter) => {
    const { width, actualBoundingBoxLeft: left, actualBoundingBoxRight: right } = pen.measureText(letter);
    return `${width} ${left} ${right}`;
  });
  return one !== other;
}

/**
 * Fetches letters where the system has none for Chinese. All of them, and before the first text is drawn: a canvas
 * shows boxes for what comes later.
 */
export async function fetchMissingLetters(): Promise<void> {
  if (systemHasLetters()) return;
  await import('@fontsource-variable/noto-sans-sc').catch((error) => console.warn(error));
  await Promise.allSettled([...document.fonts].map((face) => face.load()));
}
