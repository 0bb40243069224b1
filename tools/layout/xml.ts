import { existsSync, readFileSync } from 'node:fs';
import { dirname } from 'node:path';

/** An element of a layout file. */
export interface Element {
  tag: string;
  /** The line on which the element begins. */
  line: number;
  attributes: Map<string, string>;
  children: Element[];
  /** The text directly inside the element, trimmed. */
  text: string;
  /** Only for a root that was copied with `like`: the package and file of the original, to which its names refer. */
  home?: { pack: string; file: string };
}

/** A mistake in a layout file. The message begins with file and line, so that editors can jump there. */
export class LayoutError extends Error {
  constructor(
    readonly file: string,
    readonly line: number,
    message: string,
  ) {
    super(`${file}:${line}: ${message}`);
  }
}

/** Matches, in this order: comment, declaration, closing tag, opening tag, text, and a `<` that begins nothing. */
const TOKEN =
  /<!--[\s\S]*?-->|<\?[\s\S]*?\?>|<\/([\w-]+)\s*>|<([\w-]+)((?:\s+[\w:-]+\s*=\s*(?:"[^"]*"|'[^']*'))*)\s*(\/?)>|[^<]+|</g;
const ATTRIBUTE = /([\w:-]+)\s*=\s*(?:"([^"]*)"|'([^']*)')/g;
const ENTITIES: Record<string, string> = { lt: '<', gt: '>', amp: '&', quot: '"', apos: "'" };

const decodeEntities = (text: string) =>
  text.replace(/&(lt|gt|amp|quot|apos);/g, (_all, name) => ENTITIES[name]);

/** Parses the text of a layout file and returns its root element. `file` is only named in error messages. */
export function parseXml(source: string, file: string): Element {
  const top: Element = { tag: '', line: 1, attributes: new Map(), children: [], text: '' };
  /** The elements that aren't closed yet, the innermost one last. */
  const open = [top];
  let nextLine = 1;
  for (const [token, closingTag, tag, attributes, slash] of source.matchAll(TOKEN)) {
    const parent = open[open.length - 1];
    const line = nextLine;
    nextLine += token.split('\n').length - 1;
    if (closingTag !== undefined) {
      if (parent.tag !== closingTag)
        throw new LayoutError(file, line, `</${closingTag}> closes <${parent.tag}> of line ${parent.line}`);
      open.pop();
    } else if (tag !== undefined) {
      const element: Element = {
        tag,
        line,
        attributes: readAttributes(attributes, file, line),
        children: [],
        text: '',
      };
      parent.children.push(element);
      const isSelfClosing = slash !== '';
      if (!isSelfClosing) open.push(element);
    } else if (token === '<') {
      throw new LayoutError(file, line, 'a < that begins no element');
    } else if (!token.startsWith('<')) {
      parent.text = `${parent.text}${decodeEntities(token)}`.trim();
    }
  }
  const innermost = open[open.length - 1];
  if (innermost !== top) throw new LayoutError(file, innermost.line, `<${innermost.tag}> is never closed`);
  if (top.children.length !== 1) throw new LayoutError(file, 1, 'a layout has one root element');
  return top.children[0];
}

/** Reads a layout file. A root with `like="Package/Name"` is replaced by a copy of that component's root. */
export function readLayout(path: string): Element {
  const root = parseXml(readFileSync(path, 'utf8'), path);
  const like = root.attributes.get('like');
  if (like === undefined) return root;
  const createError = (message: string) => new LayoutError(path, root.line, message);
  if (root.attributes.size > 1 || root.children.length > 0) throw createError('like says all of a layout');
  const [pack, name] = like.split('/');
  const file = `${dirname(path)}/../${pack}/${name}.xml`;
  if (!existsSync(file)) throw createError(`no component ${like}`);
  const original = parseXml(readFileSync(file, 'utf8'), file);
  if (original.attributes.has('like')) throw createError(`${like} is like another one itself`);
  if (original.tag !== root.tag) throw createError(`${like} is a <${original.tag}>`);
  return { ...original, home: { pack, file } };
}

function readAttributes(text: string, file: string, line: number): Map<string, string> {
  const attributes = new Map<string, string>();
  for (const [, name, inDoubleQuotes, inSingleQuotes] of text.matchAll(ATTRIBUTE)) {
    if (attributes.has(name)) throw new LayoutError(file, line, `${name} stands twice`);
    attributes.set(name, decodeEntities(inDoubleQuotes ?? inSingleQuotes));
  }
  return attributes;
}
