// What is drawn beyond plain pictures: shapes, nine-part and repeated pictures, filters.
import 'pixi.js/graphics';
import 'pixi.js/sprite-nine-slice';
import 'pixi.js/sprite-tiling';
import 'pixi.js/filters';
import { WebGLRenderer } from 'pixi.js';
import { Clock, FrameOrder } from './Clock';
import { stageRoot } from './DisplayNode';
import { Host } from './Host';
import { Pointer } from './Pointer';

/** A key press as features hear it on `Stage.root`: 'keydown' and 'keyup'. */
export class KeyInfo {
  constructor(
    readonly keyCode: number,
    readonly key: string,
    readonly ctrl = false,
    readonly shift = false,
    readonly alt = false,
    readonly meta = false,
    private readonly source?: KeyboardEvent,
  ) {}

  preventDefault(): void {
    this.source?.preventDefault();
  }
}

/** Which bit of a pointer event's `buttons` stands for a button. */
const BUTTON_BITS = [1, 4, 2, 8, 16];
/** How far a wheel turns by a pixel, a line or a page, as browsers count; a mouse's notch is one. */
const WHEEL_UNITS = [1 / 100, 1 / 3, 3];
/** How seldom a hidden page is drawn. Not never: until then the renderer keeps a note of all that came and went. */
const HIDDEN_MS = 10_000;
/** How many pixels of the page a finger trembles. */
const TREMBLE = 10;

/**
 * The picture the player sees: 1280 × 720 design pixels, stretched on one side to the shape of the screen
 * and scaled to fill it. Its root node raises 'resize', 'visibility', 'keydown', 'keyup', 'blur' and
 * 'typing', when a field takes the keyboard.
 */
class StageService {
  readonly root = stageRoot;
  designWidth = 1280;
  designHeight = 720;
  width = 1280;
  height = 720;
  /** The page is in the background. */
  hidden = false;

  private renderer: WebGLRenderer | null = null;
  private canvas: HTMLCanvasElement | null = null;
  /** Screen pixels a design pixel covers. */
  private zoom = 1;
  private drawnAt = 0;

  /** Drawn pixels a design pixel has; texts are drawn as finely. */
  get resolution(): number {
    return this.renderer?.resolution ?? 1;
  }

  get pointerX(): number {
    return Pointer.x;
  }

  get pointerY(): number {
    return Pointer.y;
  }

  /** Fixes the size instead of following the screen's shape: one design pixel is one pixel of the page. */
  pinTo(width: number, height: number): void {
    this.designWidth = width;
    this.designHeight = height;
  }

  /** Fits the stage to the screen's shape: the design size is always seen whole. */
  fit(screenWidth: number, screenHeight: number): void {
    if (screenWidth <= 0 || screenHeight <= 0) return;
    if (screenWidth / screenHeight < this.designWidth / this.designHeight) {
      this.width = this.designWidth;
      this.height = Math.round((screenHeight * this.designWidth) / screenWidth);
    } else {
      this.width = Math.round((screenWidth * this.designHeight) / screenHeight);
      this.height = this.designHeight;
    }
    this.zoom = screenWidth / this.width;
  }

  /** Starts drawing into the canvas; without one everything works but nothing is drawn. */
  async start(canvas: HTMLCanvasElement | null): Promise<void> {
    if (!canvas) return;
    this.canvas = canvas;
    this.fit(innerWidth, innerHeight);
    this.renderer = new WebGLRenderer();
    await this.renderer.init({
      canvas,
      width: this.width,
      height: this.height,
      resolution: this.zoom * devicePixelRatio,
      antialias: false,
      backgroundColor: 0x0b0a09,
      skipExtensionImports: true,
    });
    // What was built before has the design size; and the page may have changed its own meanwhile.
    this.resize(innerWidth, innerHeight);
    Clock.onFrame(this, this.render, FrameOrder.render);
    this.hearPage(canvas);
    Clock.start();
  }

  /** Takes a new screen size and tells everybody who listens for 'resize'. */
  resize(screenWidth: number, screenHeight: number): void {
    this.fit(screenWidth, screenHeight);
    this.renderer?.resize(this.width, this.height, this.zoom * devicePixelRatio);
    this.placeCanvas();
    this.root.raise('resize');
  }

