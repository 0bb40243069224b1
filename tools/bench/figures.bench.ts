import { Container, Sprite, type Texture } from 'pixi.js';
import { Clock, canvasTexture, DisplayNode, makeCanvas, Sheet, SheetMovie, Stage } from '../../src/engine';
import { FRAME_MS, lowValue, pause, type SideTimes } from './measure';
import { createSmallRenderer } from './renderer';

const FIGURES = 1000;
/** Number of pictures in the animation. */
const POSES = 8;
const POSE_SIZE = 32;
/** Frames that are measured together. */
const FRAMES = 60;
const ROUNDS = 41;
const WARM_UP_ROUNDS = 3;
/** Frames for which a pose is shown. */
const POSE_FRAMES = 6;

/** One way to show the figures. */
interface Side {
  layer: Container;
  /** Moves all animations on by a frame. */
  playFrame(): void;
}

/** Makes a sprite sheet with a coloured bar as each pose. */
function makeSheet(): Sheet {
  const canvas = makeCanvas(POSES * POSE_SIZE, POSE_SIZE);
  const context = canvas.getContext('2d');
  const frames: Sheet['file']['frames'] = {};
  for (let i = 0; i < POSES; i++) {
    if (context) {
      context.fillStyle = `hsl(${i * 40} 80% 50%)`;
      context.fillRect(i * POSE_SIZE + i, 0, POSE_SIZE / 2, POSE_SIZE);
    }
    frames[i] = {
      frame: { x: i * POSE_SIZE, y: 0, w: POSE_SIZE, h: POSE_SIZE },
      spriteSourceSize: { x: 496, y: 480, w: POSE_SIZE, h: POSE_SIZE },
      sourceSize: { w: 1024, h: 1024 },
    };
  }
  return new Sheet({ frames, meta: { interval: POSE_FRAMES * FRAME_MS } }, canvasTexture(canvas, 1).source);
}

/** Places a sprite by the middle of its picture, as if nothing had been cut off around it. */
function place(sprite: Sprite, index: number): void {
  sprite.pivot.set(512, 512);
  sprite.position.set((index * 37) % 640, (index * 53) % 360);
}

/** The figures as the client shows them: the clock moves each animation on. */
function createFigures(sheet: Sheet): Side {
  const layer = new DisplayNode();
  for (let i = 0; i < FIGURES; i++) {
    const movie = new SheetMovie();
    movie.setSheet(sheet);
    place(movie, i);
    movie.play(i % POSES);
    // Some figures change their pose in each frame, never all at once.
    movie.advance((i % POSE_FRAMES) * FRAME_MS);
    layer.addChild(movie);
  }
  return { layer, playFrame: () => Clock.step(FRAME_MS) };
}

/** The same pictures, changed at the same times by the shortest possible loop. */
function createSprites(textures: readonly Texture[]): Side {
  const layer = new Container();
  const sprites = Array.from({ length: FIGURES }, (_, i) => {
    const sprite = new Sprite(textures[i % POSES]);
    place(sprite, i);
    return layer.addChild(sprite);
  });
  let frame = 0;
  const playFrame = () => {
    frame++;
    const pose = Math.floor(frame / POSE_FRAMES);
    for (let i = frame % POSE_FRAMES; i < FIGURES; i += POSE_FRAMES)
      sprites[i].texture = textures[(i + pose) % POSES];
  };
  return { layer, playFrame };
}

export default {
  name: '1,000 animated figures / the same sprites with the bare renderer',
  target: 1.3,
  async run(): Promise<{ ours: number; bare: number }> {
    const renderer = await createSmallRenderer();
    const sheet = makeSheet();
    const sides = { ours: createFigures(sheet), bare: createSprites(sheet.textures) };
    const times: SideTimes = { ours: [], bare: [] };
    const wasHidden = Stage.hidden;
    // The clock must not draw the stage: that would count for our side only.
    Stage.hidden = true;
    for (let round = -WARM_UP_ROUNDS; round < ROUNDS; round++) {
      // Each side is the first one in every other round.
      const order = round % 2 ? (['ours', 'bare'] as const) : (['bare', 'ours'] as const);
      for (const side of order) {
        const { layer, playFrame } = sides[side];
        const start = performance.now();
        for (let i = 0; i < FRAMES; i++) {
          playFrame();
          renderer.render({ container: layer });
        }
        if (round >= 0) times[side].push((performance.now() - start) / FRAMES);
        // Drawing may still be going on. Without this pause, it would slow down the next round.
        await pause(30);
      }
    }
    Stage.hidden = wasHidden;
    for (const { layer } of Object.values(sides)) layer.destroy({ children: true });
    renderer.destroy();
    return { ours: lowValue(times.ours), bare: lowValue(times.bare) };
  },
};
