import { Container, Sprite, type Texture, WebGLRenderer } from 'pixi.js';
import { Clock, canvasTexture, DisplayNode, makeCanvas, Sheet, SheetMovie, Stage } from '../../src/engine';
import { FRAME_MS, pause, undisturbed } from './measure';

const FIGURES = 1000;
const POSES = 8;
const POSE_SIZE = 32;
const FRAMES = 60;
const ROUNDS = 41;
const WARM_UP = 3;
/** Frames of the clock that a pose shows. */
const PACE = 6;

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
  return new Sheet({ frames, meta: { interval: PACE * FRAME_MS } }, canvasTexture(canvas, 1).source);
}

/** The place of a figure: its foot point, which is the middle of the untrimmed picture. */
function stand(sprite: Sprite, index: number): void {
  sprite.pivot.set(512, 512);
  sprite.position.set((index * 37) % 640, (index * 53) % 360);
}

/** Figures as the client shows them: each plays for itself, moved on by the clock. */
function ourFigures(sheet: Sheet): { layer: Container; frame(): void } {
  const layer = new DisplayNode();
  for (let i = 0; i < FIGURES; i++) {
    const movie = new SheetMovie();
    movie.setSheet(sheet);
    stand(movie, i);
    movie.play(i % POSES);
    // Figures change their poses at different times, some in every frame.
    movie.advance((i % PACE) * FRAME_MS);
    layer.addChild(movie);
  }
  return { layer, frame: () => Clock.step(FRAME_MS) };
}

/** The same pictures at the same pace, changed by the shortest loop that does it. */
function bareSprites(textures: readonly Texture[]): { layer: Container; frame(): void } {
  const layer = new Container();
  const sprites = Array.from({ length: FIGURES }, (_, i) => {
    const sprite = new Sprite(textures[i % POSES]);
    stand(sprite, i);
    return layer.addChild(sprite);
  });
  let time = 0;
  const frame = () => {
    time++;
    const pose = Math.floor(time / PACE);
    for (let i = time % PACE; i < FIGURES; i += PACE) sprites[i].texture = textures[(i + pose) % POSES];
  };
  return { layer, frame };
}

export default {
  name: '1,000 animated figures / the same sprites with the bare renderer',
  target: 1.3,
  async run(): Promise<{ ours: number; bare: number }> {
    const renderer = new WebGLRenderer();
    await renderer.init({
      canvas: makeCanvas(64, 36),
      width: 64,
      height: 36,
      skipExtensionImports: true,
    });
    const sheet = makeSheet();
    const sides = { ours: ourFigures(sheet), bare: bareSprites(sheet.textures) };
    const times = { ours: [] as number[], bare: [] as number[] };
    const { hidden } = Stage;
    // The stage's own picture is no part of either side.
    Stage.hidden = true;
    for (let round = -WARM_UP; round < ROUNDS; round++) {
      for (const side of round % 2 ? (['ours', 'bare'] as const) : (['bare', 'ours'] as const)) {
        const { layer, frame } = sides[side];
        const start = performance.now();
        for (let i = 0; i < FRAMES; i++) {
          frame();
          renderer.render({ container: layer });
        }
        if (round >= 0) times[side].push((performance.now() - start) / FRAMES);
        // Lets the graphics side catch up, so that no round waits for the one before.
        await pause(30);
      }
    }
    Stage.hidden = hidden;
    for (const { layer } of Object.values(sides)) layer.destroy({ children: true });
    renderer.destroy();
    return { ours: undisturbed(times.ours), bare: undisturbed(times.bare) };
  },
};
