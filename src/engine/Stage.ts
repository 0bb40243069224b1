// Parts of the renderer that draw more than plain pictures: shapes, nine-part and repeated pictures, filters.
import 'pixi.js/graphics';
import 'pixi.js/sprite-nine-slice';
import 'pixi.js/sprite-tiling';
import 'pixi.js/filters';
import { WebGLRenderer } from 'pixi.js';
import { Clock, FrameOrder } from './Clock';
import { stageRoot } from './DisplayNode';
import { Host } from './Host';
import { KeyInfo } from './KeyInfo';
import { Pointer } from './Pointer';

/** The bit of each mouse button in a pointer event's `buttons`, by the number of the button. */
const BUTTON_BITS = [1, 4, 2, 8, 16];
/** Notches of the wheel per unit of `deltaY`, by the event's `deltaMode`: pixels, lines, pages. */
const NOTCHES_PER_UNIT = [1 / 100, 1 / 3, 3];
/** How often a hidden page is drawn. Without any drawing, the renderer would keep all nodes that have come and gone. */
const HIDDEN_FRAME_MS = 10_000;
/** The page's events that show that the player is there. */
const INPUTS = ['pointermove', 'pointerdown', 'wheel', 'keydown', 'input'] as const;
/** How many pixels of the page a finger may move during a click. */
const TOUCH_TOLERANCE = 10;

/**
 * The picture that the player sees. Its size is 1280 × 720 design pixels; one side grows to match the shape of the
 * screen. The root node raises 'resize', 'visibility', 'keydown', 'keyup', 'blur', and 'typing' when the player begins
 * to type into a field.
 */
class StageService {
  readonly root = stageRoot;
  designWidth = 1280;
  designHeight = 720;
  width = 1280;
  height = 720;
  /** Whether the page is in the background. */
  hidden = false;
  /** When the player last used his mouse, screen or keyboard, by `Clock.now`. */
  lastInputAt = 0;

  private renderer: WebGLRenderer | null = null;
  private canvas: HTMLCanvasElement | null = null;
  /** Pixels of the page per design pixel. */
  private zoom = 1;
  private drawnAt = 0;

  /** Pixels of the screen per design pixel. Texts are drawn at this resolution. */
  get resolution(): number {
    return this.renderer?.resolution ?? 1;
  }

  get pointerX(): number {
    return Pointer.x;
  }

  get pointerY(): number {
    return Pointer.y;
  }

  /** Replaces the design size. */
  setDesignSize(width: number, height: number): void {
    this.designWidth = width;
    this.designHeight = height;
  }

  /** Computes the stage's size from the shape of the screen, so that the whole design area stays visible. */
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

  /** Starts to draw into a canvas, by default the first one of the page. Without a canvas, nothing is drawn. */
  async start(canvas = document.querySelector('canvas')): Promise<void> {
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
    // Nodes that were built before now learn the stage's size. The page may also have changed its size meanwhile.
    this.resize(innerWidth, innerHeight);
    Clock.onFrame(this, this.render, FrameOrder.render);
    this.listenToPointer(canvas);
    this.listenToPage();
    this.listenToKeys();
    Clock.start();
  }

  /** Fits the stage to a new screen size and raises 'resize'. */
  resize(screenWidth: number, screenHeight: number): void {
    this.fit(screenWidth, screenHeight);
    this.renderer?.resize(this.width, this.height, this.zoom * devicePixelRatio);
    this.resizeCanvas();
    this.root.raise('resize');
  }

  render(): void {
    if (this.hidden && Clock.now - this.drawnAt < HIDDEN_FRAME_MS) return;
    this.drawnAt = Clock.now;
    this.renderer?.render({ container: this.root });
  }

  /** Converts a point of the stage to pixels of the page, for elements of the page that lie above the stage. */
  toPage(x: number, y: number): { x: number; y: number; zoom: number } {
    return { x: x * this.zoom, y: y * this.zoom, zoom: this.zoom };
  }

  private resizeCanvas(): void {
    if (!this.canvas) return;
    this.canvas.style.width = `${this.width * this.zoom}px`;
    this.canvas.style.height = `${this.height * this.zoom}px`;
  }

