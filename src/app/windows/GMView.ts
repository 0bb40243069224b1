/*
 * Turns clicks in one window into command lines for the server or into changes of the client. A
 * single listener finds the action by the name of the clicked node or of a parent. The action
 * either does its work here and returns undefined, or returns a line, which `send` puts into the
 * world chat. The item search fills a map from names to ids, which the list of results then uses
 * to write the id for the command that adds items.
 */
import { ConfigData } from '../../core/ConfigData';
import { GConst } from '../../core/GConst';
import { Logger } from '../../core/Logger';
import { serverDate } from '../../core/serverDate';
import { BaseView } from '../../core/windows/BaseView';
import { WindowManager } from '../../core/windows/WindowManager';
import type { PointerInfo } from '../../engine';
import { Chat } from '../../features/chat/Chat';
import { ChatService } from '../../features/chat/ChatService';
import { MainTaskManager } from '../../features/task/MainTaskManager';
import { GMBinder, UI_GMView } from '../../gen/GM';
import { TeamService } from '../../model/team/TeamService';
import { ActExecuter } from '../../play/actions/ActExecuter';
import type { Button, UiObject } from '../../toolkit';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { Statistics } from './Statistics';

/**
 * The order must match the entries of `m_coinBox`, whose index picks the command: index 1 with the
 * amount 500 gives "add_gamegold_500".
 */
const MONEY_LINES = ['add_gold', 'add_gamegold', 'add_level'];

/** It stays over the game when the window goes. */
const statistics = new Statistics();

/** Lines of commands for the server, and a few switches of the client, for those whom the server lets. */
export class GMView extends BaseView<UI_GMView> {
  /**
   * The results of the last search, from name to id. The list gives back only the title of the
   * chosen item, so the id has to be looked up here.
   */
  private readonly found = new Map<string, number>();

  constructor() {
    super(UI_GMView);
    this.center(true);
    GMBinder.bindAll();
  }

  /** What a click does, by the name of what was clicked; a text is the line to send. */
  private get actions(): Record<string, () => string | undefined> {
    // The table is built anew for each click, and a field is read only when its function runs, so
    // a line has the texts of that moment.
    const { view } = this;
    const { m_panel1: panel } = view;
    const text = (field: UiObject) => field.text;
    const on = (button: UiObject) => (button as Button).selected;
    return {
      openwin: () => this.openWindow(),
      zxbtn: () => text(view.m_gmTxt),
      addCoinBtn: () => `${MONEY_LINES[view.m_coinBox.selectedIndex]}_${text(view.m_coinNumTxt)}`,
      // The search writes 0 into the id field when it has found nothing, and then no line is sent.
      addGoodsBtn: () =>
        text(view.m_itemIdTxt) === '0'
          ? undefined
          : `add_items_${text(view.m_itemIdTxt)}_${text(view.m_numTxt)}`,
      clearBagBtn: () => 'clearbag',
      dieBtn: () => 'SecKillMon',
      gotoMapBtn: () => {
        const parts = [view.m_mapIdTxt, view.m_mxTxt, view.m_myTxt].map(text);
        // All three fields must be filled in. A "0" is a text that isn't empty, so it counts: 3, 0
        // and 12 give "entermap_3_0_12".
        return parts.every(Boolean) ? `entermap_${parts.join('_')}` : undefined;
      },
      n58: () => `jumptask_${text(view.m_taskTypeTxt)}_${text(view.m_taskProTxt)}`,
      n61: () => `removetask_${text(view.m_taskType2Txt)}`,
      n12: () => this.searchItems(),
      clear: () => {
        panel.m_inputTxt.text = '';
        return undefined;
      },
      test: () => {
        panel.m_fuTxt.text = text(panel.m_inputTxt) || '请输入测试内容';
        panel.m_c2.selectedIndex = 1;
        return undefined;
      },
      closeB: () => {
        panel.m_c2.selectedIndex = 0;
        return undefined;
      },
      addTeamBtn: () => {
        if (view.m_teamListBox.selectedIndex === 1) TeamService.ins().sendTeamCaptainCall();
        return undefined;
      },
      addMonBtn: () => {
        const id = Number.parseInt(text(view.m_monTxt), 10) || 0;
        // A text that isn't a number counts as 0. Without an id nothing is sent, but the picture
        // may be left out: 12 and an empty field give "addmonster_12_0".
        return id === 0 ? undefined : `addmonster_${id}_${Number.parseInt(text(view.m_monImgTxt), 10) || 0}`;
      },
      // This line already contains "gm_", so `send` leaves it as it is.
      luareloadBtn: () => 'gm_reloadlua',
      btnCloseStat: () => {
        statistics.toggle(on(view.m_btnCloseStat));
        return undefined;
      },
      autoTaskBtn: () => {
        MainTaskManager.ins().GMAutoTask = on(view.m_autoTaskBtn);
        return undefined;
      },
      btnShowGrid: () => {
        BaseSceneManager.assets.drawGrid(on(view.m_btnShowGrid));
        return undefined;
      },
    };
  }

