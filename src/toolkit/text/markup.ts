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
};

/** Makes text from outside harmless for rich texts: it shows as it is, whatever it holds. */
export function escapeMarkup(text: string): string {
  return text.replace(/[<>&"']/g, (char) => ESCAPES[char]);
}

const TOKEN = /<(\/?)([a-zA-Z]+)((?:"[^"]*"|'[^']*'|[^'"<>])*)>|&(#?\w+);|[^<&]+|[<&]/g;
const ATTRIBUTE = /([\w-]+)\s*=\s*(?:"([^"]*)"|'([^']*)'|([^\s"'>]+))/g;
const COLOUR = /^#[0-9a-f]{3,8}$|^[a-z]+$/i;
/** Pictures in texts come from the client's own resources only; `%2e` would be a dot to the browser. */
const OWN_PICTURE = /^(ui:\/\/|res\/)(?!.*(\.\.|%|\\))/;
const DEFAULT_IMAGE = 20;

interface Open {
  tag: string;
  style: RunStyle;
  href?: string;
}

type Attributes = Record<string, string>;

/**
 * Reads the few tags that rich texts know: font, span, b, i, u, br, img and a. Others are left out and
 * their content shows. This never goes through the page's own HTML.
 */
export function parseMarkup(text: string, base: RunStyle): Run[] {
  const runs: Run[] = [];
  const open: Open[] = [{ tag: '', style: base }];
  const put = (piece: string) => {
    const { style, href } = open[open.length - 1];
    const last = runs[runs.length - 1];
    if (last && !last.image && last.style === style && last.href === href) last.text += piece;
    else runs.push({ text: piece, style, href });
  };
  for (const [whole, slash, name, rest, entity] of text.matchAll(TOKEN)) {
    if (entity !== undefined) put(decodeEntity(entity) ?? whole);
    else if (name === undefined) put(whole);
    else if (slash) close(open, name.toLowerCase());
    else openTag(name.toLowerCase(), readAttributes(rest), open, runs, put);
  }
  return runs;
}

/** The text alone, without its markup. */
export function plainText(markup: string): string {
  return parseMarkup(markup, { size: 12, color: '' })
    .map((run) => run.text)
    .join('');
}

function openTag(
  tag: string,
  given: Attributes,
  open: Open[],
  runs: Run[],
  put: (text: string) => void,
): void {
  const { style, href } = open[open.length - 1];
  switch (tag) {
    case 'br':
      put('\n');
      return;
    case 'img': {
      const image = readImage(given);
      if (image) runs.push({ text: '', style, href, image });
      return;
    }
    case 'font':
    case 'span':
      open.push({ tag, style: restyle(style, tag === 'span' ? readStyle(given.style) : given), href });
      return;
    case 'b':
      open.push({ tag, style: { ...style, bold: true }, href });
      return;
    case 'i':
      open.push({ tag, style: { ...style, italic: true }, href });
      return;
    case 'u':
      open.push({ tag, style: { ...style, underline: true }, href });
      return;
    case 'a':
      open.push({ tag, style: { ...style, underline: true }, href: given.href ?? '' });
  }
}

function close(open: Open[], tag: string): void {
  const at = open.findLastIndex((one) => one.tag === tag);
  if (at > 0) open.splice(at);
}

function restyle(style: RunStyle, given: Attributes): RunStyle {
  const size = Number.parseFloat(given.size ?? given['font-size'] ?? '');
  const color = given.color?.trim() ?? '';
  return {
    ...style,
    ...(size > 0 && size <= 200 && { size }),
    ...(COLOUR.test(color) && { color }),
    ...(given['font-weight'] === 'bold' && { bold: true }),
    ...(given['text-decoration'] === 'underline' && { underline: true }),
  };
}

function readAttributes(text: string): Attributes {
  const found: Attributes = {};
  for (const [, name, double, single, bare] of text.matchAll(ATTRIBUTE)) {
    found[name.toLowerCase()] = (double ?? single ?? bare).replace(
      /&(#?\w+);/g,
      (all, name) => decodeEntity(name) ?? all,
    );
  }
  return found;
}

function readStyle(text = ''): Attributes {
  const found: Attributes = {};
  for (const rule of text.split(';')) {
    const [name, value] = rule.split(':');
    if (value) found[name.trim().toLowerCase()] = value.trim();
  }
  return found;
}

function readImage(given: Attributes): Run['image'] {
  const style = readStyle(given.style);
  const length = (name: string, otherwise: number) => {
    const value = Number.parseFloat(style[name] ?? given[name] ?? '');
    return value >= 0 && value <= 1280 ? value : otherwise;
  };
  const src = given.src ?? '';
  if (!OWN_PICTURE.test(src)) return undefined;
  return {
    src,
    width: length('width', DEFAULT_IMAGE),
    height: length('height', DEFAULT_IMAGE),
    padding: length('padding', 0),
  };
}

function decodeEntity(name: string): string | undefined {
  if (!name.startsWith('#')) return ENTITIES.get(name.toLowerCase());
  const code = /^#x/i.test(name) ? Number.parseInt(name.slice(2), 16) : Number.parseInt(name.slice(1), 10);
  return code > 0 && code <= 0x10ffff ? String.fromCodePoint(code) : undefined;
}
