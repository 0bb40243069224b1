import { textStyles } from '../../layouts/theme';
import type { Pair, TextStyle } from '../../src/toolkit/format';
import { clean } from './AttributeReader';
import { ReferenceReader } from './ReferenceReader';
import type { Element } from './xml';

const FILL_KINDS = ['left', 'right', 'top', 'bottom', 'clock', 'countdown'] as const;

/** Reads what an element shows: pictures, texts, lists and components in use. */
export class ElementReader extends ReferenceReader {
  /** What it says beyond its place, and the size it has by itself. */
  read(element: Element): { def: object; natural: Pair } {
    const { attributes } = element;
    const say = (name: string) => attributes.get(name);
    const size = this.sizeGiven(element);
    switch (element.tag) {
      case 'image': {
        const src = this.url(say('src') ?? this.fail(element, 'an image has a src'));
        const natural = this.scope.around.picture(src, this.file, element.line, size);
        const def = clean({
          type: 'image',
          src,
          color: this.color(element, 'color'),
          flip: this.choice(element, 'flip', ['x', 'y', 'both']),
          fill: this.choice(element, 'fillkind', FILL_KINDS),
          amount: this.optional(element, 'amount'),
          tile: say('tile') === 'yes' || undefined,
        });
        return { def, natural };
      }
      case 'loader': {
        const src = say('src');
        const address = src && !src.includes('.') ? this.url(src) : src;
        const natural: Pair =
          address?.startsWith('ui://') && !this.scope.around.component(address)
            ? this.scope.around.picture(address, this.file, element.line, size)
            : [0, 0];
        const def = clean({
          type: 'loader',
          src: address,
          fit: this.choice(element, 'fit', ['none', 'contain', 'cover', 'stretch']),
          auto: say('auto') === 'yes' || undefined,
          align: this.choice(element, 'align', ['left', 'center', 'right']),
          valign: this.choice(element, 'valign', ['top', 'middle', 'bottom']),
          fill: this.choice(element, 'fillkind', FILL_KINDS),
          color: this.color(element, 'color'),
        });
        return { def, natural };
      }
      case 'text':
      case 'rich':
      case 'input':
        return this.textual(element);
      case 'list':
        return { def: this.list(element), natural: [100, 100] };
      case 'use':
        return this.use(element);
      case 'shape': {
        const def = clean({
          type: 'shape',
          shape: this.choice(element, 'kind', ['rect', 'ellipse', 'polygon']),
          color: this.color(element, 'color'),
          line: this.color(element, 'line'),
          lineWidth: this.optional(element, 'line-width'),
          radius: this.optional(element, 'radius'),
          points: say('points')
            ?.split(/[\s,]+/)
            .map(Number),
        });
        return { def, natural: [100, 100] };
      }
      case 'movie':
        return {
          def: clean({
            type: 'movie',
            src: say('src') ?? '',
            playing: say('playing') === 'no' ? false : undefined,
          }),
          natural: [0, 0],
        };
      default:
        return { def: { type: 'holder' }, natural: [0, 0] };
    }
  }

  private textual(element: Element): { def: object; natural: Pair } {
    const { attributes } = element;
    const say = (name: string) => attributes.get(name);
    const styleName = say('style') ?? (element.tag === 'input' ? 'input' : 'body');
    const base = textStyles[styleName] ?? this.fail(element, `no text style ${styleName}`);
    const font = say('font');
    const fontUrl = font && !font.includes(' ') ? this.url(font) : undefined;
    if (fontUrl && !this.scope.around.hasFont(fontUrl)) this.fail(element, `no number art ${font}`);
    const style: TextStyle = {
      ...base,
      ...(clean({
        color: this.color(element, 'color'),
        size: this.optional(element, 'font-size'),
        font: fontUrl,
        bold: this.flag(element, 'bold'),
        italic: this.flag(element, 'italic'),
        underline: this.flag(element, 'underline'),
        align: this.choice(element, 'align', ['left', 'center', 'right']),
        valign: this.choice(element, 'valign', ['top', 'middle', 'bottom']),
        outline: say('outline') === 'none' ? '' : this.color(element, 'outline'),
        outlineWidth: this.optional(element, 'outline-width'),
        shadow: this.color(element, 'shadow'),
        leading: this.optional(element, 'leading'),
        spacing: this.optional(element, 'spacing'),
      }) as Partial<TextStyle>),
    };
    const isSized = attributes.has('size') || attributes.has('width') || attributes.has('fill');
    const given = this.choice(element, 'auto', ['both', 'height', 'none', 'shrink']);
    const auto =
      given ?? (!isSized ? 'both' : element.tag === 'rich' && !attributes.has('size') ? 'height' : 'none');
    if (auto === 'both' && attributes.has('height'))
      this.fail(element, 'a text without a width is as high as its letters: leave out its height');
    const text = say('text') ?? element.text;
    const def = clean({
      type: element.tag,
      text,
      style,
      auto,
      single:
        this.flag(element, 'single') ??
        (element.tag !== 'rich' && auto === 'none' && !text.includes('\n') && this.isOneLine(element, style)
          ? true
          : undefined),
      template: this.flag(element, 'template'),
      prompt: say('prompt'),
      restrict: say('restrict'),
      maxLength: this.optional(element, 'max'),
      password: this.flag(element, 'password'),
    });
    return { def, natural: [0, Math.ceil(style.size * 1.3)] };
  }

