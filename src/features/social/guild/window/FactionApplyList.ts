import { ChatStart } from '../../../../core/enums';
import { FactionEvent } from '../../../../core/events/FactionEvent';
import { GConst } from '../../../../core/GConst';
import { notices } from '../../../../core/notices';
import { Panel } from '../../../../core/windows/Panel';
import { WindowManager } from '../../../../core/windows/WindowManager';
import { type UI_FactionApplyItem, UI_FactionApplyList } from '../../../../gen/Guild';
import { isCurTaskArrow } from '../../../../model/task/firstFinds';
import { escapeMarkup, ScrollBar } from '../../../../toolkit';
import { GuildModel } from '../GuildModel';
import { GuildServer } from '../GuildServer';
import type { GuildRow } from '../records';
import { FactionCreateView } from './FactionCreateView';
import { crestOf, vipName } from './memberTexts';

/** Number of the guide arrow that points to this list during a main task. */
const GUIDE_ARROW = 39;

const hasInName = ({ name }: GuildRow, keyword: string) => name.toLowerCase().includes(keyword.toLowerCase());

/** The guilds whose names contain the keyword, highest level first. Without `showsFull`, only those with free places. */
export function findGuilds(all: readonly GuildRow[], keyword: string, showsFull: boolean): GuildRow[] {
  return all
    .filter((guild) => (showsFull || guild.num1 < guild.num2) && hasInName(guild, keyword))
    .sort((a, b) => b.level - a.level || b.num1 - a.num1);
}

/** The list of all guilds. The player can search it, join a guild or found one. */
export class FactionApplyList extends Panel(UI_FactionApplyList) {
  /** The guilds in the list. */
  private shown: readonly GuildRow[] = [];
  private selected: GuildRow | null = null;
  /** Id of the selected guild's leader; 0 until the server has sent it. */
  private leader = 0;
  private foundingPopup: FactionCreateView | undefined;

  protected override onConstruct(): void {
    super.onConstruct();
    const list = this.m_list;
    list.renderOwner = this;
    list.itemRenderer = this.showRow;
    list.listen('clickItem', this, ({ index }) => this.select(this.shown[index]));
    this.m_guildNotice.scroll?.attachBar(new ScrollBar(this.m_noticeBar));
    this.m_showFull.selected = true;
    this.m_showFull.onClick(this, this.filter);
    this.m_applyBtn.onClick(this, this.apply);
    this.m_buildBtn.onClick(this, this.openFounding);
    this.m_clearBtn.onClick(this, this.clearSearch);
    this.m_searchBtn.onClick(this, this.search);
    this.m_input.m_title.listen('submit', this, this.search);
    this.m_contactLeaderBtn.onClick(this, this.writeToLeader);
  }

  override onShown(): void {
    const { scope } = this;
    scope.on(FactionEvent.GET_FACTIONINFO, this.showState);
    scope.on(FactionEvent.GET_FACTIONNOTICE, this.showNotice);
    scope.on(FactionEvent.GET_FACTIONLIST, this.fill);
    scope.on(FactionEvent.APPLY_FACTION_RESULT, this.onApplicationChange);
    scope.on(FactionEvent.CANCEL_APPLICATION_RESULT, this.onApplicationChange);
    this.m_guide.selectedIndex = isCurTaskArrow(GUIDE_ARROW) ? 1 : 0;
    GuildServer.ins().askForGuilds();
    this.showState();
    this.fill();
  }

  override onHide(): void {
    this.shown = [];
    this.selected = null;
    this.leader = 0;
    this.m_list.numItems = 0;
    this.m_input.m_title.text = '';
    this.foundingPopup?.hide();
  }

  private openFounding(): void {
    this.foundingPopup ??= new FactionCreateView();
    this.foundingPopup.open();
  }

  private onApplicationChange(result: number): void {
    if (result === 0) this.fill();
  }

  private get allGuilds(): readonly GuildRow[] {
    return GuildModel.ins().guildsAll?.guilds ?? [];
  }

  private get keyword(): string {
    return this.m_input.m_title.text.trim();
  }

  /** Switches the buttons: players with a guild see other ones than players without. */
  private showState(): void {
    this.m_c1.selectedIndex = GuildModel.ins().hasGuild() ? 1 : 0;
    this.m_list.refresh();
  }

  private fill(): void {
    if (this.allGuilds.length > 0) this.filter();
  }

  /**
   * Fills the list with the guilds that match the search. Keeps the selected guild if it is still listed, and
   * otherwise selects the first one.
   */
  private filter(): void {
    const { m_list: list, selected } = this;
    this.shown = findGuilds(this.allGuilds, this.keyword, this.m_showFull.selected);
    list.numItems = this.shown.length;
    if (this.shown.length === 0) {
      list.selectedIndex = -1;
      return;
    }
    const previousIndex = this.shown.findIndex(({ id }) => id === selected?.id);
    const index = Math.max(previousIndex, 0);
    list.selectedIndex = index;
    this.select(this.shown[index]);
  }

  private showRow(index: number, row: UI_FactionApplyItem): void {
    const { id, name, leader, level, num1, num2, vip_level } = this.shown[index];
    row.m_txtName.text = name;
    row.m_txtLeader.text = vipName(leader, vip_level);
    row.m_txtLevel.text = `${level}`;
    row.m_txtNum.text = `${num1}/${num2}`;
    row.m_c1.selectedIndex = id === GuildModel.ins().guildid ? 1 : 0;
  }

  /** Shows a guild beside the list, and asks the server for its notice and its leader. */
  private select(guild: GuildRow): void {
    const isOther = guild.id !== this.selected?.id;
    this.selected = guild;
    this.m_guildName.text = guild.name;
    this.m_c2.selectedIndex = crestOf(guild.level);
    this.m_applyBtn.title = guild.isApply === 0 ? '已申请' : '申请加入';
    if (isOther) {
      this.leader = 0;
      this.m_guildNotice.text = '';
    }
    GuildServer.ins().askForNotice(guild.id);
  }

  private showNotice(guild: number, leader: number, notice: string): void {
    // Ignore the answer if the player has selected another guild in the meantime.
    if (guild !== this.selected?.id) return;
    this.leader = leader;
    const lines = notice.split(/<br\s*\/?>|\r\n?|\n/);
    this.m_guildNotice.text = lines.map(escapeMarkup).join('<br>');
  }

  private apply(): void {
    const { selected } = this;
    if (!selected || GuildModel.ins().refuseDuringActivity()) return;
    GuildServer.ins().apply(selected.id);
  }

  /** Opens the chat for a private message to the leader of the selected guild. */
  private writeToLeader(): void {
    const { selected, leader } = this;
    if (leader <= 0 || !selected?.leader) return;
    const data = [ChatStart.Whisper, leader, selected.leader];
    WindowManager.ins().openWindowEx(GConst.WINDOW_MODULE_CHAT, data);
  }

  private search(): void {
    const { keyword } = this;
    if (!keyword) notices.tipSoon('请输入关键字');
    else if (!this.allGuilds.some((guild) => hasInName(guild, keyword)))
      notices.tipSoon('没有找到相关的公会信息');
    else this.filter();
  }

  private clearSearch(): void {
    this.m_input.m_title.text = '';
    this.filter();
  }
}

declare module '../../../../toolkit/Extensions' {
  interface Extensions {
    [UI_FactionApplyList.URL]: FactionApplyList;
  }
}
