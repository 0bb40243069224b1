import { SHARE } from '../align';
import { childKinds } from '../childKinds';
import type { TextChild, TextStyle } from '../format';
import { isAddress } from '../Packages';
import { UiObject } from '../UiObject';
import { ArtText } from './ArtText';
import { layoutText, type Run, type RunStyle, type TextLayout } from './layout';
import { chineseMarks } from './marks';
import { TextSprite } from './TextSprite';

type AutoSize = TextChild['auto'];

const SMALLEST = 8;
const VARIABLE = /\{(\w+)(?:=([^}]*))?\}/g;

/**
 * A text on display. Its size and lines are known as soon as it is set; drawing comes later.
 */
export class TextField extends UiObject {
  protected style: TextStyle = { color: '#ffffff', size: 14 };
  protected layout: TextLayout = { lines: [], spacing: 0, width: 0, height: 0 };

  /** The layout's colour. */
  private ownColor = this.style.color;
  private raw = '';
  private auto: AutoSize = 'both';
  private isSingle = false;
  private readonly letters = new TextSprite();
  private art: ArtText | null = null;
  private variables: Record<string, string | number> | null = null;
  private laying = false;

  constructor() {
    super();
    this.addChild(this.letters);
  }

  override get text(): string {
    return this.raw;
  }

  override set text(value: string) {
    const text = String(value ?? '');
    if (text === this.raw) return;
    this.raw = text;
    this.relayout();
  }

  override get color(): string {
    return this.style.color;
  }

  /** A row of a table that names none shows the layout's, whatever the row before has left. */
  override set color(color: string) {
    this.restyle({ color: color || this.ownColor });
  }

  override get fontSize(): number {
    return this.style.size;
  }

  override set fontSize(size: number) {
    this.restyle({ size });
  }

  get bold(): boolean {
    return this.style.bold ?? false;
  }

  set bold(bold: boolean) {
    this.restyle({ bold });
  }

  get align(): NonNullable<TextStyle['align']> {
    return this.style.align ?? 'left';
  }

  set align(align: NonNullable<TextStyle['align']>) {
    this.restyle({ align });
  }

  get valign(): NonNullable<TextStyle['valign']> {
    return this.style.valign ?? 'top';
  }

  set valign(valign: NonNullable<TextStyle['valign']>) {
    this.restyle({ valign });
  }

  /** Colour of the letters' edge; nothing for none. */
  get outline(): string {
    return this.style.outline ?? '';
  }

  set outline(outline: string) {
    this.restyle({ outline: outline || undefined });
  }

  /** Extra room between lines. */
  get leading(): number {
    return this.style.leading ?? 0;
  }

  set leading(leading: number) {
    this.restyle({ leading });
  }

  get letterSpacing(): number {
    return this.style.spacing ?? 0;
  }

  set letterSpacing(spacing: number) {
    this.restyle({ spacing });
  }

  get autoSize(): AutoSize {
    return this.auto;
  }

  set autoSize(value: AutoSize) {
    this.auto = value;
    this.relayout();
  }

  get singleLine(): boolean {
    return this.isSingle;
  }

  set singleLine(value: boolean) {
    this.isSingle = value;
    this.relayout();
  }

  /** Size of what is written, whatever the object's own. */
  get textWidth(): number {
    return this.art?.textWidth ?? this.layout.width;
  }

  get textHeight(): number {
    return this.art?.textHeight ?? this.layout.height;
  }

  /** Fills `{name}` in the text. */
  setVar(name: string, value: string | number): this {
    this.variables = { ...this.variables, [name]: value };
    this.relayout();
    return this;
  }

  get vars(): Readonly<Record<string, string | number>> {
    return this.variables ?? {};
  }

  set vars(values: Record<string, string | number>) {
    this.variables = { ...values };
    this.relayout();
  }

  /** Takes over how another field writes. */
  copyStyle(other: TextField): void {
    this.restyle(other.style);
  }