  render(): void {
    if (this.hidden && Clock.now - this.drawnAt < HIDDEN_MS) return;
    this.drawnAt = Clock.now;
    this.renderer?.render({ container: this.root });
  }

  /** Place and size of a stage rectangle on the page, for what the page itself draws (text inputs). */
  toPage(x: number, y: number): { x: number; y: number; zoom: number } {
    return { x: x * this.zoom, y: y * this.zoom, zoom: this.zoom };
  }

  private placeCanvas(): void {
    if (!this.canvas) return;
    this.canvas.style.width = `${this.width * this.zoom}px`;
    this.canvas.style.height = `${this.height * this.zoom}px`;
  }

  private hearPage(canvas: HTMLCanvasElement): void {
    const at = (event: MouseEvent): [number, number] => {
      if (event instanceof PointerEvent) {
        Pointer.finger = event.pointerId;
        Pointer.tremble = event.pointerType === 'mouse' ? 0 : TREMBLE / this.zoom;
      }
      Pointer.ctrl = event.ctrlKey;
      Pointer.shift = event.shiftKey;
      const frame = canvas.getBoundingClientRect();
      return [(event.clientX - frame.left) / this.zoom, (event.clientY - frame.top) / this.zoom];
    };
    canvas.addEventListener('pointerdown', (event) => {
      canvas.setPointerCapture(event.pointerId);
      // A finger has no hover: the node under it must be entered before it is pressed.
      if (event.pointerType !== 'mouse') Pointer.move(...at(event));
      Pointer.press(...at(event), event.button);
    });
    canvas.addEventListener('pointermove', (event) => {
      const { button, buttons } = event;
      Pointer.move(...at(event));
      // While one button of a mouse is held, this is how the others are told.
      if (button < 0) return;
      if (buttons & BUTTON_BITS[button]) Pointer.press(...at(event), button);
      else Pointer.release(...at(event), button);
    });
    canvas.addEventListener('pointerup', (event) => Pointer.release(...at(event), event.button));
    canvas.addEventListener('pointercancel', (event) => {
      at(event);
      Pointer.cancel();
    });
    canvas.addEventListener('pointerleave', (event) => {
      at(event);
      Pointer.leave();
    });
    canvas.addEventListener('contextmenu', (event) => event.preventDefault());
    canvas.addEventListener('wheel', (event) => {
      event.preventDefault();
      // The unit first: some browsers take who doesn't ask for it for one that counts in pixels.
      const unit = WHEEL_UNITS[event.deltaMode];
      Pointer.wheel(...at(event), event.deltaY * unit);
    });
    addEventListener('resize', () => this.followPage());
    this.hearDensity();
    addEventListener('blur', () => this.root.raise('blur'));
    document.addEventListener('visibilitychange', () => {
      this.hidden = document.hidden;
      this.root.raise('visibility');
    });
    for (const type of ['keydown', 'keyup'] as const) {
      addEventListener(type, (event) => {
        const { keyCode, key, ctrlKey, shiftKey, altKey, metaKey } = event;
        this.root.raise(type, new KeyInfo(keyCode, key, ctrlKey, shiftKey, altKey, metaKey, event));
      });
    }
  }

  /** A phone's keyboard may take its room from the page. The game keeps its size then, and shows what is typed. */
  private followPage(): void {
    const field = document.activeElement;
    const isTyping = Host.isTouch && field?.matches('input, textarea');
    const isLower =
      innerWidth === Math.round(this.width * this.zoom) && innerHeight < this.height * this.zoom;
    if (isTyping && isLower) field?.scrollIntoView({ block: 'nearest' });
    else this.resize(innerWidth, innerHeight);
  }

  /** A window that goes to a finer monitor keeps its size, and the page hears of no 'resize'. */
  private hearDensity(): void {
    const change = () => {
      this.resize(innerWidth, innerHeight);
      this.hearDensity();
    };
    matchMedia(`(resolution: ${devicePixelRatio}dppx)`).addEventListener('change', change, { once: true });
  }
}

export const Stage = new StageService();
