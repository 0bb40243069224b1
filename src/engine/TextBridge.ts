import type { Rect } from './DisplayNode';
import { Stage } from './Stage';

interface TextBridgeStyle {
  size: number;
  /** Room between lines, beside that which the letters bring. */
  leading: number;
  color: string;
  font: string;
  align: 'left' | 'center' | 'right';
  multiline: boolean;
  password: boolean;
  maxLength: number;
}

interface TextBridgeEvents {
  input(value: string): void;
  blur(): void;
  submit(): void;
}

type Field = HTMLInputElement | HTMLTextAreaElement;

/** The key code of what belongs to an input method. Some browsers say so by nothing else. */
const COMPOSING = 229;

/**
 * Typing, caret, selection and the system's input methods come from a field of the page that lies over the
 * stage while a text input has the focus. Outside a page there is none, and `type` stands for the player.
 */
class TextBridgeService {
  private field: Field | null = null;
  private events: TextBridgeEvents | null = null;
  private style: TextBridgeStyle | null = null;
  private placed = '';

  get active(): boolean {
    return this.events !== null;
  }

  /** Shows the field over a rectangle of the stage and gives it the focus. */
  open(place: Rect, value: string, style: TextBridgeStyle, events: TextBridgeEvents): void {
    this.close();
    this.events = events;
    this.style = style;
    Stage.root.raise('typing');
    if (typeof document === 'undefined') return;
    const field = document.createElement(style.multiline ? 'textarea' : 'input') as Field;
    if (style.password) field.setAttribute('type', 'password');
    if (style.maxLength > 0) field.maxLength = style.maxLength;
    field.value = value;
    field.spellcheck = false;
    field.autocomplete = 'off';
    // "player1" and "Player1" are two accounts.
    field.autocapitalize = 'off';
    Object.assign(field.style, {
      position: 'absolute',
      color: style.color,
      textAlign: style.align,
      caretColor: style.color,
      background: 'transparent',
      border: '0',
      padding: '0',
      margin: '0',
      outline: 'none',
      resize: 'none',
    });
    let hasLooseLetters = false;
    field.addEventListener('input', (event) => {
      // Letters on their way to a Chinese word are no text yet, and must not be corrected.
      hasLooseLetters = (event as InputEvent).isComposing;
      if (!hasLooseLetters) this.events?.input(field.value);
    });
    const endWord = () => {
      if (hasLooseLetters) this.events?.input(field.value);
      hasLooseLetters = false;
    };
    field.addEventListener('compositionend', endWord);
    field.addEventListener('blur', () => {
      endWord();
      this.close();
    });
    field.addEventListener('keydown', (event) => {
      // What is typed is no command of the game.
      event.stopPropagation();
      const { key, keyCode, isComposing } = event as KeyboardEvent;
      if (isComposing || keyCode === COMPOSING) return;
      if (key === 'Enter' && !style.multiline) this.events?.submit();
      if (key === 'Escape') this.close();
    });
    field.addEventListener('keyup', (event) => event.stopPropagation());
    this.field = field;
    this.follow(place);
    const stage = document.querySelector<HTMLElement>('#stage');
    stage?.append(field);
    // At once: phones show their keyboard only within the tap, and the next key may already be on its way.
    field.focus();
    if (stage) keepFocus(stage);
    addEventListener('pointerdown', this.onPress, { capture: true });
  }

  /** Keeps the field over its rectangle of the stage, wherever that goes and however large it is drawn. */
  follow({ x: left, y: top, width, height }: Rect): void {
    const { field, style } = this;
    if (!field || !style) return;
    const { x, y, zoom } = Stage.toPage(left, top);
    const placed = [x, y, width, height, zoom].join();
    if (placed === this.placed) return;
    this.placed = placed;
    Object.assign(field.style, {
      left: `${x}px`,
      // The page puts half of the room above each line.
      top: `${y - (style.leading / 2) * zoom}px`,
      width: `${width * zoom}px`,
      height: `${height * zoom}px`,
      font: `${style.size * zoom}px/${(style.size * 1.3 + style.leading) * zoom}px ${style.font}`,
    });
  }

  /** Puts another text into the field, as a handler may that corrects what was typed. */
  write(value: string): void {
    if (this.field && this.field.value !== value) this.field.value = value;
  }

  /** Marks the whole text: the next key replaces it. */
  selectAll(): void {
    this.field?.select();
  }

  /** What a player would do at the keyboard; for tests. */
  type(value: string): void {
    this.events?.input(value);
  }

  submit(): void {
    this.events?.submit();
  }

  close(): void {
    const { events, field } = this;
    this.events = null;
    this.field = null;
    this.placed = '';
    if (field) removeEventListener('pointerdown', this.onPress, { capture: true });
    field?.remove();
    events?.blur();
  }

  /** What is pressed must find all that was typed. After a finger's tap the page itself would say so too late. */
  private readonly onPress = ({ target }: Event): void => {
    if (target !== this.field) this.field?.blur();
  };
}

/** After a finger's tap the page presses a mouse at the same place, which would take the focus away again. */
function keepFocus(stage: HTMLElement): void {
  const keep = (event: Event) => event.preventDefault();
  stage.addEventListener('mousedown', keep);
  const next = () => stage.removeEventListener('mousedown', keep);
  stage.addEventListener('pointerdown', next, { capture: true, once: true });
}

export const TextBridge = new TextBridgeService();
