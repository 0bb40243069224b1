import { compareWithBare } from './compareWithBare';
import { walkNearHome } from './crowd';

const FIGURES = 400;
/** Frames between two steps of a figure. */
const STEP_FRAMES = 40;

/** A town full of people who walk around. */
export default {
  name: '200 players and 200 monsters walking / their pictures and texts with the bare renderer',
  target: 1.5,
  run: () =>
    compareWithBare({
      figures: FIGURES,
      warmUpFrames: 8 * STEP_FRAMES,
      act(frame, crowd, places) {
        // In each frame, others take a step.
        const turn = Math.floor(frame / STEP_FRAMES);
        for (let i = frame % STEP_FRAMES; i < FIGURES; i += STEP_FRAMES)
          walkNearHome(crowd[i].id, places[i], turn + i);
      },
    }),
};