  /** A box as high as one line is meant for one line. */
  private isOneLine(element: Element, style: TextStyle): boolean {
    const height = this.sizeGiven(element)?.[1] ?? 0;
    return height > 0 && height < style.size * 2.6;
  }

  private list(element: Element): object {
    const { attributes } = element;
    const say = (name: string) => attributes.get(name);
    const item = say('item') ?? this.fail(element, 'a list has an item');
    const layout =
      this.choice(element, 'layout', ['column', 'row', 'grid', 'grid-down', 'pages']) ?? 'column';
    const gap = (say('gap') ?? '0').trim().split(/\s+/).map(Number);
    const controller = say('controller');
    if (controller) this.controller(element, controller);
    const bar = say('bar');
    return clean({
      type: 'list',
      item: this.componentUrl(element, item),
      layout,
      columns: this.optional(element, 'columns'),
      rows: this.optional(element, 'rows'),
      gap: [gap[0], gap[1] ?? gap[0]],
      align: this.choice(element, 'align', ['left', 'center', 'right']),
      valign: this.choice(element, 'valign', ['top', 'middle', 'bottom']),
      scroll:
        this.choice(element, 'scroll', ['none', 'vertical', 'horizontal', 'both']) ??
        (layout === 'column' || layout === 'grid' ? 'vertical' : 'horizontal'),
      bar: bar && this.componentUrl(element, bar),
      select: this.choice(element, 'select', ['single', 'multiple', 'none']),
      controller,
      virtual: say('virtual') === 'yes' || undefined,
      loop: say('loop') === 'yes' || undefined,
      margin: attributes.has('margin') ? this.quad(element, say('margin') ?? '') : undefined,
      items: element.children
        .filter(({ tag }) => tag === 'item')
        .map((one) => {
          this.checkAttributes(one, 'title icon name is');
          const icon = one.attributes.get('icon');
          const src = one.attributes.get('is');
          return clean({
            title: one.attributes.get('title'),
            icon: icon && this.url(icon),
            name: one.attributes.get('name'),
            src: src && this.componentUrl(one, src),
          });
        }),
    });
  }

  private use(element: Element): { def: object; natural: Pair } {
    const { attributes } = element;
    const say = (name: string) => attributes.get(name);
    const src = this.componentUrl(
      element,
      say('is') ?? this.fail(element, '<use> says which component it is'),
    );
    const used = this.scope.around.component(src);
    const picture = (name: string) => {
      const value = say(name);
      if (!value) return undefined;
      const url = this.url(value);
      this.scope.around.picture(url, this.file, element.line);
      return url;
    };
    const page = say('page');
    const [controller, number_] = page?.split(':') ?? [];
    const pages: Record<string, number> = {};
    for (const one of say('pages')?.split(/\s+/) ?? []) {
      const [name, value] = one.split(':');
      const target = used?.controllers.find((each) => each.name === name);
      if (!target) this.fail(element, `${say('is')} has no controller ${name}`);
      pages[name] = this.pageIndex(element, target, value);
    }
    const def = clean({
      type: 'use',
      src,
      title: say('title'),
      icon: picture('icon'),
      selectedTitle: say('selected-title'),
      selectedIcon: picture('selected-icon'),
      titleColor: this.color(element, 'title-color'),
      titleSize: this.optional(element, 'title-size'),
      checked: say('checked') === 'yes' || undefined,
      page: page && {
        controller,
        index: this.pageIndex(element, this.controller(element, controller), number_),
      },
      controllers: Object.keys(pages).length > 0 ? pages : undefined,
      value: this.optional(element, 'value'),
      max: this.optional(element, 'max'),
      items: say('items')?.split('|'),
      prompt: say('prompt'),
      maxLength: this.optional(element, 'max-length'),
      restrict: say('restrict'),
      password: say('password') === 'yes' || undefined,
    });
    return { def, natural: used?.size ?? [0, 0] };
  }
}
