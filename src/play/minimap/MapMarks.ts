import { DisplayNode } from '../../engine';
import type { Cell } from '../../grid/AStar';
import { MapMark } from './MapMark';
import { ICONS, MarkKind } from './marks';

interface MarkOptions {
  /** Over all others; the rest goes beneath what is there. */
  onTop?: boolean;
  icon?: string;
}

/** The marks of one small map, by kind and key. */
export class MapMarks extends DisplayNode {
  private readonly known = new Map<string, MapMark>();

  constructor(private readonly toLocal_: (cell: Readonly<Cell>) => Readonly<Cell>) {
    super();
    this.touchable = false;
  }

  get(kind: MarkKind, key: number | string): MapMark | undefined {
    return this.known.get(`${kind}:${key}`);
  }

  /** A new mark; nothing when there is one already. */
  add(kind: MarkKind, key: number | string, cell: Readonly<Cell>, options: MarkOptions = {}): MapMark | null {
    if (this.get(kind, key)) return null;
    const mark = this.put(
      MapMark.take().show(options.icon ?? ICONS[kind], kind === MarkKind.TYPE_PORT),
      cell,
      options.onTop,
    );
    this.known.set(`${kind}:${key}`, mark);
    return mark;
  }

  /** Shows a mark that somebody else keeps. */
  put(mark: MapMark, cell: Readonly<Cell>, onTop = false): MapMark {
    this.move(mark, cell);
    if (onTop) this.addChild(mark);
    else this.addChildAt(mark, 0);
    return mark;
  }

  move(mark: MapMark, cell: Readonly<Cell>): void {
    const { x, y } = this.toLocal_(cell);
    mark.position.set(x, y);
  }

  remove(kind: MarkKind, key: number | string): void {
    this.get(kind, key)?.recycle();
    this.known.delete(`${kind}:${key}`);
  }

  /** Keeps of some kinds only the marks with these keys. */
  keepOnly(kinds: readonly MarkKind[], keys: ReadonlySet<string>): void {
    for (const name of [...this.known.keys()]) {
      const [kind, key] = name.split(':');
      if (kinds.includes(Number(kind)) && !keys.has(key)) this.remove(Number(kind), key);
    }
  }

  clear(): void {
    for (const mark of this.known.values()) mark.recycle();
    this.known.clear();
  }
}
