import { SPACE_BEFORE } from '../align';
import { childKinds } from '../childKinds';
import type { TextChild, TextStyle } from '../format';
import { isAddress } from '../Packages';
import { UiObject } from '../UiObject';
import { ArtText } from './ArtText';
import { layoutText, type Run, type RunStyle, type TextLayout } from './layout';
import { chineseMarks } from './marks';
import { TextSprite } from './TextSprite';

type AutoSize = TextChild['auto'];

/** Texts that shrink to fit don't get smaller than this. */
const MIN_FONT_SIZE = 8;
/** The most lines in one picture. A higher picture might be too large for the browser. */
const LINES_IN_PICTURE = 40;
/** A variable in the text: `{name}` or `{name=default}`. */
const VARIABLE = /\{(\w+)(?:=([^}]*))?\}/g;

/** Shows a text. Its lines and its size are computed as soon as the text is set; the letters are drawn later. */
export class TextField extends UiObject {
  protected style: TextStyle = { color: '#ffffff', size: 14 };
  protected layout: TextLayout = { lines: [], spacing: 0, width: 0, height: 0 };

  private layoutColor = this.style.color;
  /** The text as it was set, with its variables and markup. */
  private rawText = '';
  private auto: AutoSize = 'both';
  private isSingleLine = false;
  private readonly letters = new TextSprite();
  /** The pictures with the further lines of a long text, for which `letters` has no room. */
  private readonly nextLetters: TextSprite[] = [];
  /** Shows the text instead of `letters` if its font is number art. */
  private art: ArtText | null = null;
  /** Values of the variables; null if the text has none. */
  private variables: Record<string, string | number> | null = null;
  private isUpdating = false;

  constructor() {
    super();
    this.addChild(this.letters);
  }

  override get text(): string {
    return this.rawText;
  }

  override set text(value: string) {
    const text = String(value ?? '');
    if (text === this.rawText) return;
    this.rawText = text;
    this.updateLayout();
  }

  override get color(): string {
    return this.style.color;
  }

  /** '' sets the colour of the layout: rows of tables may name no colour. */
  override set color(color: string) {
    this.restyle({ color: color || this.layoutColor });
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

  /** Colour of the letters' outline; '' for none. */
  get outline(): string {
    return this.style.outline ?? '';
  }

  set outline(outline: string) {
    this.restyle({ outline: outline || undefined });
  }

  /** Extra space between lines. */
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
    this.updateLayout();
  }

  get singleLine(): boolean {
    return this.isSingleLine;
  }

  set singleLine(value: boolean) {
    this.isSingleLine = value;
    this.updateLayout();
  }

  /** Size of the text itself. The field can be larger. */
  get textWidth(): number {
    return this.art?.textWidth ?? this.layout.width;
  }

  get textHeight(): number {
    return this.art?.textHeight ?? this.layout.height;
  }

  /** Sets the value of the variable `{name}` in the text. */
  setVar(name: string, value: string | number): this {
    this.variables = { ...this.variables, [name]: value };
    this.updateLayout();
    return this;
  }

  /** The values of all variables. */
  get vars(): Readonly<Record<string, string | number>> {
    return this.variables ?? {};
  }

  set vars(values: Record<string, string | number>) {
    this.variables = { ...values };
    this.updateLayout();
  }

  /** Takes over the style of another field. */
  copyStyle(other: TextField): void {
    this.restyle(other.style);
  }

  restyle(change: Partial<TextStyle>): void {
    this.style = { ...this.style, ...change };
    this.updateLayout();
  }

  applyLayout(def: TextChild): void {
    this.style = def.style;
    this.layoutColor = def.style.color;
    this.auto = def.auto;
    this.isSingleLine = def.single ?? false;
    if (def.template) this.variables = {};
    this.rawText = def.text;
  }

  override applyBase(def: TextChild): void {
    super.applyBase(def);
    this.updateLayout();
  }

  /** Divides the text into runs with the same style. */
  protected makeRuns(text: string): Run[] {
    return chineseMarks([{ text, style: this.runStyle }]);
  }

  protected get runStyle(): RunStyle {
    const { size, color, font, bold, italic, underline } = this.style;
    return { size, color, font, bold, italic, underline };
  }

  /** The text with the values of its variables. */
  protected get shownText(): string {
    const { variables } = this;
    if (!variables) return this.rawText;
    return this.rawText.replace(
      VARIABLE,
      (_match, name, byDefault = '') => `${variables[name] ?? byDefault}`,
    );
  }

