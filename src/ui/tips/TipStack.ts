import { type UI_PopTipMc, UI_TipsTitle, UI_YaoShuangUp } from '../../gen/Common1';
import { type List, PictureLoader, RichText, type UiObject } from '../../toolkit';
import type { AttrKVItem } from '../AttrKVItem';
import type { AttributeRow } from '../EquipAttrUtil';

const LEFT = 25;
const TEXT_WIDTH = 265;
const TITLE_WIDTH = 300;
const RULER_X = 5;

/** How a text of a tip differs from the others. */
export interface TextLook {
  x?: number;
  color?: string;
  fontSize?: number;
}

/** Parts of one kind: those of earlier tips are used again. */
class Parts<T extends UiObject> {
  private readonly all: T[] = [];
  private used = 0;

  constructor(private readonly make: () => T) {}

  take(): T {
    this.all[this.used] ??= this.make();
    return this.all[this.used++];
  }

  reset(): void {
    for (const part of this.all) part.removeSelf();
    this.used = 0;
  }
}

/** Stacks the sections of a tip: each part stands where the last one ended. */
export class TipStack {
  /** Where the next part will stand. */
  top = 0;

  private readonly titles = new Parts(() => {
    const title = UI_TipsTitle.createInstance() as UI_TipsTitle;
    title.width = TITLE_WIDTH;
    return title;
  });
  private readonly texts = new Parts(() => new RichText());
  private readonly pictures = new Parts(() => {
    const picture = new PictureLoader();
    picture.auto = true;
    picture.touchable = false;
    return picture;
  });
  private readonly panels = new Parts(() => UI_YaoShuangUp.createInstance() as UI_YaoShuangUp);
  private readonly lists: readonly List[];
  private readonly rows = new Map<List, readonly AttributeRow[]>();

  constructor(private readonly area: UI_PopTipMc) {
    const { m_listBase, m_listLong, m_listPSTao, m_listTJTao, m_listQuench, m_listSpecial } = area;
    const attributeLists = [m_listBase, m_listLong, m_listPSTao, m_listTJTao, m_listQuench, m_listSpecial];
    for (const list of attributeLists)
      list.itemRenderer = (i, row) => this.showRow(row as AttrKVItem, this.rows.get(list)?.[i] ?? []);
    this.lists = [...attributeLists, area.m_listPreview];
    this.reset();
  }

  reset(): void {
    for (const parts of [this.titles, this.texts, this.pictures, this.panels]) parts.reset();
    for (const list of this.lists) {
      list.visible = true;
      list.removeSelf();
    }
    this.top = 0;
  }

  /** The area now holds all that it will. */
  finish(): void {
    this.area.scroll?.setContentSize(this.area.width, this.top);
    this.area.scroll?.scrollTo(0, 0);
  }

  gap(pixels: number): this {
    this.top += pixels;
    return this;
  }

  title(text: string): UI_TipsTitle {
    const title = this.titles.take();
    title.m_nameTxt.text = text;
    title.m_c1.selectedIndex = 0;
    title.m_bin.unlistenAll('click');
    this.put(title, 0);
    return title;
  }

  text(markup: string, look: TextLook = {}): RichText {
    const text = this.makeText(markup, look);
    this.put(text, look.x ?? LEFT);
    return text;
  }

  /** A text at a place of its own; the stack doesn't grow. */
  textAt(markup: string, x: number, y: number, look: TextLook = {}): void {
    const text = this.makeText(markup, look);
    text.setXY(x, y);
    this.area.addChild(text);
  }

  picture(url: string, x: number, y: number): void {
    const picture = this.pictures.take();
    picture.url = url;
    picture.setXY(x, y);
    this.area.addChild(picture);
  }

  ruler(): void {
    const ruler = this.pictures.take();
    ruler.url = 'ui://Common1/line_003';
    this.put(ruler, RULER_X);
  }

  list(list: List, rows: readonly AttributeRow[], most = Number.POSITIVE_INFINITY): void {
    this.rows.set(list, rows);
    list.numItems = rows.length;
    list.resizeToFit();
    if (list.height > most) list.height = most;
    this.put(list, LEFT);
  }

  panel(): UI_YaoShuangUp {
    const panel = this.panels.take();
    this.put(panel, 0);
    return panel;
  }

  put(part: UiObject, x: number): void {
    part.setXY(x, this.top);
    this.area.addChild(part);
    this.top += part.height;
  }

  private makeText(markup: string, { color, fontSize }: TextLook): RichText {
    const text = this.texts.take();
    text.copyStyle(this.area.m_decTxt);
    text.autoSize = 'height';
    text.width = TEXT_WIDTH;
    if (color) text.color = color;
    if (fontSize) text.fontSize = fontSize;
    text.text = markup;
    return text;
  }

  private showRow(view: AttrKVItem, row: AttributeRow): void {
    view.showValueBg(false);
    view.setKeyValue(row, 0, TEXT_WIDTH);
  }
}
