import { ConfigData } from '../../core/ConfigData';
import { GConst } from '../../core/GConst';
import { Logger } from '../../core/Logger';
import { serverDate } from '../../core/serverDate';
import { BaseView } from '../../core/windows/BaseView';
import { WindowManager } from '../../core/windows/WindowManager';
import type { PointerInfo } from '../../engine';
import { GMBinder, UI_GMView } from '../../gen/GM';
import { TeamService } from '../../model/team/TeamService';
import { ActExecuter } from '../../play/actions/ActExecuter';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { Chat } from '../chat/Chat';
import { ChatService } from '../chat/ChatService';
import { MainTaskManager } from '../task/MainTaskManager';
import { Statistics } from './Statistics';

/** The commands for the list beside the amount of money, in the order of its entries. */
const MONEY_COMMANDS = ['add_gold', 'add_gamegold', 'add_level'];
/** Index of the entry in the list of team commands that calls the members to their captain. */
const CALL_TEAM = 1;

/** The statistics stay over the game when this window closes. */
const statistics = new Statistics();

/** Sends commands to the server, and switches tools of the client on and off. Only game masters may open it. */
export class GMView extends BaseView<UI_GMView> {
  /** The ids of the items that the last search found, by their names. */
  private readonly found = new Map<string, number>();

  /**
   * The buttons that send a command, by their names in the layout. Each function returns the command, made of the
   * fields beside the button, or nothing when a field isn't filled in.
   */
  private readonly commands: Record<string, () => string | undefined> = {
    zxbtn: () => this.view.m_gmTxt.text,
    addCoinBtn: () => `${MONEY_COMMANDS[this.view.m_coinBox.selectedIndex]}_${this.view.m_coinNumTxt.text}`,
    addGoodsBtn: () => this.getItemCommand(),
    clearBagBtn: () => 'clearbag',
    dieBtn: () => 'SecKillMon',
    gotoMapBtn: () => this.getMapCommand(),
    n58: () => `jumptask_${this.view.m_taskTypeTxt.text}_${this.view.m_taskProTxt.text}`,
    n61: () => `removetask_${this.view.m_taskType2Txt.text}`,
    addMonBtn: () => this.getMonsterCommand(),
    luareloadBtn: () => 'gm_reloadlua',
  };

  /** The buttons that do something in the client, by their names in the layout. */
  private readonly tools: Record<string, () => void> = {
    openwin: () => this.openWindow(),
    n12: () => this.searchItems(),
    clear: () => this.clearTestText(),
    test: () => this.showTestText(),
    closeB: () => this.hideTestText(),
    addTeamBtn: () => this.callTeam(),
    btnCloseStat: () => statistics.toggle(this.view.m_btnCloseStat.selected),
    autoTaskBtn: () => this.switchAutoTask(),
    btnShowGrid: () => BaseSceneManager.assets.drawGrid(this.view.m_btnShowGrid.selected),
  };

  constructor() {
    super(UI_GMView);
    this.center(true);
    GMBinder.bindAll();
  }

  /** Links and other windows may ask for this window, too; it opens only if the server allows it to the player. */
  override show(): void {
    if (GConst.opengm) super.show();
  }

  override InitUI(): void {
    const { view } = this;
    view.m_c1.selectedIndex = 0;
    view.onClick(this, this.onAnyClick);
    view.m_itemListBox.listen('change', this, this.showChosenItem);
    view.m_autoTaskBtn.selected = MainTaskManager.ins().GMAutoTask;
    view.m_btnCloseStat.selected = statistics.isShown;
    view.m_btnShowGrid.selected = BaseSceneManager.assets?.hasGrid ?? false;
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
    const weekday = now.weekday === 0 ? '日' : GConst.numArray[now.weekday];
    this.view.m_showtime.text = `当前时间：${date}${time}开服第${server.getServerDay()}天，周${weekday}`;
  }

  /** Finds the button that was clicked, and sends its command or starts its tool. */
  private onAnyClick(info: PointerInfo): void {
    info.stop();
    const { commands, tools } = this;
    let node: PointerInfo['target'] | null = info.target;
    while (node && node !== this.view) {
      const { name } = node;
      if (name in tools) {
        tools[name]();
        return;
      }
      if (name in commands) {
        this.send(commands[name]());
        return;
      }
      node = node.parent;
    }
  }

  /** Sends a command as a line of the world chat, where the server looks for commands. Ignores an empty one. */
  private send(command: string | undefined): void {
    if (!command) return;
    const line = command.includes('gm_') ? command : `gm_run_${command}`;
    Logger.info('GM____:', line);
    ChatService.ins().sendPublicChat(Chat.CHAT_CHANNEL_WORLD, line);
  }

  private getItemCommand(): string | undefined {
    const { m_itemIdTxt, m_numTxt } = this.view;
    return m_itemIdTxt.text === '0' ? undefined : `add_items_${m_itemIdTxt.text}_${m_numTxt.text}`;
  }

  private getMapCommand(): string | undefined {
    const { m_mapIdTxt, m_mxTxt, m_myTxt } = this.view;
    const parts = [m_mapIdTxt.text, m_mxTxt.text, m_myTxt.text];
    return parts.every(Boolean) ? `entermap_${parts.join('_')}` : undefined;
  }

  private getMonsterCommand(): string | undefined {
    const { m_monTxt, m_monImgTxt } = this.view;
    const id = Number.parseInt(m_monTxt.text, 10) || 0;
    const picture = Number.parseInt(m_monImgTxt.text, 10) || 0;
    return id === 0 ? undefined : `addmonster_${id}_${picture}`;
  }

  /** Opens the window whose id was typed, with the data that was typed beside it. */
  private openWindow(): void {
    const id = Number.parseInt(this.view.m_winidTxt.text, 10);
    if (!(id > 0)) return;
    WindowManager.ins().openWindow(id, this.view.m_winlb1.text.split(','));
    ActExecuter.ins().onActionDone();
  }

  /** Lists the items whose names contain the typed text. */
  private searchItems(): void {
    const searched = this.view.m_snameTxt.text;
    if (!searched) {
      Logger.info('物品名称不能为空');
      return;
    }
    this.found.clear();
    const names: string[] = [];
    for (const { name1, entry } of Object.values(ConfigData.ins().ItemCfg)) {
      if (!name1.includes(searched)) continue;
      names.push(name1);
      this.found.set(name1, entry);
    }
    this.view.m_itemListBox.items = names;
    this.showChosenItem();
  }

  /** Writes the id of the item that is chosen in the list; 0 for none. */
  private showChosenItem(): void {
    const { m_itemListBox, m_itemIdTxt } = this.view;
    m_itemIdTxt.text = `${this.found.get(m_itemListBox.title) ?? 0}`;
  }

  private callTeam(): void {
    if (this.view.m_teamListBox.selectedIndex === CALL_TEAM) TeamService.ins().sendTeamCaptainCall();
  }

  private switchAutoTask(): void {
    MainTaskManager.ins().GMAutoTask = this.view.m_autoTaskBtn.selected;
  }

  // The page on which rich text can be tried out

  private clearTestText(): void {
    this.view.m_panel1.m_inputTxt.text = '';
  }

  private showTestText(): void {
    const panel = this.view.m_panel1;
    panel.m_fuTxt.text = panel.m_inputTxt.text || '请输入测试内容';
    panel.m_c2.selectedIndex = 1;
  }

  private hideTestText(): void {
    this.view.m_panel1.m_c2.selectedIndex = 0;
  }
}
