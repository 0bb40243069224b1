import { type UI_PopTipMc, UI_TipsTitle, UI_YaoShuangUp } from '../../gen/Common1';
import type { List } from '../../toolkit';
import type { AttrKVItem } from '../AttrKVItem';
import type { AttributeRow } from './EquipAttrUtil';
import { PartStack, Parts } from './PartStack';

const LEFT = 25;
const TEXT_WIDTH = 265;
const TITLE_WIDTH = 300;
const RULER_X = 5;

/** Stacks the sections of an item's tip in its scroll area. */
export class TipStack extends PartStack {
  private readonly titles = new Parts(() => {
    const title = UI_TipsTitle.createInstance() as UI_TipsTitle;
    title.width = TITLE_WIDTH;
    return title;
  });
  private readonly panels = new Parts(() => UI_YaoShuangUp.createInstance() as UI_YaoShuangUp);
  private readonly lists: readonly List[];
  private readonly rows = new Map<List, readonly AttributeRow[]>();

  constructor(area: UI_PopTipMc) {
    super(area, { left: LEFT, width: TEXT_WIDTH, style: area.m_decTxt });
    const { m_listBase, m_listLong, m_listPSTao, m_listTJTao, m_listQuench, m_listSpecial } = area;
    const attributeLists = [m_listBase, m_listLong, m_listPSTao, m_listTJTao, m_listQuench, m_listSpecial];
    for (const list of attributeLists)
      list.itemRenderer = (i, row) => showRow(row as AttrKVItem, this.rows.get(list)?.[i] ?? []);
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

  /** The area now holds all that it will. */
  finish(): void {
    this.area.scroll?.setContentSize(this.area.width, this.top);
    this.area.scroll?.scrollTo(0, 0);
  }

  title(text: string): UI_TipsTitle {
    const title = this.titles.take();
    title.m_nameTxt.text = text;
    title.m_c1.selectedIndex = 0;
    title.m_bin.unlistenAll('click');
    this.put(title, 0);
    return title;
  }

  line(): void {
    this.ruler('ui://Common1/line_003', RULER_X);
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
}

function showRow(view: AttrKVItem, row: AttributeRow): void {
  view.showValueBg(false);
  view.setKeyValue(row, 0, TEXT_WIDTH);
}
