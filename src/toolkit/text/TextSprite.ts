import { Clock, FrameOrder, Sprite, Stage, Texture } from '../../engine';
import { SPACE_BEFORE } from '../align';
import { UiSettings } from '../UiSettings';
import { fontOf, type Piece, type TextLayout } from './layout';
import { type DrawRequest, drawPages, type TextPage } from './TextPage';

/** Outline and shadow of the letters. */
interface Edge {
  /** Colour of the outline. */
  outline?: string;
  outlineWidth?: number;
  /** Colour of a soft glow behind the letters. */
  shadow?: string;
}

type Align = 'left' | 'center' | 'right';

/** The picture of a text. Equal texts share it. */
interface TextPicture {
  texture: Texture;
  /** The page that contains the drawn text; null until it is drawn. */
  page: TextPage | null;
  /** Number of texts that show the picture now. */
  users: number;
  /** When the last user stopped showing it. */
  idleSince: number;
}

/** How long an unused picture is kept in case the text is shown again. */
const KEEP_IDLE_MS = 10_000;
/** Time between two searches for pictures that have been unused for too long. */
const CLEAN_UP_MS = 5_000;
const SHADOW_BLUR = 4;
/**
 * While the window of the browser is being resized, texts keep their pictures. They are drawn again this long after it.
 */
const RESIZE_PAUSE_MS = 200;

/** All pictures, by `TextSprite.key`. */
const pictures = new Map<string, TextPicture>();
/** All texts on the stage. */
const onDisplay = new Set<TextSprite>();
/** Texts on the stage whose picture must change. They wait until they are visible. */
const waiting = new Set<TextSprite>();
let cleanedUpAt = 0;
/** Resolution of the pictures on display. */
let drawnResolution = Stage.resolution;
let resizedAt = 0;

Clock.onFrame(waiting, drawWaiting, FrameOrder.beforeRender);
Stage.root.listen('resize', waiting, () => {
  resizedAt = Clock.now;
});

/** If the stage has another resolution than the pictures, all texts get new ones. */
function followResolution(): void {
  if (drawnResolution === Stage.resolution || Clock.now - resizedAt < RESIZE_PAUSE_MS) return;
  drawnResolution = Stage.resolution;
  for (const text of onDisplay) waiting.add(text);
}

function drawWaiting(): void {
  followResolution();
  const visible = [...waiting].filter((text) => text.isVisibleOnStage);
  drawPages(
    visible.flatMap((text) => text.requestPicture() ?? []),
    Stage.resolution,
  );
  for (const text of visible) text.showPicture();
  if (Clock.now - cleanedUpAt >= CLEAN_UP_MS) removeIdlePictures();
}

function removeIdlePictures(): void {
  cleanedUpAt = Clock.now;
  for (const [key, picture] of pictures) {
    if (picture.users > 0 || Clock.now - picture.idleSince < KEEP_IDLE_MS) continue;
    pictures.delete(key);
    picture.page?.release(picture.texture);
  }
}

/**
 * Draws the letters of a text. They were measured and placed before. A text is drawn right before the first frame in
 * which it is visible; while it isn't on the stage, it has no picture.
 */
export class TextSprite extends Sprite {
  private layout: TextLayout | null = null;
  private edge: Edge = {};
  private align: Align = 'left';
  /** Width of the text field. */
  private fieldWidth = 0;
  private picture: TextPicture | null = null;
  /** Key of the needed picture; '' for an empty text. */
  private key = '';

  constructor() {
    super(Texture.EMPTY);
    this.listen('shown', this, this.onShown).listen('hidden', this, this.onHidden);
  }

  show(layout: TextLayout, fieldWidth: number, align: Align, edge: Edge): void {
    this.layout = layout;
    this.fieldWidth = fieldWidth;
    this.align = align;
    this.edge = edge;
    if (this.onStage) waiting.add(this);
  }

  /** Decides which picture the text needs. If it isn't drawn yet, returns the request to draw it. */
  requestPicture(): DrawRequest | null {
    const { layout, padding } = this;
    this.key = layout ? this.makeKey(layout) : '';
    if (!layout || this.key === '' || pictures.has(this.key)) return null;
    const picture: TextPicture = { texture: Texture.EMPTY, page: null, users: 0, idleSince: Clock.now };
    pictures.set(this.key, picture);
    const { resolution } = Stage;
    const last = layout.lines[layout.lines.length - 1];
    return {
      width: Math.ceil((layout.width + padding * 2) * resolution),
      height: Math.ceil((last.y + last.height + padding * 2) * resolution),
      draw: (context) => {
        context.translate(padding, padding);
        this.drawText(context, layout);
      },
      done: (texture, page) => {
        picture.texture = texture;
        picture.page = page;
      },
    };
  }

