import type { Run, RunStyle } from './layout';

const ENTITIES = new Map([
  ['nbsp', '\u00a0'],
  ['lt', '<'],
  ['gt', '>'],
  ['amp', '&'],
  ['quot', '"'],
  ['apos', "'"],
]);
const ESCAPES: Record<string, string> = {
  '<': '&lt;',
  '>': '&gt;',
  '&': '&amp;',
  '"': '&quot;',
  "'": '&apos;',
  '#': '&#35;',
  '@': '&#64;',
  '\\': '&#92;',
};

/**
 * Escapes a text for use in a rich text, so that it is shown exactly as it is. Use it for all names, and for
 * everything else that players write. It also escapes the characters with which the codes for links and emojis begin.
 */
export function escapeMarkup(text: string): string {
  return text.replace(/[<>&"'#@\\]/g, (character) => ESCAPES[character]);
}

/** Escapes only the tags in a text. Use it for texts that may contain codes, such as chat messages with emojis. */
export function escapeTags(text: string): string {
  return text.replace(/[<>&"']/g, (character) => ESCAPES[character]);
}

/** A tag, an entity, plain text, or a single "<" or "&" that belongs to neither. */
const TOKEN = /<(\/?)([a-zA-Z]+)((?:"[^"]*"|'[^']*'|[^'"<>])*)>|&(#?\w+);|[^<&]+|[<&]/g;
const ATTRIBUTE = /([\w-]+)\s*=\s*(?:"([^"]*)"|'([^']*)'|([^\s"'>]+))/g;
const ENTITY = /&(#?\w+);/g;
const COLOUR = /^#[0-9a-f]{3,8}$|^[a-z]+$/i;
/**
 * Texts can only show the client's own pictures. Browsers read `%2e` as a dot, and ignore tabs and line breaks, so these
 * are forbidden, too.
 */
const OWN_PICTURE = /^(ui:\/\/|res\/)(?!.*\.\.)[^%\\\t\r\n]*$/s;
/** Width and height of pictures that name none. */
const DEFAULT_IMAGE_SIZE = 20;
const MAX_FONT_SIZE = 200;
const MAX_IMAGE_SIZE = 1280;

/** A tag that hasn't been closed, with the style of the text in it. */
interface OpenTag {
  tag: string;
  style: RunStyle;
  href?: string;
}

type Attributes = Record<string, string>;

/**
 * Reads the markup of a rich text. It knows the tags `font`, `span`, `b`, `i`, `u`, `br`, `img` and `a`. Other tags are
 * ignored, but their content is shown. The browser's own HTML parser isn't used, so no text can run scripts.
 */
export function parseMarkup(text: string, base: RunStyle): Run[] {
  return new MarkupReader(base).read(text);
}

/** Returns a text without its markup. */
export function plainText(markup: string): string {
  return parseMarkup(markup, { size: 12, color: '' })
    .map((run) => run.text)
    .join('');
}

class MarkupReader {
  private readonly runs: Run[] = [];
  /** The innermost tag is last. The first entry stands for the text outside of all tags. */
  private readonly openTags: OpenTag[];

  constructor(base: RunStyle) {
    this.openTags = [{ tag: '', style: base }];
  }

  read(text: string): Run[] {
    for (const [whole, slash, name, attributes, entity] of text.matchAll(TOKEN)) {
      if (entity !== undefined) this.addText(decodeEntity(entity) ?? whole);
      else if (name === undefined) this.addText(whole);
      else if (slash) this.closeTag(name.toLowerCase());
      else this.openTag(name.toLowerCase(), readAttributes(attributes));
    }
    return this.runs;
  }

  private get innermost(): OpenTag {
    return this.openTags[this.openTags.length - 1];
  }

  private addText(text: string): void {
    const { style, href } = this.innermost;
    const last = this.runs[this.runs.length - 1];
    const continuesLast = last && !last.image && last.style === style && last.href === href;
    if (continuesLast) last.text += text;
    else this.runs.push({ text, style, href });
  }

  private openTag(tag: string, attributes: Attributes): void {
    const { style, href } = this.innermost;
    switch (tag) {
      case 'br':
        this.addText('\n');
        break;
      case 'img': {
        const image = readImage(attributes);
        if (image) this.runs.push({ text: '', style, href, image });
        break;
      }
      case 'font':
        this.openTags.push({ tag, style: changeStyle(style, attributes), href });
        break;
      case 'span':
        this.openTags.push({ tag, style: changeStyle(style, readStyle(attributes.style)), href });
        break;
      case 'b':
        this.openTags.push({ tag, style: { ...style, bold: true }, href });
        break;
      case 'i':
        this.openTags.push({ tag, style: { ...style, italic: true }, href });
        break;
      case 'u':
        this.openTags.push({ tag, style: { ...style, underline: true }, href });
        break;
      case 'a':
        this.openTags.push({ tag, style: { ...style, underline: true }, href: attributes.href ?? '' });
    }
  }

  /** Closes a tag and all tags within it. A closing tag without an opening one is ignored. */
  private closeTag(tag: string): void {
    const index = this.openTags.findLastIndex((open) => open.tag === tag);
    if (index > 0) this.openTags.splice(index);
  }
}

/** Applies attributes of a `font` tag or CSS properties to a style. */
function changeStyle(style: RunStyle, attributes: Attributes): RunStyle {
  const changed = { ...style };
  const size = Number.parseFloat(attributes.size ?? attributes['font-size'] ?? '');
  const color = attributes.color?.trim() ?? '';
  if (size > 0 && size <= MAX_FONT_SIZE) changed.size = size;
  if (COLOUR.test(color)) changed.color = color;
  if (attributes['font-weight'] === 'bold') changed.bold = true;
  if (attributes['text-decoration'] === 'underline') changed.underline = true;
  return changed;
}

function readAttributes(text: string): Attributes {
  const attributes: Attributes = {};
  for (const [, name, doubleQuoted, singleQuoted, unquoted] of text.matchAll(ATTRIBUTE)) {
    const value = doubleQuoted ?? singleQuoted ?? unquoted;
    attributes[name.toLowerCase()] = value.replace(ENTITY, (whole, entity) => decodeEntity(entity) ?? whole);
  }
  return attributes;
}

/** Reads CSS properties: `color:#0f0;font-size:9`. */
function readStyle(text = ''): Attributes {
  const properties: Attributes = {};
  for (const rule of text.split(';')) {
    const [name, value] = rule.split(':');
    if (value) properties[name.trim().toLowerCase()] = value.trim();
  }
  return properties;
}

/** Returns nothing for pictures that aren't the client's own. */
function readImage(attributes: Attributes): Run['image'] {
  const src = attributes.src ?? '';
  if (!OWN_PICTURE.test(src)) return undefined;
  const style = readStyle(attributes.style);
  const length = (name: string, byDefault: number) => {
    const value = Number.parseFloat(style[name] ?? attributes[name] ?? '');
    return value >= 0 && value <= MAX_IMAGE_SIZE ? value : byDefault;
  };
  return {
    src,
    width: length('width', DEFAULT_IMAGE_SIZE),
    height: length('height', DEFAULT_IMAGE_SIZE),
    padding: length('padding', 0),
  };
}

/** The character for an entity: `lt`, `#60` or `#x3c`. Returns nothing for unknown ones. */
function decodeEntity(name: string): string | undefined {
  if (!name.startsWith('#')) return ENTITIES.get(name.toLowerCase());
  const isHexadecimal = /^#x/i.test(name);
  const code = isHexadecimal ? Number.parseInt(name.slice(2), 16) : Number.parseInt(name.slice(1), 10);
  return code > 0 && code <= 0x10ffff ? String.fromCodePoint(code) : undefined;
}