  restyle(change: Partial<TextStyle>): void {
    this.style = { ...this.style, ...change };
    this.relayout();
  }

  take(def: TextChild): void {
    this.style = def.style;
    this.ownColor = def.style.color;
    this.auto = def.auto;
    this.isSingle = def.single ?? false;
    if (def.template) this.variables = {};
    this.raw = def.text;
  }

  override applyBase(def: TextChild): void {
    super.applyBase(def);
    this.relayout();
  }

  /** The runs that are laid out; rich texts read their markup here. */
  protected makeRuns(text: string): Run[] {
    return chineseMarks([{ text, style: this.runStyle }]);
  }

  protected get runStyle(): RunStyle {
    const { size, color, font, bold, italic, underline } = this.style;
    return { size, color, font, bold, italic, underline };
  }

  protected get shownText(): string {
    const { variables } = this;
    if (!variables) return this.raw;
    return this.raw.replace(VARIABLE, (_all, name, preset = '') => `${variables[name] ?? preset}`);
  }

  protected relayout(): void {
    if (this.laying) return;
    this.laying = true;
    if (this.style.font && isAddress(this.style.font)) this.layArt(this.style.font);
    else this.layLetters();
    this.laying = false;
  }

  /** The lines have their places; `offsetY` is where the first one stands. */
  protected onLaidOut(_offsetY: number): void {}

  protected override onResized(byX: number): void {
    if (byX !== 0 || this.valign !== 'top' || this.auto === 'none') this.relayout();
  }

  private layLetters(): void {
    const { auto, style } = this;
    const wraps = auto !== 'both' && auto !== 'shrink' && !this.isSingle;
    const runs = this.makeRuns(this.shownText);
    const options = {
      width: wraps ? this.width : undefined,
      leading: style.leading ?? 0,
      spacing: style.spacing ?? 0,
    };
    this.layout = layoutText(runs, options);
    if (auto === 'shrink') this.shrink(runs, options);
    if (auto === 'both') this.resizeTo(this.layout.width, this.layout.height);
    else if (auto === 'height') this.resizeTo(this.width, this.layout.height);
    const shown = auto === 'none' ? this.cutLines() : this.layout.height;
    const { letters } = this;
    letters.show(this.layout, this.width, this.align, {
      outline: style.outline,
      outlineWidth: style.outlineWidth,
      shadow: style.shadow,
    });
    letters.y = Math.round((this.height - shown) * SHARE[this.valign]);
    this.onLaidOut(letters.y);
  }

  /** Leaves out lines that lie mostly below the field; gives the height of the others. */
  private cutLines(): number {
    const { lines } = this.layout;
    const fitting = lines.filter(({ y, height }, i) => i === 0 || y + height / 2 <= this.height);
    this.layout.lines = fitting;
    const last = fitting[fitting.length - 1];
    return last ? last.y + last.height : 0;
  }

  private shrink(runs: Run[], options: { leading: number; spacing: number }): void {
    let size = this.style.size;
    while (this.layout.width > this.width && size > SMALLEST) {
      size--;
      const by = size / this.style.size;
      const smaller = runs.map((run) => ({
        ...run,
        style: { ...run.style, size: Math.round(run.style.size * by) },
      }));
      this.layout = layoutText(smaller, options);
    }
  }

  private layArt(font: string): void {
    this.art ??= this.addChild(new ArtText());
    this.letters.visible = false;
    this.art.show(this.shownText, font, this.style.spacing ?? 0);
    if (this.auto === 'both') this.resizeTo(this.art.textWidth, this.art.textHeight);
    const share = this.align === 'left' ? 0 : this.align === 'center' ? 0.5 : 1;
    this.art.x = Math.round((this.width - this.art.textWidth) * share);
    this.art.y = Math.round((this.height - this.art.textHeight) * SHARE[this.valign]);
  }
}

childKinds.text = (def) => {
  const field = new TextField();
  field.take(def);
  return field;
};
