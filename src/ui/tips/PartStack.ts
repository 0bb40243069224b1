import { type Component, PictureLoader, RichText, type TextField, type UiObject } from '../../toolkit';

/** How a text of a tip differs from the others. */
interface TextLook {
  x?: number;
  color?: string;
  fontSize?: number;
}

/** Parts of one kind: those of earlier tips are used again. */
export class Parts<T extends UiObject> {
  private readonly all: T[] = [];
  private used = 0;

  constructor(private readonly make: () => T) {}

  take(): T {
    this.all[this.used] ??= this.make();
    return this.all[this.used++];
  }

  reset(): void {
    for (const part of this.all) part.removeSelf();
    this.used = 0;
  }
}

/** Texts and pictures of a tip, one below the other. */
export class PartStack {
  /** Where the next part will stand. */
  top = 0;

  private readonly texts = new Parts(() => new RichText());
  private readonly pictures = new Parts(() => {
    const picture = new PictureLoader();
    picture.auto = true;
    picture.touchable = false;
    return picture;
  });

  constructor(
    protected readonly area: Component,
    /** Where texts stand, how wide they are, and a field that writes as they do. */
    private readonly page: { left: number; width: number; style: TextField },
  ) {}

  reset(): void {
    this.texts.reset();
    this.pictures.reset();
    this.top = 0;
  }

  gap(pixels: number): this {
    this.top += pixels;
    return this;
  }

  text(markup: string, look: TextLook = {}): void {
    this.put(this.makeText(markup, look), look.x ?? this.page.left);
  }

  /** A text at a place of its own; the stack doesn't grow. */
  textAt(markup: string, x: number, y: number, look: TextLook = {}): void {
    const text = this.makeText(markup, look);
    text.setXY(x, y);
    this.area.addChild(text);
  }

  /** A picture at a place of its own. */
  picture(url: string, x: number, y: number, scale = 1): void {
    const picture = this.pictures.take();
    picture.url = url;
    picture.scale.set(scale);
    picture.setXY(x, y);
    this.area.addChild(picture);
  }

  ruler(url: string, x: number): void {
    const ruler = this.pictures.take();
    ruler.scale.set(1);
    ruler.url = url;
    this.put(ruler, x);
  }

  put(part: UiObject, x: number): void {
    part.setXY(x, this.top);
    this.area.addChild(part);
    this.top += part.height;
  }

  private makeText(markup: string, { color, fontSize }: TextLook): RichText {
    const text = this.texts.take();
    text.copyStyle(this.page.style);
    text.autoSize = 'height';
    text.width = this.page.width;
    if (color) text.color = color;
    if (fontSize) text.fontSize = fontSize;
    text.text = markup;
    return text;
  }
}
