import { type UI_PopTipMc, UI_TipsTitle, UI_YaoShuangUp } from '../../gen/Common1';
import type { List } from '../../toolkit';
import type { AttrKVItem } from '../AttrKVItem';
import { PartPool, PartStack } from './PartStack';

const LEFT = 25;
const TEXT_WIDTH = 265;
const TITLE_WIDTH = 300;
const RULER_X = 5;

/** A row of a list: the name and value of an attribute, or a text and an empty value. Further texts aren't shown. */
type ListRow = readonly string[];

/** Builds the content of an item's tip, in the scroll area of the pop-up. */
export class TipStack extends PartStack {
  private readonly titles = new PartPool(() => {
    const title = UI_TipsTitle.createInstance()!;
    title.width = TITLE_WIDTH;
    return title;
  });
  private readonly panels = new PartPool(() => UI_YaoShuangUp.createInstance()!);
  /** The lists of the layout. They are visible only after `put` has added them to the tip. */
  private readonly lists: readonly List[];
  /** What each list of attributes shows. */
  private readonly rows = new Map<List, readonly ListRow[]>();

  constructor(area: UI_PopTipMc) {
    super(area, { left: LEFT, width: TEXT_WIDTH, style: area.m_decTxt });
    const { m_listBase, m_listLong, m_listPSTao, m_listTJTao, m_listQuench, m_listSpecial } = area;
    const attributeLists = [m_listBase, m_listLong, m_listPSTao, m_listTJTao, m_listQuench, m_listSpecial];
    for (const list of attributeLists)
      list.itemRenderer = (i, row) => showRow(row, this.rows.get(list)?.[i] ?? []);
    this.lists = [...attributeLists, area.m_listPreview];
    for (const list of this.lists) list.visible = true;
    this.reset();
  }

  override reset(): void {
    super.reset();
    this.titles.reset();
    this.panels.reset();
    for (const list of this.lists) list.removeSelf();
  }

  /** Call this when the tip is complete: the area can then scroll to its end, and shows its beginning. */
  finish(): void {
    this.area.scroll?.setContentSize(this.area.width, this.top);
    this.area.scroll?.scrollTo(0, 0);
  }

  /** Adds the title of a section. */
  title(text: string): UI_TipsTitle {
    const title = this.titles.take();
    title.m_nameTxt.text = text;
    // An earlier tip may have used the title's switch.
    title.m_c1.selectedIndex = 0;
    title.m_bin.unlistenAll('click');
    this.put(title, 0);
    return title;
  }

  line(): void {
    this.ruler('ui://Common1/line_003', RULER_X);
  }

  /** Adds a list of attributes. If it is higher than `maxHeight`, it scrolls. */
  list(list: List, rows: readonly ListRow[], maxHeight = Number.POSITIVE_INFINITY): void {
    this.rows.set(list, rows);
    list.numItems = rows.length;
    list.resizeToFit();
    if (list.height > maxHeight) list.height = maxHeight;
    this.put(list, LEFT);
  }

  /** Adds a panel that tells what it takes to make a branded piece. */
  panel(): UI_YaoShuangUp {
    const panel = this.panels.take();
    this.put(panel, 0);
    return panel;
  }
}

function showRow(view: AttrKVItem, row: ListRow): void {
  view.showValueBg(false);
  view.setKeyValue(row, 0, TEXT_WIDTH);
}
