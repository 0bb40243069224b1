import { type Component, PictureLoader, RichText, type TextField, type UiObject } from '../../toolkit';

/** The differences from the usual look of a text in the tip. */
interface TextLook {
  x?: number;
  color?: string;
  fontSize?: number;
}

/** Components of one kind that a tip needs in changing numbers. After `reset` the same components are used again. */
export class PartPool<T extends UiObject> {
  private readonly all: T[] = [];
  private used = 0;

  constructor(private readonly make: () => T) {}

  /** Returns an unused component, and creates one if there is none. */
  take(): T {
    this.all[this.used] ??= this.make();
    const part = this.all[this.used];
    this.used += 1;
    return part;
  }

  /** Removes all components from the tip. */
  reset(): void {
    for (const part of this.all) part.removeSelf();
    this.used = 0;
  }
}

/** Builds the content of a tip: puts texts and pictures one below the other. */
export class PartStack {
  /** Distance in pixels from the top of the area to the next part. */
  top = 0;

  private readonly texts = new PartPool(() => new RichText());
  private readonly pictures = new PartPool(() => {
    const picture = new PictureLoader();
    picture.auto = true;
    picture.touchable = false;
    return picture;
  });

  /**
   * `left` and `width` are the x position and the width of the texts. The texts look like `style`, a text field of the
   * layout.
   */
  constructor(
    protected readonly area: Component,
    private readonly page: { left: number; width: number; style: TextField },
  ) {}

  /** Removes everything, so that another tip can be built. */
  reset(): void {
    this.texts.reset();
    this.pictures.reset();
    this.top = 0;
  }

  /** Leaves some pixels free. A negative number moves the next part up. */
  gap(pixels: number): this {
    this.top += pixels;
    return this;
  }

  text(markup: string, look: TextLook = {}): void {
    this.put(this.makeText(markup, look), look.x ?? this.page.left);
  }

  /** Adds a text at a fixed position. The next part doesn't move down. */
  textAt(markup: string, x: number, y: number, look: TextLook = {}): void {
    const text = this.makeText(markup, look);
    text.setXY(x, y);
    this.area.addChild(text);
  }

  /** Adds a picture at a fixed position. The next part doesn't move down. */
  picture(url: string, x: number, y: number, scale = 1): void {
    const picture = this.pictures.take();
    picture.url = url;
    picture.scale.set(scale);
    picture.setXY(x, y);
    this.area.addChild(picture);
  }

  /** Adds a horizontal line. */
  ruler(url: string, x: number): void {
    const ruler = this.pictures.take();
    ruler.scale.set(1);
    ruler.url = url;
    this.put(ruler, x);
  }

  /** Adds a component below the others. */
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
