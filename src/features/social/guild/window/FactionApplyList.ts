import { ChatStart } from '../../../../core/enums';
import { FactionEvent } from '../../../../core/events/FactionEvent';
import { GConst } from '../../../../core/GConst';
import { notices } from '../../../../core/notices';
import { Panel } from '../../../../core/windows/Panel';
import { WindowManager } from '../../../../core/windows/WindowManager';
import { type UI_FactionApplyItem, UI_FactionApplyList } from '../../../../gen/Guild';
import { isCurTaskArrow } from '../../../../model/task/firstFinds';
import { escapeMarkup, type ItemClick, type UiObject } from '../../../../toolkit';
import { GuildModel } from '../GuildModel';
import { GuildServer } from '../GuildServer';
import type { GuildRow } from '../records';
import { FactionCreateView } from './FactionCreateView';
import { crestOf, vipName } from './memberTexts';

/** The arrow of main tasks that point at this list. */
const GUIDE_ARROW = 39;

const holds = ({ name }: GuildRow, keyword: string) => name.toLowerCase().includes(keyword.toLowerCase());

/** Guilds that fit, the greatest first. */
export function findGuilds(all: readonly GuildRow[], keyword: string, showsFull: boolean): GuildRow[] {
  return all
    .filter((guild) => (showsFull || guild.num1 < guild.num2) && holds(guild, keyword))
    .sort((a, b) => b.level - a.level || b.num1 - a.num1);
}

/** All guilds, which one may search and join. */
export class FactionApplyList extends Panel(UI_FactionApplyList) {
  private shown: readonly GuildRow[] = [];
  private chosen: GuildRow | null = null;
  private leader = 0;
  /** The list was cut down by the search button, so clearing the keyword fills it again. */
  private isSearched = false;
  private founding: FactionCreateView | undefined;

  protected override onConstruct(): void {
    super.onConstruct();
    const { m_list: list } = this;
    list.renderOwner = this;
    list.itemRenderer = this.showRow;
    list.listen<ItemClick>('clickItem', this, ({ index }) => this.choose(this.shown[index]));
    this.m_showFull.selected = true;
    this.m_showFull.onClick(this, this.filter);
    this.m_applyBtn.onClick(this, this.apply);
    this.m_buildBtn.onClick(this, () => (this.founding ??= new FactionCreateView()).open());
    this.m_clearBtn.onClick(this, this.clear);
    this.m_searchBtn.onClick(this, this.search);
    this.m_input.m_title.listen('submit', this, this.search);
    this.m_contactLeaderBtn.onClick(this, this.callLeader);
  }

  override onShown(): void {
    const { scope } = this;
    const refill = (result: number) => {
      if (result === 0) this.fill();
    };
    scope.on(FactionEvent.GET_FACTIONINFO, this.showState);
    scope.on(FactionEvent.GET_FACTIONNOTICE, this.showNotice);
    scope.on(FactionEvent.GET_FACTIONLIST, this.fill);
    scope.on(FactionEvent.APPLY_FACTION_RESULT, refill);
    scope.on(FactionEvent.CANCEL_APPLICATION_RESULT, refill);
    this.m_guide.selectedIndex = isCurTaskArrow(GUIDE_ARROW) ? 1 : 0;
    GuildServer.ins().askForGuilds();
    this.showState();
    this.fill();
  }

  override onHide(): void {
    this.shown = [];
    this.chosen = null;
    this.leader = 0;
    this.m_list.numItems = 0;
    this.founding?.hide();
  }

  private get all(): readonly GuildRow[] {
    return GuildModel.ins().guildsAll?.guilds ?? [];
  }

  private get keyword(): string {
    return this.m_input.m_title.text.trim();
  }

  private showState(): void {
    this.m_c1.selectedIndex = GuildModel.ins().hasGuild() ? 1 : 0;
    this.m_list.refresh();
  }

  private fill(): void {
    if (this.all.length > 0) this.filter();
  }

  /** The chosen guild stays chosen while it is on the list. */
  private filter(): void {
    const { m_list: list } = this;
    const before = this.chosen?.id;
    this.shown = findGuilds(this.all, this.keyword, this.m_showFull.selected);
    list.numItems = this.shown.length;
    const index = Math.max(
      this.shown.findIndex(({ id }) => id === before),
      0,
    );
    list.selectedIndex = this.shown.length > 0 ? index : -1;
    if (this.shown.length > 0) this.choose(this.shown[index]);
  }

  private showRow(index: number, cell: UiObject): void {
    const row = cell as UI_FactionApplyItem;
    const { id, name, leader, level, num1, num2, vip_level } = this.shown[index];
    row.m_txtName.text = name;
    row.m_txtLeader.text = vipName(leader, vip_level);
    row.m_txtLevel.text = `${level}`;
    row.m_txtNum.text = `${num1}/${num2}`;
    row.m_c1.selectedIndex = id === GuildModel.ins().guildid ? 1 : 0;
  }

  private choose(guild: GuildRow): void {
    const isNew = guild.id !== this.chosen?.id;
    this.chosen = guild;
    this.m_guildName.text = guild.name;
    this.m_c2.selectedIndex = crestOf(guild.level);
    this.m_applyBtn.title = guild.isApply === 0 ? '已申请' : '申请加入';
    if (isNew) {
      this.leader = 0;
      this.m_guildNotice.text = '';
    }
    GuildServer.ins().askForNotice(guild.id);
  }

  /** Only that of the chosen guild: answers may come late. */
  private showNotice(guild: number, leader: number, notice: string): void {
    if (guild !== this.chosen?.id) return;
    this.leader = leader;
    const lines = notice.split(/<br\s*\/?>|\r\n?|\n/);
    this.m_guildNotice.text = lines.map(escapeMarkup).join('<br>');
  }

  private apply(): void {
    if (this.chosen && !GuildModel.ins().isInGuildActivaty()) GuildServer.ins().apply(this.chosen.id);
  }

  private callLeader(): void {
    const { chosen, leader } = this;
    if (leader <= 0 || !chosen?.leader) return;
    const data = [ChatStart.Whisper, leader, chosen.leader];
    WindowManager.ins().openWindowEx(GConst.WINDOW_MODULE_CHAT, data);
  }

  private search(): void {
    const { keyword } = this;
    if (!keyword) notices.tipSoon('请输入关键字');
    else if (!this.all.some((guild) => holds(guild, keyword))) notices.tipSoon('没有找到相关的公会信息');
    else {
      this.isSearched = true;
      this.filter();
    }
  }

  private clear(): void {
    this.m_input.m_title.text = '';
    if (this.isSearched) this.filter();
    this.isSearched = false;
  }
}
