import { againstBare } from './againstBare';
import { step } from './crowd';

const FIGURES = 400;
/** Frames between two steps of a figure. */
const STEP_FRAMES = 40;

/** A town full of people, against the same pictures and texts moved with the bare renderer. */
export default {
  name: '200 players and 200 monsters walking / their pictures and texts with the bare renderer',
  target: 1.5,
  run: () =>
    againstBare(FIGURES, 8 * STEP_FRAMES, (frame, crowd, places) => {
      for (let i = frame % STEP_FRAMES; i < FIGURES; i += STEP_FRAMES)
        step(crowd[i].id, places[i], Math.floor(frame / STEP_FRAMES) + i);
    }),
};
