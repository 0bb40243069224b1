import { Clock, type DisplayNode, type PointerInfo, type Rect, TextBridge } from '../../engine';
import { childKinds } from '../childKinds';
import type { TextChild } from '../format';
import { fontStack } from '../UiSettings';
import { fittingText, type Run } from './layout';
import { TextField } from './TextField';

const PROMPT_COLOR = '#7d7568';

/**
 * A field into which the player types. Raises 'focus', 'blur', 'submit' when he presses Enter, and 'input' after each
 * of his changes; a handler of 'input' may set another text.
 */
export class TextInput extends TextField {
  /** Whether dots are shown instead of the text. */
  password = false;
  /** The most characters that the text can have; 0 for any number. */
  maxLength = 0;

  private promptText = '';
  private allowedCharacters = '';
  /** Matches all characters that aren't allowed; null if every character is. */
  private forbidden: RegExp | null = null;
  private isFocused = false;

  constructor() {
    super();
    this.through = false;
    this.listen('down', this, (info: PointerInfo) => info.stop());
    this.listen('click', this, this.focus);
    this.listen('hidden', this, this.blur);
  }

  /** Text that is shown while the field is empty. */
  get prompt(): string {
    return this.promptText;
  }

  set prompt(value: string) {
    this.promptText = value;
    this.updateLayout();
  }

  /** The allowed characters, as in the brackets of a regular expression: `0-9`. '' allows all. */
  get restrict(): string {
    return this.allowedCharacters;
  }

  set restrict(value: string) {
    this.allowedCharacters = value;
    this.forbidden = value ? new RegExp(`[^${value.replace(/[\]\\]/g, '\\$&')}]`, 'g') : null;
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
    const style = { size, leading, color, align, font: fontStack(font), password, maxLength, multiline };
    TextBridge.open(this.stageArea, this.text, style, {
      input: (value) => this.onTyped(value),
      blur: () => this.onBlur(),
      submit: () => this.raise('submit', this),
    });
    this.isFocused = true;
    Clock.onFrame(this, this.updateField);
    this.updateLayout();
    this.raise('focus', this);
  }

  blur(): void {
    if (this.isFocused) TextBridge.close();
  }

  /** Selects the whole text if the field has the focus. */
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

  override applyLayout(def: TextChild): void {
    super.applyLayout(def);
    this.promptText = def.prompt ?? '';
    this.restrict = def.restrict ?? '';
    this.maxLength = def.maxLength ?? 0;
    this.password = def.password ?? false;
    this.singleLine = def.single ?? true;
    // While the player types, the browser shows the text in the middle of the field. So it doesn't move then.
    if (this.singleLine) this.restyle({ valign: def.style.valign ?? 'middle' });
  }

  override dispose(): void {
    this.blur();
    super.dispose();
  }

  protected override makeRuns(text: string): Run[] {
    const style = this.runStyle;
    // While the player types, the page's input field shows the text.
    const isShownByPage = this.isFocused && TextBridge.showsText;
    if (isShownByPage) return [{ text: '', style }];
    if (text === '') return [{ text: this.promptText, style: { ...style, color: PROMPT_COLOR } }];
    const shown = this.password ? '●'.repeat([...text].length) : text;
    const isCutOff = this.singleLine && this.autoSize === 'none';
    if (!isCutOff) return [{ text: shown, style }];
    return [{ text: fittingText(shown, style, this.width, this.letterSpacing), style }];
  }

  private onTyped(typed: string): void {
    let text = this.forbidden ? typed.replace(this.forbidden, '') : typed;
    if (this.maxLength > 0) text = [...text].slice(0, this.maxLength).join('');
    super.text = text;
    this.raise('input', this);
    // The text may be shorter than what was typed, or a handler may have changed it.
    if (this.isFocused) TextBridge.write(super.text);
  }

  private get stageArea(): Rect {
    const { width, height } = this;
    return { ...this.toStage(0, 0), width, height };
  }

  /**
   * Runs every frame while the player types: keeps the page's input field over this one, and closes it when this is
   * hidden.
   */
  private updateField(): void {
    for (let node: DisplayNode | null = this; node; node = node.parent) {
      if (!node.visible) this.blur();
    }
    TextBridge.follow(this.stageArea);
  }

  private onBlur(): void {
    if (!this.isFocused) return;
    this.isFocused = false;
    Clock.offFrame(this, this.updateField);
    this.updateLayout();
    this.raise('blur', this);
  }
}

childKinds.input = (def) => {
  const field = new TextInput();
  field.applyLayout(def);
  return field;
};
