import type { PointerInfo } from '../../engine';
import { SPACE_BEFORE } from '../align';
import { childKinds } from '../childKinds';
import { PictureLoader } from '../PictureLoader';
import type { Run } from './layout';
import { chineseMarks } from './marks';
import { parseMarkup } from './markup';
import { TextField } from './TextField';

/** Passed to listeners of 'link'. */
export interface LinkInfo {
  /** Target of the clicked link, as written in the text. */
  href: string;
  stageX: number;
  stageY: number;
}

/** A text with colours, sizes, pictures and links, written as markup. Raises 'link' when a link is clicked. */
export class RichText extends TextField {
  private pictures: PictureLoader[] = [];
  /** Where the first line begins. */
  private top = 0;
  private hasClickHandler = false;

  constructor() {
    super();
    this.through = false;
    this.listen('click', this, this.followLink);
  }

  /** Target of the link at a point of the text; null for none. */
  linkAt(x: number, y: number): string | null {
    for (const line of this.layout.lines) {
      const lineTop = line.y + this.top;
      if (y < lineTop || y >= lineTop + line.height) continue;
      const left = this.lineLeft(line.width);
      const piece = line.pieces.find(({ x: start, width }) => x >= left + start && x < left + start + width);
      return piece?.run.href ?? null;
    }
    return null;
  }

  /** Takes the pointer only at links, so that things behind the text can be clicked. */
  override containsLocal(x: number, y: number): boolean {
    return super.containsLocal(x, y) && (this.hasClickHandler || this.linkAt(x, y) !== null);
  }

  override onClick(owner: object, handler: (info: PointerInfo) => void): this {
    this.hasClickHandler = true;
    return super.onClick(owner, handler);
  }

  protected override makeRuns(text: string): Run[] {
    return chineseMarks(parseMarkup(text, this.runStyle));
  }

  /** Places the pictures that stand in the text. */
  protected override onLaidOut(top: number): void {
    this.top = top;
    let used = 0;
    for (const line of this.layout.lines) {
      for (const { run, x } of line.pieces) {
        if (!run.image) continue;
        const picture = this.pictures[used] ?? this.addPicture();
        used++;
        const { src, width, height, padding } = run.image;
        picture.visible = true;
        picture.resizeTo(width, height);
        picture.url = src;
        picture.setXY(this.lineLeft(line.width) + x + padding, top + line.y + (line.height - height) / 2);
      }
    }
    for (const picture of this.pictures.splice(used)) picture.dispose();
  }

  private addPicture(): PictureLoader {
    const picture = new PictureLoader();
    picture.fit = 'contain';
    this.pictures.push(this.addChild(picture));
    return picture;
  }

  private lineLeft(width: number): number {
    return Math.round((this.width - width) * SPACE_BEFORE[this.align]);
  }

  private followLink(info: PointerInfo): void {
    const { stageX, stageY } = info;
    const { x, y } = this.fromStage(stageX, stageY);
    const href = this.linkAt(x, y);
    if (href === null || !this.hasListener('link')) return;
    info.stop();
    this.raise('link', { href, stageX, stageY } satisfies LinkInfo);
  }
}

childKinds.rich = (def) => {
  const field = new RichText();
  field.applyLayout(def);
  return field;
};
