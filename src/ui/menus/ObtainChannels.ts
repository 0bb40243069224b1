import { ConfigData, type Table } from '../../core/ConfigData';
import { FactionEvent } from '../../core/events/FactionEvent';
import { GConst } from '../../core/GConst';
import { Observer } from '../../core/Observer';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import { ResUrl } from '../../core/ResUrl';
import { WindowManager } from '../../core/windows/WindowManager';
import type { UI_ChannelMc, UI_ChannelNodeBtn } from '../../gen/Common1';
import { ActivityModel } from '../../model/day/ActivityModel';
import { goToCityNpc } from '../../world/travel';

/** A way to get an item: the id of a window, its tab and sub-tab, and more opening data. */
type Way = readonly [window: number, tab: number, subTab?: number | string, data?: unknown];

interface ItemWayRow {
  /** Id of an item, or number of an equipment slot. */
  id: number;
  way: Way[];
  /** The titles of the ways, separated by "|". */
  des: string;
  icon: string[];
  /** How much each way is recommended; 0 for not at all. */
  priority: number[];
  /** For equipment slots: the id of a typical piece for each job. */
  equipId: number[];
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    ItemWay: Table<ItemWayRow>;
  }
}

/** Height of everything above the rows, in pixels. */
const HEAD_HEIGHT = 66;
const ROW_HEIGHT = 70;
/** With more rows, the list scrolls. */
const MAX_ROWS = 5;

/** In place of a window's id, this number says that the way leads to an NPC. The tab is then the id of the NPC. */
const TO_NPC = -1;

/** The list of ways to get an item, beside the item's pop-up. */
export class ObtainChannels {
  private currChanData: ItemWayRow | null = null;
  /** The ways that the player can use now, as indexes in the table row. */
  private chanAry: number[] = [];
  /** Index in the list of the recommended way; −1 for none. */
  private showRecomIndex = -1;

  /** `onLeave` is called when the player has chosen a way. */
  constructor(
    private readonly view: UI_ChannelMc,
    private readonly onLeave: () => void,
  ) {
    const { m_list } = view;
    m_list.itemRenderer = (i, item) => this.showWay(i, item);
    m_list.listen('clickItem', this, ({ index }) => this.follow(index));
  }

  /** Whether there is at least one way that the player can use. */
  get isOffered(): boolean {
    return this.chanAry.length > 0;
  }

  /** Chooses the ways for an item's id or the number of an equipment slot. Returns false when the table has none. */
  chooseWays(key: number): boolean {
    const row = ConfigData.ins().ItemWay[key];
    this.currChanData = row ?? null;
    this.chanAry = row ? [...row.way.keys()].filter((i) => this.isOpen(row.way[i])) : [];
    this.showRecomIndex = row ? this.findRecommended(row) : -1;
    return row !== undefined;
  }

  show(): void {
    this.view.m_list.numItems = this.chanAry.length;
    this.view.height = HEAD_HEIGHT + ROW_HEIGHT * Math.min(this.chanAry.length, MAX_ROWS);
  }

  clear(): void {
    this.view.m_list.numItems = 0;
  }

  private isOpen([window, tab]: Way): boolean {
    if (window === GConst.WINDOW_MODULE_SUPPORTGIFT && ActivityModel.ins().firstRechargeDone()) return false;
    return ViewOpenManager.ins().isOpenByWinId(window, tab);
  }

  /**
   * Returns the index of the way with the highest priority; −1 for none. The index counts from the first way that the
   * player can use.
   */
  private findRecommended({ priority }: ItemWayRow): number {
    const priorities = this.isOffered ? priority.slice(this.chanAry[0]) : [];
    const highest = Math.max(0, ...priorities);
    return highest === 0 ? -1 : priorities.indexOf(highest);
  }

  private showWay(index: number, row: UI_ChannelNodeBtn): void {
    const { des = '', icon = [] } = this.currChanData ?? {};
    const way = this.chanAry[index];
    row.m_des1.text = des.split('|')[way] ?? '';
    row.m_img.url = icon[way] ? ResUrl.getUiImageUrl(icon[way], 'itemWay') : '';
    row.m_c1.selectedIndex = index === this.showRecomIndex ? 1 : 0;
  }

  /** Takes the player to the window or NPC of a way. */
  private follow(index: number): void {
    const row = this.currChanData;
    if (!row) return;
    const way = row.way[this.chanAry[index]];
    const [window, tab] = way;
    const windows = WindowManager.ins();
    if (window === GConst.WINDOW_MODULE_FACTION && windows.isShow(window)) {
      Observer.ins().notify(FactionEvent.OPEN_GUILD_BOSS);
    } else if (window === TO_NPC) {
      goToCityNpc(tab);
      ViewOpenManager.ins().guideCloseWin(TO_NPC);
    } else {
      this.openWindow(way, row.id);
    }
    this.onLeave();
    if (window !== GConst.WINDOW_ZHUANSHENG) windows.closeWindow(GConst.WINDOW_ZHUANSHENG);
  }

  /** Opens the window of a way. If the way has no data for it, the window gets the item's id. */
  private openWindow([window, tab, subTab = '', data]: Way, itemId: number): void {
    const tabs = subTab === '' ? { tab } : { tab, subTab };
    WindowManager.ins().closeWindow(window);
    ViewOpenManager.ins().openWindow(window, { ...tabs, data: data || itemId });
  }
}
