/*
 * Turns one parsed layout element into a plain definition object plus the size it has by itself.
 * `read` picks a reader by tag; that reader checks attributes with the inherited helpers, resolves
 * names to addresses, and drops keys without a value through `withoutUndefined`. Nothing is kept
 * between calls: the readers share only the inherited `scope`, where pictures, fonts and
 * components are looked up, and `file`, which goes with picture lookups. A value that a check
 * refuses ends the reading with an exception, so no half-read definition is returned.
 */
import { textStyles } from '../../layouts/theme';
import type { Pair, TextStyle } from '../../src/toolkit/format';
import { withoutUndefined } from './AttributeReader';
import { ReferenceReader } from './ReferenceReader';
import type { Element } from './xml';

/**
 * `as const` keeps the exact words in the type, so `choice` returns one of them instead of any
 * string. Images and loaders share this list.
 */
const FILL_KINDS = ['left', 'right', 'top', 'bottom', 'clock', 'countdown'] as const;
const HORIZONTAL = ['left', 'center', 'right'] as const;
const VERTICAL = ['top', 'middle', 'bottom'] as const;
/** Height of a line of text, compared with its font size. */
const LINE_HEIGHT = 1.3;
/** Size of a list or shape for which the layout gives none. */
const DEFAULT_SIZE: Pair = [100, 100];

/**
 * Both parts are returned together because finding the size often needs the address that the
 * definition also contains. A 0 in `natural` means that the content gives no size for that side.
 */
interface Content {
  /** The part of the `ChildDef` that describes the content. */
  def: object;
  /** The size that the element has if the layout gives none. */
  natural: Pair;
}

/** Reads what an element shows: a picture, a text, a list, another component, … */
export class ElementReader extends ReferenceReader {
  /**
   * The tag alone decides which reader runs. Readers that return only a definition get their size
   * here, the others work it out themselves.
   */
  read(element: Element): Content {
    switch (element.tag) {
      case 'image':
        return this.readImage(element);
      case 'loader':
        return this.readLoader(element);
      case 'text':
      case 'rich':
      case 'input':
        return this.readText(element);
      case 'list':
        return { def: this.readList(element), natural: DEFAULT_SIZE };
      case 'use':
        return this.readUse(element);
      case 'shape':
        return { def: this.readShape(element), natural: DEFAULT_SIZE };
      case 'movie':
        return { def: this.readMovie(element), natural: [0, 0] };
      // A tag that isn't listed above is no error here: it becomes an empty holder without a size.
      default:
        return { def: { type: 'holder' }, natural: [0, 0] };
    }
  }

  private readImage(element: Element): Content {
    const src = this.toUrl(this.required(element, 'src', 'an image has a src'));
    // The address must be resolved first, because pictures are looked up by address and not by the
    // name in the layout.
    const natural = this.measurePicture(element, src);
    const def = withoutUndefined({
      type: 'image',
      src,
      color: this.color(element, 'color'),
      flip: this.choice(element, 'flip', ['x', 'y', 'both']),
      fill: this.choice(element, 'fillkind', FILL_KINDS),
      amount: this.number(element, 'amount'),
      tile: this.trueOrNothing(element, 'tile'),
    });
    return { def, natural };
  }

  /** A loader shows a picture or component of a package, or a file. Only a picture gives it a size. */
  private readLoader(element: Element): Content {
    const given = element.attributes.get('src');
    // A dot marks a file, whose path is kept as it is: `map/1.jpg` stays unchanged, while a name
    // without a dot goes through `toUrl`. A name in a package therefore can't contain a dot here.
    const isFile = given?.includes('.');
    const src = given && !isFile ? this.toUrl(given) : given;
    // Package addresses can mean a picture or a component. Only when no component is found is the
    // address measured as a picture; files and components keep the size [0, 0].
    const isPicture = src?.startsWith('ui://') && !this.scope.around.component(src);
    const natural: Pair = src && isPicture ? this.measurePicture(element, src) : [0, 0];
    const def = withoutUndefined({
      type: 'loader',
      src,
      fit: this.choice(element, 'fit', ['none', 'contain', 'cover', 'stretch']),
      auto: this.trueOrNothing(element, 'auto'),
      align: this.choice(element, 'align', HORIZONTAL),
      valign: this.choice(element, 'valign', VERTICAL),
      fill: this.choice(element, 'fillkind', FILL_KINDS),
      color: this.color(element, 'color'),
    });
    return { def, natural };
  }