  /** Tells `Pointer` which finger and which keys an event belongs to. Returns the event's place on the stage. */
  private readPointer(canvas: HTMLCanvasElement, event: MouseEvent): [x: number, y: number] {
    if (event instanceof PointerEvent) {
      Pointer.finger = event.pointerId;
      Pointer.touchTolerance = event.pointerType === 'mouse' ? 0 : TOUCH_TOLERANCE / this.zoom;
    }
    Pointer.ctrl = event.ctrlKey;
    Pointer.shift = event.shiftKey;
    const frame = canvas.getBoundingClientRect();
    return [(event.clientX - frame.left) / this.zoom, (event.clientY - frame.top) / this.zoom];
  }

  private listenToPointer(canvas: HTMLCanvasElement): void {
    const read = (event: MouseEvent) => this.readPointer(canvas, event);
    canvas.addEventListener('pointerdown', (event) => {
      canvas.setPointerCapture(event.pointerId);
      // A finger doesn't move before it presses, so the node under it hasn't received 'over' yet.
      if (event.pointerType !== 'mouse') Pointer.move(...read(event));
      Pointer.press(...read(event), event.button);
    });
    canvas.addEventListener('pointermove', (event) => {
      const { button, buttons } = event;
      Pointer.move(...read(event));
      // While one mouse button is held, browsers report the other buttons by this event.
      if (button < 0) return;
      if (buttons & BUTTON_BITS[button]) Pointer.press(...read(event), button);
      else Pointer.release(...read(event), button);
    });
    canvas.addEventListener('pointerup', (event) => Pointer.release(...read(event), event.button));
    canvas.addEventListener('pointercancel', (event) => {
      read(event);
      Pointer.cancel();
    });
    canvas.addEventListener('pointerleave', (event) => {
      read(event);
      Pointer.leave();
    });
    canvas.addEventListener('contextmenu', (event) => event.preventDefault());
    canvas.addEventListener('wheel', (event) => {
      event.preventDefault();
      // Some browsers choose the unit of `deltaY` by whether `deltaMode` was read before it. So it is read first.
      const notches = NOTCHES_PER_UNIT[event.deltaMode];
      Pointer.wheel(...read(event), event.deltaY * notches);
    });
  }

  private listenToPage(): void {
    addEventListener('resize', () => this.onPageResize());
    this.watchPixelRatio();
    addEventListener('blur', () => this.root.raise('blur'));
    document.addEventListener('visibilitychange', () => {
      this.hidden = document.hidden;
      this.root.raise('visibility');
    });
    const noteInput = () => {
      this.lastInputAt = Clock.now;
    };
    // With `capture`, these listeners also hear of keys that a text field keeps to itself.
    for (const type of INPUTS) addEventListener(type, noteInput, { capture: true, passive: true });
  }

  /** Keys that the player types into a text field of the game don't arrive here. */
  private listenToKeys(): void {
    for (const type of ['keydown', 'keyup'] as const) {
      addEventListener(type, (event) => {
        // A field or button of the page around the game may have the focus.
        if (event.target === document.body && isCharacter(event)) event.preventDefault();
        this.root.raise(type, new KeyInfo(event.keyCode, event.key, event));
      });
    }
  }

  /**
   * A phone's keyboard may make the page lower. The stage keeps its size then, and the field that the player types into
   * is scrolled into view.
   */
  private onPageResize(): void {
    const field = document.activeElement;
    const isTyping = Host.isTouch && field?.matches('input, textarea');
    const isOnlyLower =
      innerWidth === Math.round(this.width * this.zoom) && innerHeight < this.height * this.zoom;
    if (isTyping && isOnlyLower) field?.scrollIntoView({ block: 'nearest' });
    else this.resize(innerWidth, innerHeight);
  }

  /** Adapts the resolution when the window moves to a monitor with finer pixels: the page raises no 'resize' then. */
  private watchPixelRatio(): void {
    const onChange = () => {
      this.resize(innerWidth, innerHeight);
      this.watchPixelRatio();
    };
    matchMedia(`(resolution: ${devicePixelRatio}dppx)`).addEventListener('change', onChange, { once: true });
  }
}

/**
 * Whether a key writes a character. Some browsers would search the page for the character, and the next keys wouldn't
 * reach the game. Shortcuts of the browser, such as Ctrl+R or F5, write no character.
 */
const isCharacter = ({ key, ctrlKey, altKey, metaKey }: KeyboardEvent): boolean =>
  key.length === 1 && !ctrlKey && !altKey && !metaKey;

export const Stage = new StageService();