  /** Links and other windows may ask for it: it is for those alone whom the server lets. */
  override show(): void {
    if (GConst.opengm) super.show();
  }

  override InitUI(): void {
    const { view } = this;
    view.m_c1.selectedIndex = 0;
    // One listener on the whole window serves all the buttons; a new one needs only an entry in
    // `actions` under its name.
    view.onClick(this, this.onAnyClick);
    view.m_itemListBox.listen('change', this, () => {
      view.m_itemIdTxt.text = `${this.found.get(view.m_itemListBox.title) ?? 0}`;
    });
    // What these three buttons switch lives outside of the window, so they take their state from
    // there. `assets` may not exist yet, and then no grid is shown.
    view.m_autoTaskBtn.selected = MainTaskManager.ins().GMAutoTask;
    view.m_btnCloseStat.selected = statistics.isShown;
    view.m_btnShowGrid.selected = BaseSceneManager.assets?.hasGrid ?? false;
    // Fills in the time at once, before the loop that starts in `onShown`.
    this.showClock();
  }

  override onShown(): void {
    this.scope.loop(1000, this.showClock);
  }

  private showClock(): void {
    const server = GConst.MY_LOGIN_INFO;
    const now = serverDate();
    const date = `${now.year}年${now.month}月${now.day}日`;
    const time = `${now.hours}时${now.minutes}分${now.seconds}秒`;
    // Sunday is day 0 and is written with a character of its own; the other days use their number
    // as the index in `numArray`.
    const weekday = now.weekday === 0 ? '日' : GConst.numArray[now.weekday];
    this.view.m_showtime.text = `当前时间：${date}${time}开服第${server.getServerDay()}天，周${weekday}`;
  }

  private onAnyClick(info: PointerInfo): void {
    // What is clicked in this window stays in it.
    info.stop();
    const { actions } = this;
    let node: PointerInfo['target'] | null = info.target;
    // A click may hit a picture or a label inside a button, so the search goes up through the
    // parents until a name has an action. It ends at the window itself, where the click has no
    // effect.
    while (node && node !== this.view && !(node.name in actions)) node = node.parent;
    if (!node || node === this.view) return;
    const line = actions[node.name]();
    // An empty command field sends nothing, just like an action that returns undefined.
    if (line) this.send(line);
  }

  private send(line: string): void {
    // "clearbag" becomes "gm_run_clearbag", while a line that contains "gm_" anywhere is sent
    // unchanged.
    const whole = line.includes('gm_') ? line : `gm_run_${line}`;
    Logger.info('GM____:', whole);
    ChatService.ins().sendPublicChat(Chat.CHAT_CHANNEL_WORLD, whole);
  }

  private openWindow(): undefined {
    const id = Number.parseInt(this.view.m_winidTxt.text, 10);
    // Written this way round because an empty field gives NaN, for which `id <= 0` would be false.
    if (!(id > 0)) return;
    // The parameters are separated by commas. An empty field still gives a list, with one empty
    // text in it.
    WindowManager.ins().openWindow(id, this.view.m_winlb1.text.split(','));
    ActExecuter.ins().onActionDone();
  }

  private searchItems(): undefined {
    const part = this.view.m_snameTxt.text;
    if (!part) {
      Logger.info('物品名称不能为空');
      return;
    }
    // Cleared only after the check above, so a search without a name keeps the earlier results
    // usable.
    this.found.clear();
    const names: string[] = [];
    for (const { name1, entry } of Object.values(ConfigData.ins().ItemCfg)) {
      if (!name1.includes(part)) continue;
      names.push(name1);
      this.found.set(name1, entry);
    }
    const { m_itemListBox, m_itemIdTxt } = this.view;
    m_itemListBox.items = names;
    // The listener for changes writes the id when an item is chosen; this line does it for a new
    // list. A title that wasn't found gives 0.
    m_itemIdTxt.text = `${this.found.get(m_itemListBox.title) ?? 0}`;
  }
}