  private readShape(element: Element): object {
    // Spaces and commas both separate numbers, so `0,0 10,0 5,8` becomes the flat list 0, 0, 10,
    // 0, 5, 8, in which x and y are not paired.
    const points = element.attributes.get('points')?.split(/[\s,]+/);
    return withoutUndefined({
      type: 'shape',
      shape: this.choice(element, 'kind', ['rect', 'ellipse', 'polygon']),
      color: this.color(element, 'color'),
      line: this.color(element, 'line'),
      lineWidth: this.number(element, 'line-width'),
      radius: this.number(element, 'radius'),
      points: points?.map(Number),
    });
  }

  /**
   * Only `playing="no"` is written to the definition. Any other value, or none, leaves the key
   * out.
   */
  private readMovie({ attributes }: Element): object {
    return withoutUndefined({
      type: 'movie',
      src: attributes.get('src') ?? '',
      playing: attributes.get('playing') === 'no' ? false : undefined,
    });
  }

  private readText(element: Element): Content {
    const { attributes } = element;
    // The order matters: the guess about a single line below needs the finished style, the
    // automatic size and the text.
    const style = this.readTextStyle(element);
    const auto = this.readAutoSize(element);
    // The attribute wins over the text between the tags, even if the attribute is empty.
    const text = attributes.get('text') ?? element.text;
    const def = withoutUndefined({
      type: element.tag,
      text,
      style,
      auto,
      single: this.flag(element, 'single') ?? this.guessSingleLine(element, { auto, text, style }),
      template: this.flag(element, 'template'),
      prompt: attributes.get('prompt'),
      restrict: attributes.get('restrict'),
      maxLength: this.number(element, 'max'),
      password: this.flag(element, 'password'),
    });
    // The width stays 0 because letters aren't measured here. The height is one line, rounded up:
    // font size 24 gives 31.2, so 32.
    return { def, natural: [0, Math.ceil(style.size * LINE_HEIGHT)] };
  }

  /** The text style of the theme, changed by the element's own attributes. */
  private readTextStyle(element: Element): TextStyle {
    const { attributes } = element;
    const defaultName = element.tag === 'input' ? 'input' : 'body';
    const name = attributes.get('style') ?? defaultName;
    const base = textStyles[name] ?? this.fail(element, `no text style ${name}`);
    // Missing attributes must be removed before the merge, because a key with `undefined` would
    // overwrite the theme's value. `outline="none"` is handled before `color`, which would look
    // for a colour of that name; its result isn't `undefined`, so it does replace the theme's
    // outline.
    const changes = withoutUndefined({
      color: this.color(element, 'color'),
      size: this.number(element, 'font-size'),
      font: this.readNumberFont(element),
      bold: this.flag(element, 'bold'),
      italic: this.flag(element, 'italic'),
      underline: this.flag(element, 'underline'),
      align: this.choice(element, 'align', HORIZONTAL),
      valign: this.choice(element, 'valign', VERTICAL),
      outline: attributes.get('outline') === 'none' ? '' : this.color(element, 'outline'),
      outlineWidth: this.number(element, 'outline-width'),
      shadow: this.color(element, 'shadow'),
      leading: this.number(element, 'leading'),
      spacing: this.number(element, 'spacing'),
    });
    return { ...base, ...(changes as Partial<TextStyle>) };
  }

