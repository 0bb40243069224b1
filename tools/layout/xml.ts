import { existsSync, readFileSync } from 'node:fs';
import { dirname } from 'node:path';

/** An element of a layout file with the line it stands on. */
export interface Element {
  tag: string;
  line: number;
  attributes: Map<string, string>;
  children: Element[];
  /** The text directly inside, trimmed. */
  text: string;
  /** For the root of a layout that is like another one: where that one stands, whose names it uses. */
  home?: { pack: string; file: string };
}

/** Something wrong in a file, said the way editors can jump to. */
export class LayoutError extends Error {
  constructor(
    readonly file: string,
    readonly line: number,
    message: string,
  ) {
    super(`${file}:${line}: ${message}`);
  }
}

const TOKEN =
  /<!--[\s\S]*?-->|<\?[\s\S]*?\?>|<\/([\w-]+)\s*>|<([\w-]+)((?:\s+[\w:-]+\s*=\s*(?:"[^"]*"|'[^']*'))*)\s*(\/?)>|[^<]+|</g;
const ATTRIBUTE = /([\w:-]+)\s*=\s*(?:"([^"]*)"|'([^']*)')/g;
const ENTITIES: Record<string, string> = { lt: '<', gt: '>', amp: '&', quot: '"', apos: "'" };

const decode = (text: string) => text.replace(/&(lt|gt|amp|quot|apos);/g, (_all, name) => ENTITIES[name]);

/** Reads one layout file; it has exactly one root element. */
export function parseXml(source: string, file: string): Element {
  const top: Element = { tag: '', line: 1, attributes: new Map(), children: [], text: '' };
  const open = [top];
  let line = 1;
  for (const match of source.matchAll(TOKEN)) {
    const [whole, closing, tag, attributes, slash] = match;
    const parent = open[open.length - 1];
    const at = line;
    line += whole.split('\n').length - 1;
    if (closing !== undefined) {
      if (parent.tag !== closing)
        throw new LayoutError(file, at, `</${closing}> closes <${parent.tag}> of line ${parent.line}`);
      open.pop();
    } else if (tag !== undefined) {
      const element = {
        tag,
        line: at,
        attributes: readAttributes(attributes, file, at),
        children: [],
        text: '',
      };
      parent.children.push(element);
      if (!slash) open.push(element);
    } else if (whole === '<') {
      throw new LayoutError(file, at, 'a < that begins no element');
    } else if (!whole.startsWith('<')) {
      parent.text = `${parent.text}${decode(whole)}`.trim();
    }
  }
  const last = open[open.length - 1];
  if (last !== top) throw new LayoutError(file, last.line, `<${last.tag}> is never closed`);
  if (top.children.length !== 1) throw new LayoutError(file, 1, 'a layout has one root element');
  return top.children[0];
}

/** Reads a layout file; one that is `like="Package/Name"` brings all that the other has. */
export function readLayout(path: string): Element {
  const root = parseXml(readFileSync(path, 'utf8'), path);
  const like = root.attributes.get('like');
  if (like === undefined) return root;
  const fail = (message: string) => new LayoutError(path, root.line, message);
  if (root.attributes.size > 1 || root.children.length > 0) throw fail('like says all of a layout');
  const [pack, name] = like.split('/');
  const file = `${dirname(path)}/../${pack}/${name}.xml`;
  if (!existsSync(file)) throw fail(`no component ${like}`);
  const model = parseXml(readFileSync(file, 'utf8'), file);
  if (model.attributes.has('like')) throw fail(`${like} is like another one itself`);
  if (model.tag !== root.tag) throw fail(`${like} is a <${model.tag}>`);
  return { ...model, home: { pack, file } };
}

function readAttributes(text: string, file: string, line: number): Map<string, string> {
  const found = new Map<string, string>();
  for (const [, name, double, single] of text.matchAll(ATTRIBUTE)) {
    if (found.has(name)) throw new LayoutError(file, line, `${name} stands twice`);
    found.set(name, decode(double ?? single));
  }
  return found;
}
