import { Clock, FrameOrder, Sprite, Stage, Texture } from '../../engine';
import { SHARE } from '../align';
import { UiSettings } from '../UiSettings';
import { fontOf, type Piece, type TextLayout } from './layout';
import { type TextPage, type Writing, writePages } from './TextPage';

/** What the letters of a text have around them. */
interface Edge {
  outline?: string;
  outlineWidth?: number;
  /** Colour of a soft glow behind the letters. */
  shadow?: string;
}

type Align = 'left' | 'center' | 'right';

interface Drawn {
  texture: Texture;
  page: TextPage | null;
  users: number;
  /** When the last user left. */
  idleSince: number;
}

/** Textures of texts by what they show: equal texts share one, and a text that comes back finds it. */
const drawn = new Map<string, Drawn>();
const onDisplay = new Set<TextSprite>();
const waiting = new Set<TextSprite>();
const KEEP_IDLE_MS = 10_000;
const SWEEP_MS = 5_000;
const SHADOW_BLUR = 4;
/** A window whose edge is being dragged is given new pictures once it stands still. */
const STILL_MS = 200;
let sweptAt = 0;
/** How fine the pictures on display are, and when they may have to be finer. */
let sharpness = Stage.resolution;
let resizedAt = 0;

Clock.onFrame(waiting, drawWaiting, FrameOrder.beforeRender);
Stage.root.listen('resize', waiting, () => {
  resizedAt = Clock.now;
});

/** All texts on display get new pictures when a pixel of the screen isn't what it was. */
function sharpen(): void {
  if (sharpness === Stage.resolution || Clock.now - resizedAt < STILL_MS) return;
  sharpness = Stage.resolution;
  for (const text of onDisplay) waiting.add(text);
}

function drawWaiting(): void {
  sharpen();
  const seen = [...waiting].filter(isVisible);
  writePages(
    seen.flatMap((text) => text.order() ?? []),
    Stage.resolution,
  );
  for (const text of seen) text.draw();
  if (Clock.now - sweptAt < SWEEP_MS) return;
  sweptAt = Clock.now;
  for (const [key, entry] of drawn) {
    if (entry.users > 0 || Clock.now - entry.idleSince < KEEP_IDLE_MS) continue;
    drawn.delete(key);
    entry.page?.release(entry.texture);
  }
}

/** Whether nothing around a text on display hides it. */
function isVisible(text: Sprite): boolean {
  for (let at: Sprite['parent'] | Sprite = text; at; at = at.parent) if (!at.visible) return false;
  return true;
}

/**
 * Letters on display. Measuring is the layout's business and done at once; drawing waits until right
 * before the frame in which the text is seen. Off display it holds no picture.
 */
export class TextSprite extends Sprite {
  private layout: TextLayout | null = null;
  private edge: Edge = {};
  private align: Align = 'left';
  private room = 0;
  private current: Drawn | null = null;
  /** Names the picture that the text needs; empty for none. */
  private key = '';

  constructor() {
    super(Texture.EMPTY);
    this.listen('shown', this, this.onShown).listen('hidden', this, this.letGo);
  }

  /** Shows a layout, its lines aligned in a room of that width. */
  show(layout: TextLayout, room: number, align: Align, edge: Edge): void {
    this.layout = layout;
    this.room = room;
    this.align = align;
    this.edge = edge;
    if (this.onStage) waiting.add(this);
  }

  /** What must be drawn before the text can show; nothing when its picture is there already. */
  order(): Writing | null {
    const { layout, padding: pad } = this;
    this.key = layout ? this.describe(layout) : '';
    if (!layout || this.key === '' || drawn.has(this.key)) return null;
    const entry: Drawn = { texture: Texture.EMPTY, page: null, users: 0, idleSince: Clock.now };
    drawn.set(this.key, entry);
    const { resolution } = Stage;
    const last = layout.lines[layout.lines.length - 1];
    return {
      width: Math.ceil((layout.width + pad * 2) * resolution),
      height: Math.ceil((last.y + last.height + pad * 2) * resolution),
      write: (context) => {
        context.translate(pad, pad);
        this.paint(context, layout);
      },
      done: (texture, page) => Object.assign(entry, { texture, page }),
    };
  }

  /** Shows the picture that was ordered. */
  draw(): void {
    waiting.delete(this);
    const { layout, padding: pad } = this;
    if (!layout) return;
    this.pivot.set(pad - Math.round((this.room - layout.width) * SHARE[this.align]), pad);
    const entry = drawn.get(this.key) ?? null;
    if (entry === this.current) return;
    this.release();
    this.current = entry;
    if (entry) entry.users++;
    this.texture = entry?.texture ?? Texture.EMPTY;
  }

  override destroy(): void {
    this.letGo();
    super.destroy();
  }

  private get padding(): number {
    return (
      Math.ceil(
        (this.edge.outline ? (this.edge.outlineWidth ?? 1) : 0) + (this.edge.shadow ? SHADOW_BLUR : 0),
      ) + 1
    );
  }

  private onShown(): void {
    onDisplay.add(this);
    if (this.layout?.width) waiting.add(this);
  }

  private letGo(): void {
    onDisplay.delete(this);
    waiting.delete(this);
    this.release();
    this.texture = Texture.EMPTY;
  }

  private release(): void {
    if (!this.current) return;
    this.current.users--;
    this.current.idleSince = Clock.now;
    this.current = null;
  }

  /** All that makes a difference to the picture; empty when there is nothing to draw. */
  private describe(layout: TextLayout): string {
    const parts: string[] = [];
    for (const line of layout.lines) {
      for (const { text, run, x } of line.pieces) {
        if (text.trim() === '' && !run.style.underline) continue;
        parts.push(
          `${text}\u0001${fontOf(run.style)}${run.style.color}${run.style.underline ? '_' : ''}@${x | 0},${line.y}`,
        );
      }
    }
    if (parts.length === 0) return '';
    const { outline = '', outlineWidth = 1, shadow = '' } = this.edge;
    const align = layout.lines.length > 1 ? this.align : '';
    return `${parts.join('\u0002')}|${align}|${outline}${outlineWidth}${shadow}|${layout.spacing}|${Stage.resolution}`;
  }

  private paint(context: CanvasRenderingContext2D, layout: TextLayout): void {
    const { outline, outlineWidth = 1, shadow = 'transparent' } = this.edge;
    context.lineJoin = 'round';
    context.textBaseline = 'alphabetic';
    // Letters were measured one by one.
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
      // The edge has thrown the shadow.
      context.shadowColor = 'transparent';
    }
    this.eachPiece(layout, ({ run, text, width }, x, y) => {
      context.font = fontOf(run.style);
      const { color } = run.style;
      context.fillStyle = UiSettings.shades[color.toLowerCase()] ?? color;
      context.fillText(text, x, y);
      if (run.style.underline) context.fillRect(x, y + 2, width, 1);
    });
  }

  private eachPiece(layout: TextLayout, draw: (piece: Piece, x: number, y: number) => void): void {
    for (const line of layout.lines) {
      const left = Math.round((layout.width - line.width) * SHARE[this.align]);
      for (const piece of line.pieces) {
        if (!piece.run.image) draw(piece, left + piece.x, line.y + line.baseline);
      }
    }
  }
}
