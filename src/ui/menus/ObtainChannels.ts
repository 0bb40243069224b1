import { ConfigData, type Table } from '../../core/ConfigData';
import { FactionEvent } from '../../core/events/FactionEvent';
import { GConst } from '../../core/GConst';
import { Observer } from '../../core/Observer';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import { ResUrl } from '../../core/ResUrl';
import { WindowManager } from '../../core/windows/WindowManager';
import type { UI_ChannelMc, UI_ChannelNodeBtn } from '../../gen/Common1';
import { ActivityModel } from '../../model/day/ActivityModel';
import type { ItemClick } from '../../toolkit';
import { goToCityNpc } from '../../world/travel';

/** A window, its tab and sub-tab, and what it is opened with. */
type Way = readonly [window: number, tab: number, subTab?: number | string, data?: unknown];

interface ItemWayRow {
  id: number;
  way: Way[];
  /** Titles of the ways, between bars. */
  des: string;
  icon: string[];
  priority: number[];
  /** What is typical for an equipment slot, by job. */
  equipId: number[];
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    ItemWay: Table<ItemWayRow>;
  }
}

/** The panel is as long as its ways, up to so many. */
const [HEAD, ROW, MOST_ROWS] = [66, 70, 5];
/** A way to somebody instead of a window. */
const TO_NPC = -1;

/** The ways to get an item, beside its pop-up. */
export class ObtainChannels {
  private currChanData: ItemWayRow | null = null;
  /** Which ways of the row are offered. */
  private chanAry: number[] = [];
  private showRecomIndex = -1;

  constructor(
    private readonly view: UI_ChannelMc,
    private readonly onLeave: () => void,
  ) {
    const { m_list } = view;
    m_list.itemRenderer = (i, item) => this.showWay(i, item as UI_ChannelNodeBtn);
    m_list.listen<ItemClick>('clickItem', this, ({ index }) => this.follow(index));
  }

  get isOffered(): boolean {
    return this.chanAry.length > 0;
  }

  /** Takes the ways of a kind of item, or of an equipment slot; false when none are known. */
  take(key: number): boolean {
    const row = ConfigData.ins().ItemWay[key];
    this.currChanData = row ?? null;
    this.chanAry = row ? [...row.way.keys()].filter((i) => this.isOpen(row.way[i])) : [];
    this.showRecomIndex = row ? this.findBest(row) : -1;
    return row !== undefined;
  }

  show(): void {
    this.view.m_list.numItems = this.chanAry.length;
    this.view.height = HEAD + ROW * Math.min(this.chanAry.length, MOST_ROWS);
  }

  clear(): void {
    this.view.m_list.numItems = 0;
  }

  private isOpen([window, tab]: Way): boolean {
    if (window === GConst.WINDOW_MODULE_SUPPORTGIFT && ActivityModel.ins().firstRechargeDone()) return false;
    return ViewOpenManager.ins().isOpenByWinId(window, tab);
  }

  /** The row of the list that is recommended; the table weighs the ways from the first offered one on. */
  private findBest({ priority }: ItemWayRow): number {
    const weights = this.isOffered ? priority.slice(this.chanAry[0]) : [];
    const most = Math.max(0, ...weights);
    return most === 0 ? -1 : weights.indexOf(most);
  }

  private showWay(index: number, row: UI_ChannelNodeBtn): void {
    const { des = '', icon = [] } = this.currChanData ?? {};
    const way = this.chanAry[index];
    row.m_des1.text = des.split('|')[way] ?? '';
    row.m_img.url = icon[way] ? ResUrl.getUiImageUrl(icon[way], 'itemWay') : '';
    row.m_c1.selectedIndex = index === this.showRecomIndex ? 1 : 0;
  }

  private follow(index: number): void {
    const { currChanData: row } = this;
    if (!row) return;
    const [window, tab, subTab = '', data] = row.way[this.chanAry[index]];
    const windows = WindowManager.ins();
    const opening = { tab, ...(subTab === '' ? {} : { subTab }), data: data || row.id };
    if (window === GConst.WINDOW_MODULE_FACTION && windows.isShow(window)) {
      Observer.ins().notify(FactionEvent.OPEN_GUILD_BOSS);
    } else if (window === TO_NPC) {
      goToCityNpc(tab);
      ViewOpenManager.ins().guideCloseWin(TO_NPC);
    } else {
      windows.closeWindow(window);
      ViewOpenManager.ins().openWindow(window, opening);
    }
    this.onLeave();
    if (window !== GConst.WINDOW_ZHUANSHENG) windows.closeWindow(GConst.WINDOW_ZHUANSHENG);
  }
}
