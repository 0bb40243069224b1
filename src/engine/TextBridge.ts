import type { Rect } from './DisplayNode';
import { Stage } from './Stage';

interface TextBridgeStyle {
  size: number;
  /** Extra space between lines. */
  leading: number;
  color: string;
  font: string;
  align: 'left' | 'center' | 'right';
  multiline: boolean;
  password: boolean;
  /** The most characters that the text can have; 0 for any number. */
  maxLength: number;
}

interface TextBridgeEvents {
  /** Called when the player has changed the text. */
  input(value: string): void;
  blur(): void;
  /** Called when the player has pressed Enter in a field of one line. */
  submit(): void;
}

type Field = HTMLInputElement | HTMLTextAreaElement;

/** Key code of the keys that are part of an input method. Some browsers mark these keys in no other way. */
const COMPOSING = 229;

/** Height of a line of text, as a multiple of its font size. */
const LINE_HEIGHT = 1.3;

/**
 * Lets the player type. While a text input has the focus, an input field of the page lies over the stage, with the
 * browser's caret, selection and input methods. Under Node there is no such field; tests call `type` instead.
 */
class TextBridgeService {
  private field: Field | null = null;
  private events: TextBridgeEvents | null = null;
  private style: TextBridgeStyle | null = null;
  /** Position and size that the field has now, as text; empty before it is placed. */
  private placement = '';

  /** Whether the player is typing. */
  get active(): boolean {
    return this.events !== null;
  }

  /** Whether a field of the page shows the text, so that the stage must not draw it, too. */
  get showsText(): boolean {
    return this.field !== null;
  }

  /** Shows the field over a rectangle of the stage and gives it the focus. */
  open(area: Rect, value: string, style: TextBridgeStyle, events: TextBridgeEvents): void {
    this.close();
    this.events = events;
    this.style = style;
    Stage.root.raise('typing');
    if (typeof document === 'undefined') return;
    const field = makeField(value, style);
    this.field = field;
    this.listenToField(field, style);
    this.follow(area);
    const stage = document.querySelector<HTMLElement>('#stage');
    stage?.append(field);
    // Phones show their keyboard only if the field gets the focus during the tap. Any later, the next key could be
    // lost, too.
    field.focus();
    if (stage) keepFocus(stage);
    addEventListener('pointerdown', this.onPress, { capture: true });
  }

  /** Keeps the field over its rectangle when that moves or the stage is resized. Runs every frame. */
  follow({ x: left, y: top, width, height }: Rect): void {
    const { field, style } = this;
    if (!field || !style) return;
    const { x, y, zoom } = Stage.toPage(left, top);
    const placement = [x, y, width, height, zoom].join();
    if (placement === this.placement) return;
    this.placement = placement;
    field.style.left = `${x}px`;
    // The page puts half of the extra space above each line.
    field.style.top = `${y - (style.leading / 2) * zoom}px`;
    field.style.width = `${width * zoom}px`;
    field.style.height = `${height * zoom}px`;
    field.style.font = `${style.size * zoom}px/${(style.size * LINE_HEIGHT + style.leading) * zoom}px ${style.font}`;
  }

  /** Replaces the text in the field, for example when a handler has corrected what the player typed. */
  write(value: string): void {
    if (this.field && this.field.value !== value) this.field.value = value;
  }

  /** Selects the whole text, so that the next key replaces it. */
  selectAll(): void {
    this.field?.select();
  }

  /** Acts as if the player had typed this text; for tests. */
  type(value: string): void {
    this.events?.input(value);
  }

  /** Acts as if the player had pressed Enter; for tests. */
  submit(): void {
    this.events?.submit();
  }

  close(): void {
    const { events, field } = this;
    this.events = null;
    this.field = null;
    this.placement = '';
    if (field) removeEventListener('pointerdown', this.onPress, { capture: true });
    field?.remove();
    events?.blur();
  }

  private listenToField(field: Field, style: TextBridgeStyle): void {
    /** Whether the player is composing a Chinese word. Its letters are no text yet and must not be corrected. */
    let isComposing = false;
    const endWord = () => {
      if (isComposing) this.events?.input(field.value);
      isComposing = false;
    };
    field.addEventListener('input', (event) => {
      isComposing = (event as InputEvent).isComposing;
      if (!isComposing) this.events?.input(field.value);
    });
    field.addEventListener('compositionend', endWord);
    field.addEventListener('blur', () => {
      endWord();
      this.close();
    });
    field.addEventListener('keydown', (event) => this.onKeyDown(event as KeyboardEvent, style));
    field.addEventListener('keyup', (event) => event.stopPropagation());
  }

  private onKeyDown(event: KeyboardEvent, { multiline }: TextBridgeStyle): void {
    // Keys that the player types into the field are no commands of the game.
    event.stopPropagation();
    if (event.isComposing || event.keyCode === COMPOSING) return;
    if (event.key === 'Enter' && !multiline) this.events?.submit();
    if (event.key === 'Escape') this.close();
  }

  /**
   * The player presses outside of the field. The field loses its focus now, so that the pressed button already finds
   * the complete text. After a finger's tap the browser itself would remove the focus too late.
   */
  private readonly onPress = ({ target }: Event): void => {
    if (target !== this.field) this.field?.blur();
  };
}

function makeField(value: string, style: TextBridgeStyle): Field {
  const field = document.createElement(style.multiline ? 'textarea' : 'input') as Field;
  if (style.password) field.setAttribute('type', 'password');
  if (style.maxLength > 0) field.maxLength = style.maxLength;
  field.value = value;
  field.spellcheck = false;
  field.autocomplete = 'off';
  // Phones would write the first letter large, but "player1" and "Player1" are two accounts.
  field.autocapitalize = 'off';
  field.style.position = 'absolute';
  field.style.color = style.color;
  field.style.textAlign = style.align;
  field.style.caretColor = style.color;
  field.style.background = 'transparent';
  field.style.border = '0';
  field.style.padding = '0';
  field.style.margin = '0';
  field.style.outline = 'none';
  field.style.resize = 'none';
  return field;
}

/**
 * After a finger's tap, browsers also report a mouse press at the same place. It would take the focus from the field
 * again, so it is ignored until the next tap.
 */
function keepFocus(stage: HTMLElement): void {
  const ignoreMouse = (event: Event) => event.preventDefault();
  const stopIgnoring = () => stage.removeEventListener('mousedown', ignoreMouse);
  stage.addEventListener('mousedown', ignoreMouse);
  stage.addEventListener('pointerdown', stopIgnoring, { capture: true, once: true });
}

export const TextBridge = new TextBridgeService();
