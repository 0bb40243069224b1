import type { PointerInfo } from '../../engine';
import { childKinds } from '../childKinds';
import { PictureLoader } from '../PictureLoader';
import type { Run } from './layout';
import { chineseMarks } from './marks';
import { parseMarkup } from './markup';
import { TextField } from './TextField';

/** A click on a link of a rich text. */
export interface LinkInfo {
  /** The link's target as the text gives it. */
  href: string;
  stageX: number;
  stageY: number;
}

/** A text with colours, sizes, pictures and links. Raises 'link' when a link is clicked. */
export class RichText extends TextField {
  private pictures: PictureLoader[] = [];
  private top = 0;

  constructor() {
    super();
    this.through = false;
    this.listen('click', this, this.followLink);
  }

  /** The link at a place of the text's own, if any. */
  linkAt(x: number, y: number): string | null {
    for (const line of this.layout.lines) {
      const lineY = line.y + this.top;
      if (y < lineY || y >= lineY + line.height) continue;
      const left = this.lineLeft(line.width);
      const hit = line.pieces.find((piece) => x >= left + piece.x && x < left + piece.x + piece.width);
      return hit?.run.href ?? null;
    }
    return null;
  }

  /** A text without links takes no pointer, so that what lies behind it can be clicked. */
  override containsLocal(x: number, y: number): boolean {
    return super.containsLocal(x, y) && (this.linkAt(x, y) !== null || this.hasOwnClick);
  }

  private hasOwnClick = false;

  override onClick(owner: object, handler: (info: PointerInfo) => void): this {
    this.hasOwnClick = true;
    return super.onClick(owner, handler);
  }

  protected override makeRuns(text: string): Run[] {
    return chineseMarks(parseMarkup(text, this.runStyle));
  }

  protected override onLaidOut(offsetY: number): void {
    this.top = offsetY;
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
        picture.setXY(this.lineLeft(line.width) + x + padding, offsetY + line.y + (line.height - height) / 2);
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
    const share = this.align === 'left' ? 0 : this.align === 'center' ? 0.5 : 1;
    return Math.round((this.width - width) * share);
  }

  private followLink(info: PointerInfo): void {
    const { stageX, stageY } = info;
    const at = this.fromStage(stageX, stageY);
    const href = this.linkAt(at.x, at.y);
    if (href === null || !this.hasListener('link')) return;
    info.stop();
    this.raise('link', { href, stageX, stageY } satisfies LinkInfo);
  }
}

childKinds.rich = (def) => {
  const field = new RichText();
  field.take(def);
  return field;
};
