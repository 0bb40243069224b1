import { Clock, type DisplayNode, type PointerInfo, type Rect, TextBridge } from '../../engine';
import { childKinds } from '../childKinds';
import type { TextChild } from '../format';
import { fontStack } from '../UiSettings';
import { fittingText, type Run } from './layout';
import { TextField } from './TextField';

const PROMPT_COLOR = '#7d7568';

/**
 * A field that the player types into. Raises 'input' at every change by the player (the handler may set
 * another text), 'focus', 'blur' and 'submit'.
 */
export class TextInput extends TextField {
  password = false;
  maxLength = 0;

  private promptText = '';
  private allowed: RegExp | null = null;
  private allowedClass = '';
  private isFocused = false;

  constructor() {
    super();
    this.through = false;
    this.listen('down', this, (info: PointerInfo) => info.stop());
    this.listen('click', this, this.focus);
    this.listen('hidden', this, this.blur);
  }

  /** Shown while the field is empty. */
  get prompt(): string {
    return this.promptText;
  }

  set prompt(value: string) {
    this.promptText = value;
    this.relayout();
  }

  /** The characters that may be typed, as a character class: `0-9`. */
  get restrict(): string {
    return this.allowedClass;
  }

  set restrict(value: string) {
    this.allowedClass = value;
    this.allowed = value ? new RegExp(`[^${value.replace(/[\]\\]/g, '\\$&')}]`, 'g') : null;
  }

  get multiline(): boolean {
    return !this.singleLine;
  }

  set multiline(value: boolean) {
    this.singleLine = !value;
  }

  get focused(): boolean {
    return this.isFocused;
  }

  focus(): void {
    if (this.isFocused || !this.enabled || !this.visible) return;
    const { size, leading = 0, color, align = 'left', font } = this.style;
    const { password, maxLength, multiline } = this;
    TextBridge.open(
      this.place,
      this.text,
      { size, leading, color, align, font: fontStack(font), password, maxLength, multiline },
      {
        input: (value) => this.accept(value),
        blur: () => this.onBlur(),
        submit: () => this.raise('submit', this),
      },
    );
    this.isFocused = true;
    Clock.onFrame(this, this.keepField);
    this.relayout();
    this.raise('focus', this);
  }

  blur(): void {
    if (this.isFocused) TextBridge.close();
  }

  /** Marks what stands in the field that is being typed into. */
  selectAll(): void {
    if (this.isFocused) TextBridge.selectAll();
  }

  override get text(): string {
    return super.text;
  }

  override set text(value: string) {
    super.text = value;
    if (this.isFocused) TextBridge.write(super.text);
  }

  override take(def: TextChild): void {
    super.take(def);
    this.promptText = def.prompt ?? '';
    this.restrict = def.restrict ?? '';
    this.maxLength = def.maxLength ?? 0;
    this.password = def.password ?? false;
    this.singleLine = def.single ?? true;
    // As the page's own field has it, or the letters would jump when the player begins to type.
    if (this.singleLine) this.restyle({ valign: def.style.valign ?? 'middle' });
  }

  override dispose(): void {
    this.blur();
    super.dispose();
  }

  protected override makeRuns(text: string): Run[] {
    const style = this.runStyle;
    // The page's own field shows the letters while the player types.
    if (this.isFocused && typeof document !== 'undefined') return [{ text: '', style }];
    if (text === '') return [{ text: this.promptText, style: { ...style, color: PROMPT_COLOR } }];
    const shown = this.password ? '●'.repeat([...text].length) : text;
    const isCut = this.singleLine && this.autoSize === 'none';
    return [{ text: isCut ? fittingText(shown, style, this.width, this.letterSpacing) : shown, style }];
  }

  private accept(typed: string): void {
    let value = this.allowed ? typed.replace(this.allowed, '') : typed;
    if (this.maxLength > 0) value = [...value].slice(0, this.maxLength).join('');
    super.text = value;
    this.raise('input', this);
    if (this.isFocused) TextBridge.write(super.text);
  }

  private get place(): Rect {
    const { width, height } = this;
    return { ...this.toStage(0, 0), width, height };
  }

  /** The page's field lies above the stage: by itself it would stay when a list scrolls, or a page turns. */
  private keepField(): void {
    for (let node: DisplayNode | null = this; node; node = node.parent) if (!node.visible) this.blur();
    TextBridge.follow(this.place);
  }

  private onBlur(): void {
    if (!this.isFocused) return;
    this.isFocused = false;
    Clock.offFrame(this, this.keepField);
    this.relayout();
    this.raise('blur', this);
  }
}

childKinds.input = (def) => {
  const field = new TextInput();
  field.take(def);
  return field;
};