  /** Shows the picture that `requestPicture` has decided on. */
  showPicture(): void {
    waiting.delete(this);
    const { layout, padding } = this;
    if (!layout) return;
    const left = Math.round((this.fieldWidth - layout.width) * SPACE_BEFORE[this.align]);
    this.pivot.set(padding - left, padding);
    const picture = pictures.get(this.key) ?? null;
    if (picture === this.picture) return;
    this.releasePicture();
    this.picture = picture;
    if (picture) picture.users++;
    this.texture = picture?.texture ?? Texture.EMPTY;
  }

  override destroy(): void {
    this.onHidden();
    super.destroy();
  }

  /** Space around the letters for their outline and shadow. */
  private get padding(): number {
    const { outline, outlineWidth = 1, shadow } = this.edge;
    return Math.ceil((outline ? outlineWidth : 0) + (shadow ? SHADOW_BLUR : 0)) + 1;
  }

  private onShown(): void {
    onDisplay.add(this);
    if (this.layout?.width) waiting.add(this);
  }

  private onHidden(): void {
    onDisplay.delete(this);
    waiting.delete(this);
    this.releasePicture();
    this.texture = Texture.EMPTY;
  }

  private releasePicture(): void {
    if (!this.picture) return;
    this.picture.users--;
    this.picture.idleSince = Clock.now;
    this.picture = null;
  }

  /**
   * Describes everything that affects the picture, so that equal texts have the same key. Returns '' for an empty text.
   */
  private makeKey(layout: TextLayout): string {
    const parts: string[] = [];
    for (const line of layout.lines) {
      for (const { text, run, x } of line.pieces) {
        const { color, underline } = run.style;
        const isInvisible = text.trim() === '' && !underline;
        if (isInvisible) continue;
        parts.push(`${text}\u0001${fontOf(run.style)}${color}${underline ? '_' : ''}@${x | 0},${line.y}`);
      }
    }
    if (parts.length === 0) return '';
    const { outline = '', outlineWidth = 1, shadow = '' } = this.edge;
    // Alignment moves lines against each other, so with a single line it makes no difference.
    const align = layout.lines.length > 1 ? this.align : '';
    return `${parts.join('\u0002')}|${align}|${outline}${outlineWidth}${shadow}|${layout.spacing}|${Stage.resolution}`;
  }

  private drawText(context: CanvasRenderingContext2D, layout: TextLayout): void {
    const { outline, outlineWidth = 1, shadow = 'transparent' } = this.edge;
    context.lineJoin = 'round';
    context.textBaseline = 'alphabetic';
    // The letters were measured one by one, so they must not move closer together.
    context.fontKerning = 'none';
    if (layout.spacing) context.letterSpacing = `${layout.spacing}px`;
    context.shadowColor = shadow;
    context.shadowBlur = shadow === 'transparent' ? 0 : SHADOW_BLUR * Stage.resolution;
    if (outline) {
      context.strokeStyle = outline;
      context.lineWidth = outlineWidth * 2;
      this.eachPiece(layout, ({ run, text }, x, y) => {
        context.font = fontOf(run.style);
        context.strokeText(text, x, y);
      });
      // The outline has a shadow already; the letters need no second one.
      context.shadowColor = 'transparent';
    }
    this.eachPiece(layout, ({ run, text, width }, x, y) => {
      const { color, underline } = run.style;
      context.font = fontOf(run.style);
      context.fillStyle = UiSettings.shades[color.toLowerCase()] ?? color;
      context.fillText(text, x, y);
      if (underline) context.fillRect(x, y + 2, width, 1);
    });
  }

  /** Calls `draw` for each piece of text with the place of its baseline. */
  private eachPiece(layout: TextLayout, draw: (piece: Piece, x: number, y: number) => void): void {
    for (const line of layout.lines) {
      const left = Math.round((layout.width - line.width) * SPACE_BEFORE[this.align]);
      for (const piece of line.pieces) {
        if (!piece.run.image) draw(piece, left + piece.x, line.y + line.baseline);
      }
    }
  }
}
