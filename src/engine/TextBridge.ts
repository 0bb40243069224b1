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

/**
 * Typing, caret, selection and the system's input methods come from a field of the page that lies over the
 * stage while a text input has the focus. Outside a page there is none, and `type` stands for the player.
 */
class TextBridgeService {
  private field: Field | null = null;
  private events: TextBridgeEvents | null = null;

  get active(): boolean {
    return this.events !== null;
  }

  /** Shows the field over a rectangle of the stage and gives it the focus. */
  open(
    place: { x: number; y: number; width: number; height: number },
    value: string,
    style: TextBridgeStyle,
    events: TextBridgeEvents,
  ): void {
    this.close();
    this.events = events;
    if (typeof document === 'undefined') return;
    const field = document.createElement(style.multiline ? 'textarea' : 'input') as Field;
    if (style.password) field.setAttribute('type', 'password');
    if (style.maxLength > 0) field.maxLength = style.maxLength;
    field.value = value;
    field.spellcheck = false;
    field.autocomplete = 'off';
    const { x, y, zoom } = Stage.toPage(place.x, place.y);
    Object.assign(field.style, {
      position: 'absolute',
      left: `${x}px`,
      // The page puts half of the room above each line.
      top: `${y - (style.leading / 2) * zoom}px`,
      width: `${place.width * zoom}px`,
      height: `${place.height * zoom}px`,
      font: `${style.size * zoom}px/${(style.size * 1.3 + style.leading) * zoom}px ${style.font}`,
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
    // Letters on their way to a Chinese word are no text yet, and must not be corrected.
    field.addEventListener('input', (event) => {
      if (!(event as InputEvent).isComposing) this.events?.input(field.value);
    });
    field.addEventListener('compositionend', () => this.events?.input(field.value));
    field.addEventListener('blur', () => this.close());
    field.addEventListener('keydown', (event) => {
      // What is typed is no command of the game.
      event.stopPropagation();
      const { key, isComposing } = event as KeyboardEvent;
      if (isComposing) return;
      if (key === 'Enter' && !style.multiline) this.events?.submit();
      if (key === 'Escape') this.close();
    });
    field.addEventListener('keyup', (event) => event.stopPropagation());
    this.field = field;
    const stage = document.querySelector<HTMLElement>('#stage');
    stage?.append(field);
    // At once: phones show their keyboard only within the tap, and the next key may already be on its way.
    field.focus();
    if (stage) keepFocus(stage);
  }

  /** Puts another text into the field, as a handler may that corrects what was typed. */
  write(value: string): void {
    if (this.field && this.field.value !== value) this.field.value = value;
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
    field?.remove();
    events?.blur();
  }
}

/** After a finger's tap the page presses a mouse at the same place, which would take the focus away again. */
function keepFocus(stage: HTMLElement): void {
  const keep = (event: Event) => event.preventDefault();
  stage.addEventListener('mousedown', keep);
  const next = () => stage.removeEventListener('mousedown', keep);
  stage.addEventListener('pointerdown', next, { capture: true, once: true });
}

export const TextBridge = new TextBridgeService();