  /** The address of a font whose characters are pictures. */
  private readNumberFont(element: Element): string | undefined {
    const font = element.attributes.get('font');
    if (!font) return undefined;
    const url = this.toUrl(font);
    // Checked while reading, so that a wrong font name is reported with the line of the element.
    if (!this.scope.around.hasFont(url)) this.fail(element, `no number art ${font}`);
    return url;
  }

  /** Which sides of a text follow its letters. Without the attribute `auto`, these are the sides that aren't given. */
  private readAutoSize(element: Element): 'both' | 'height' | 'none' | 'shrink' {
    const { attributes, tag } = element;
    const given = this.choice(element, 'auto', ['both', 'height', 'none', 'shrink']);
    // `fill` counts as a given width, whatever its value is.
    const hasWidth = attributes.has('size') || attributes.has('width') || attributes.has('fill');
    const widthGivenDefault = tag === 'rich' && !attributes.has('size') ? 'height' : 'none';
    // An explicit `auto` wins. Otherwise a text without a width gives `both`, `<rich width="200">`
    // gives `height` so that it can grow downwards, and `<text width="200">` or a rich text with
    // `size` gives `none`.
    const auto = given ?? (hasWidth ? widthGivenDefault : 'both');
    if (auto === 'both' && attributes.has('height'))
      this.fail(element, 'a text without a width is as high as its letters: leave out its height');
    return auto;
  }

  /** Returns `true` for a text that never wraps, because its box has only room for one line. */
  private guessSingleLine(
    element: Element,
    { auto, text, style }: { auto: string; text: string; style: TextStyle },
  ): true | undefined {
    // Rich texts, texts that resize or shrink, and texts with a line break are left undecided, as
    // their height says nothing certain about wrapping.
    if (element.tag === 'rich' || auto !== 'none' || text.includes('\n')) return undefined;
    const height = this.givenSize(element)?.[1] ?? 0;
    // With font size 20, two lines need 52: a box of height 40 is a single line, one of height 60
    // may wrap. A height of 0 means that none was given, so nothing is guessed.
    const hasRoomForTwoLines = height >= 2 * LINE_HEIGHT * style.size;
    return height > 0 && !hasRoomForTwoLines ? true : undefined;
  }

  private readList(element: Element): object {
    const { attributes } = element;
    const item = this.required(element, 'item', 'a list has an item');
    const layout =
      this.choice(element, 'layout', ['column', 'row', 'grid', 'grid-down', 'pages']) ?? 'column';
    // Columns and grids scroll vertically; `row`, `grid-down` and `pages` scroll horizontally
    // unless `scroll` says otherwise.
    const defaultScroll = layout === 'column' || layout === 'grid' ? 'vertical' : 'horizontal';
    const controller = attributes.get('controller');
    // The result isn't used, since the definition stores the controller's name and not its index.
    if (controller) this.findController(element, controller);
    const bar = attributes.get('bar');
    const margin = attributes.get('margin');
    // A single `gap` counts for both directions, so `4` becomes [4, 4]. `items` is an empty list,
    // not a missing key, if the element has no `<item>` children.
    return withoutUndefined({
      type: 'list',
      item: this.toComponentUrl(element, item),
      layout,
      columns: this.number(element, 'columns'),
      rows: this.number(element, 'rows'),
      gap: this.pairOrSingle(element, 'gap') ?? [0, 0],
      align: this.choice(element, 'align', HORIZONTAL),
      valign: this.choice(element, 'valign', VERTICAL),
      scroll: this.choice(element, 'scroll', ['none', 'vertical', 'horizontal', 'both']) ?? defaultScroll,
      bar: bar && this.toComponentUrl(element, bar),
      select: this.choice(element, 'select', ['single', 'multiple', 'none']),
      controller,
      virtual: this.trueOrNothing(element, 'virtual'),
      loop: this.trueOrNothing(element, 'loop'),
      margin: margin === undefined ? undefined : this.parseBorders(element, margin),
      items: element.children.filter(({ tag }) => tag === 'item').map((child) => this.readListItem(child)),
    });
  }