  /** Computes lines and size again. */
  protected updateLayout(): void {
    // The new size would otherwise start another update.
    if (this.isUpdating) return;
    this.isUpdating = true;
    try {
      const { font } = this.style;
      if (font && isAddress(font)) this.showArt(font);
      else this.showLetters();
    } finally {
      this.isUpdating = false;
    }
  }

  /** Called when all lines have their places. The first line begins at `top`. */
  protected onLaidOut(_top: number): void {}

  protected override onResized(byX: number): void {
    const usesHeight = this.valign !== 'top' || this.auto === 'none';
    if (byX !== 0 || usesHeight) this.updateLayout();
  }

  private showLetters(): void {
    const { auto, style } = this;
    const canWrap = (auto === 'height' || auto === 'none') && !this.isSingleLine;
    const runs = this.makeRuns(this.shownText);
    const options = {
      width: canWrap ? this.width : undefined,
      leading: style.leading ?? 0,
      spacing: style.spacing ?? 0,
    };
    this.layout = layoutText(runs, options);
    if (auto === 'shrink') this.shrink(runs, options);
    if (auto === 'both') this.resizeTo(this.layout.width, this.layout.height);
    if (auto === 'height') this.resizeTo(this.width, this.layout.height);
    if (auto === 'none') this.removeHiddenLines();
    const lastLine = this.layout.lines.at(-1);
    const height = auto === 'none' && lastLine ? lastLine.y + lastLine.height : this.layout.height;
    const top = Math.round((this.height - height) * SPACE_BEFORE[this.valign]);
    this.drawLines(top);
    this.onLaidOut(top);
  }

  /** Draws all lines. The first one begins at `top`. */
  private drawLines(top: number): void {
    const { layout, letters, nextLetters } = this;
    const { outline, outlineWidth, shadow } = this.style;
    const edge = { outline, outlineWidth, shadow };
    const sprites = Math.max(Math.ceil(layout.lines.length / LINES_IN_PICTURE), 1);
    for (const unused of nextLetters.splice(sprites - 1)) unused.destroy();
    while (nextLetters.length < sprites - 1) nextLetters.push(this.addChild(new TextSprite()));
    letters.show(linesOfPicture(layout, 0), this.width, this.align, edge);
    letters.y = top;
    for (const [i, sprite] of nextLetters.entries()) {
      const first = (i + 1) * LINES_IN_PICTURE;
      sprite.show(linesOfPicture(layout, first), this.width, this.align, edge);
      sprite.y = top + layout.lines[first].y;
    }
  }

  /** Removes lines of which less than half would be in the field. The first line always remains. */
  private removeHiddenLines(): void {
    this.layout.lines = this.layout.lines.filter(
      ({ y, height }, i) => i === 0 || y + height / 2 <= this.height,
    );
  }

  /** Reduces the font size until the text fits into the field's width. */
  private shrink(runs: Run[], options: { leading: number; spacing: number }): void {
    let { size } = this.style;
    while (this.layout.width > this.width && size > MIN_FONT_SIZE) {
      size--;
      const factor = size / this.style.size;
      const smaller = runs.map((run) => ({
        ...run,
        style: { ...run.style, size: Math.round(run.style.size * factor) },
      }));
      this.layout = layoutText(smaller, options);
    }
  }

  private showArt(font: string): void {
    this.art ??= this.addChild(new ArtText());
    const { art } = this;
    this.letters.visible = false;
    art.show(this.shownText, font, this.style.spacing ?? 0);
    if (this.auto === 'both') this.resizeTo(art.textWidth, art.textHeight);
    art.x = Math.round((this.width - art.textWidth) * SPACE_BEFORE[this.align]);
    art.y = Math.round((this.height - art.textHeight) * SPACE_BEFORE[this.valign]);
  }
}

/** Returns the lines for one picture, beginning with the line `first`. The picture begins at the top of this line. */
function linesOfPicture(layout: TextLayout, first: number): TextLayout {
  if (layout.lines.length <= LINES_IN_PICTURE) return layout;
  const lines = layout.lines.slice(first, first + LINES_IN_PICTURE);
  const top = lines[0].y;
  const width = Math.max(...lines.map((line) => line.width));
  return { ...layout, width, lines: lines.map((line) => ({ ...line, y: line.y - top })) };
}

childKinds.text = (def) => {
  const field = new TextField();
  field.applyLayout(def);
  return field;
};
