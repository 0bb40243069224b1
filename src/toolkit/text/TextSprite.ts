import { Clock, canvasTexture, FrameOrder, makeCanvas, Sprite, Stage, Texture } from '../../engine';
import { fontOf, type TextLayout } from './layout';

/** What the letters of a text have around them. */
export interface Edge {
  outline?: string;
  outlineWidth?: number;
  /** Colour of a soft glow behind the letters. */
  shadow?: string;
}

export type Align = 'left' | 'center' | 'right';

interface Drawn {
  texture: Texture;
  users: number;
  /** When the last user left. */
  idleSince: number;
}

/** Textures of texts by what they show: equal texts share one, and a text that comes back finds it. */
const drawn = new Map<string, Drawn>();
const waiting = new Set<TextSprite>();
const KEEP_IDLE_MS = 10_000;
const SWEEP_MS = 5_000;
const SHADOW_BLUR = 4;
let sweptAt = 0;

Clock.onFrame(waiting, drawWaiting, FrameOrder.beforeRender);

function drawWaiting(): void {
  for (const text of waiting) if (isSeen(text)) text.draw();
  if (Clock.now - sweptAt < SWEEP_MS) return;
  sweptAt = Clock.now;
  for (const [key, entry] of drawn) {
    if (entry.users > 0 || Clock.now - entry.idleSince < KEEP_IDLE_MS) continue;
    drawn.delete(key);
    entry.texture.destroy(true);
  }
}

function isSeen(node: Sprite): boolean {
  let at: Sprite['parent'] | Sprite = node;
  while (at.visible) {
    if (!at.parent) return at === Stage.root;
    at = at.parent;
  }
  return false;
}

/**
 * Letters on display. Measuring is the layout's business and done at once; drawing waits until right
 * before the frame in which the text is seen.
 */
export class TextSprite extends Sprite {
  private layout: TextLayout | null = null;
  private edge: Edge = {};
  private align: Align = 'left';
  private room = 0;
  private current: Drawn | null = null;

  constructor() {
    super(Texture.EMPTY);
  }

  /** Shows a layout, its lines aligned in a room of that width. */
  show(layout: TextLayout, room: number, align: Align, edge: Edge): void {
    this.layout = layout;
    this.room = room;
    this.align = align;
    this.edge = edge;
    waiting.add(this);
  }

  draw(): void {
    waiting.delete(this);
    const { layout } = this;
    if (!layout) return;
    const key = this.describe(layout);
    const entry = key === '' ? null : (drawn.get(key) ?? this.drawNew(layout, key));
    if (entry === this.current) return;
    this.release();
    this.current = entry;
    if (entry) entry.users++;
    this.texture = entry?.texture ?? Texture.EMPTY;
    const pad = this.padding;
    this.pivot.set(pad, pad);
  }

  override destroy(): void {
    waiting.delete(this);
    this.release();
    super.destroy();
  }

  private get padding(): number {
    return (
      Math.ceil(
        (this.edge.outline ? (this.edge.outlineWidth ?? 1) : 0) + (this.edge.shadow ? SHADOW_BLUR : 0),
      ) + 1
    );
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
    const place = this.align === 'left' ? 0 : this.room;
    return `${parts.join('\u0002')}|${this.align}${place}|${outline}${outlineWidth}${shadow}|${layout.spacing}|${Stage.resolution}`;
  }

  private drawNew(layout: TextLayout, key: string): Drawn {
    const pad = this.padding;
    const { resolution } = Stage;
    const width = (this.align === 'left' ? layout.width : Math.max(this.room, layout.width)) + pad * 2;
    const canvas = makeCanvas(
      Math.max(Math.ceil(width * resolution), 1),
      Math.max(Math.ceil((layout.height + pad * 2) * resolution), 1),
    );
    const context = canvas.getContext('2d') as CanvasRenderingContext2D;
    context.scale(resolution, resolution);
    context.translate(pad, pad);
    this.paint(context, layout);
    const entry = { texture: canvasTexture(canvas, resolution), users: 0, idleSince: Clock.now };
    drawn.set(key, entry);
    return entry;
  }

  private paint(context: CanvasRenderingContext2D, layout: TextLayout): void {
    const { outline, outlineWidth = 1, shadow } = this.edge;
    const share = this.align === 'left' ? 0 : this.align === 'center' ? 0.5 : 1;
    context.lineJoin = 'round';
    context.textBaseline = 'alphabetic';
    if (layout.spacing) context.letterSpacing = `${layout.spacing}px`;
    for (const line of layout.lines) {
      const left = Math.round((this.room - line.width) * share);
      const y = line.y + line.baseline;
      for (const { run, text, x, width } of line.pieces) {
        if (run.image) continue;
        context.font = fontOf(run.style);
        if (shadow) {
          context.shadowColor = shadow;
          context.shadowBlur = SHADOW_BLUR;
        }
        if (outline) {
          context.strokeStyle = outline;
          context.lineWidth = outlineWidth * 2;
          context.strokeText(text, left + x, y);
        }
        context.fillStyle = run.style.color;
        context.fillText(text, left + x, y);
        context.shadowColor = 'transparent';
        if (run.style.underline) context.fillRect(left + x, y + 2, width, 1);
      }
    }
  }
}