  /** Reads an `<item>`: a cell that the list has from the start. */
  private readListItem(element: Element): object {
    // Runs before anything is read, so a misspelt attribute is reported instead of being ignored.
    this.checkAttributes(element, 'title icon name is');
    const { attributes } = element;
    const icon = attributes.get('icon');
    const component = attributes.get('is');
    return withoutUndefined({
      title: attributes.get('title'),
      icon: icon && this.toUrl(icon),
      name: attributes.get('name'),
      src: component && this.toComponentUrl(element, component),
    });
  }

  /** Reads a `<use>`, which shows another component. */
  private readUse(element: Element): Content {
    const { attributes } = element;
    // Resolved before the rest, because both the size and the initial pages come from the
    // component at this address.
    const src = this.toComponentUrl(
      element,
      this.required(element, 'is', '<use> says which component it is'),
    );
    const natural = this.scope.around.component(src)?.size ?? [0, 0];
    const def = withoutUndefined({
      type: 'use',
      src,
      title: attributes.get('title'),
      icon: this.readPictureUrl(element, 'icon'),
      selectedTitle: attributes.get('selected-title'),
      selectedIcon: this.readPictureUrl(element, 'selected-icon'),
      titleColor: this.color(element, 'title-color'),
      titleSize: this.number(element, 'title-size'),
      checked: this.trueOrNothing(element, 'checked'),
      page: this.readPageToSelect(element),
      controllers: this.readInitialPages(element, src),
      value: this.number(element, 'value'),
      max: this.number(element, 'max'),
      items: attributes.get('items')?.split('|'),
      prompt: attributes.get('prompt'),
      maxLength: this.number(element, 'max-length'),
      restrict: attributes.get('restrict'),
      password: this.trueOrNothing(element, 'password'),
    });
    return { def, natural };
  }

  /** Reads `page="c1:bag"`: the page that is selected when the player clicks the component. */
  private readPageToSelect(element: Element): object | undefined {
    const text = element.attributes.get('page');
    if (!text) return undefined;
    const [name, page] = text.split(':');
    // The definition stores the page's index, not its name. The controller is found through
    // `findController`, without the used component's address; `readInitialPages` searches that
    // component's own controllers instead.
    return { controller: name, index: this.findPage(element, this.findController(element, name), page) };
  }

  /** Reads `pages="state:down"`: the pages that the controllers of the used component show at first. */
  private readInitialPages(element: Element, src: string): Record<string, number> | undefined {
    const text = element.attributes.get('pages');
    if (!text) return undefined;
    // For an unknown component the list is empty, so the first entry in `pages` fails below with
    // the message about a missing controller.
    const controllers = this.scope.around.component(src)?.controllers ?? [];
    const pages: Record<string, number> = {};
    // `state:down size:big` gives two entries, each with the index of its page. If a controller is
    // named twice, the last page counts.
    for (const part of text.split(/\s+/)) {
      const [name, page] = part.split(':');
      const controller = controllers.find((one) => one.name === name);
      if (!controller) this.fail(element, `${element.attributes.get('is')} has no controller ${name}`);
      pages[name] = this.findPage(element, controller, page);
    }
    return pages;
  }

  /** The address of a picture that an attribute names. A missing picture gets a placeholder. */
  private readPictureUrl(element: Element, attribute: string): string | undefined {
    const name = element.attributes.get(attribute);
    if (!name) return undefined;
    const url = this.toUrl(name);
    // Called for the lookup and not for the size it returns. The file and line tell where the
    // picture is used.
    this.scope.around.picture(url, this.file, element.line);
    return url;
  }

  /**
   * Passes on the size from the layout, if there is one. With `size="80 40" width="100"` that is
   * [100, 40], because a single side wins over `size`; `width="fill"` isn't a number and leaves
   * 80.
   */
  private measurePicture(element: Element, url: string): Pair {
    return this.scope.around.picture(url, this.file, element.line, this.givenSize(element));
  }
}
