import { ConfigData } from '../../../../core/ConfigData';
import { ItemConst } from '../../../../core/constants/ItemConst';
import { FactionEvent } from '../../../../core/events/FactionEvent';
import { operationEvents } from '../../../../core/events/operationEvents';
import { GConst } from '../../../../core/GConst';
import { Logger } from '../../../../core/Logger';
import { notices } from '../../../../core/notices';
import { serverDate } from '../../../../core/serverDate';
import { Lang } from '../../../../core/texts/Lang';
import { ZelLang } from '../../../../core/texts/ZelLang';
import { Panel } from '../../../../core/windows/Panel';
import { UI_FactionInfoPanel } from '../../../../gen/Guild';
import { escapeMarkup } from '../../../../toolkit';
import type { GuildLogVo } from '../../friends/GuildLogVo';
import { AuthorityType, GuildModel } from '../GuildModel';
import { GuildServer } from '../GuildServer';
import { FactionAttrView } from './FactionAttrView';
import { FactionDonateView } from './FactionDonateView';
import { showFund } from './fund';
import { crestOf } from './memberTexts';

/** Between two clicks on the notice's button: leaving the field counts as one. */
const PAUSE_MS = 500;
/** Rule of how many days after a server's start notices can't be changed. */
const LOCK = 6;
const LOCK_DAYS = 3;

type Words = (entry: GuildLogVo) => readonly unknown[];

const gift: Words = ({ value, bangValue, num }) => [value, bangValue, num];
const other: Words = ({ nameStr1 }) => [escapeMarkup(nameStr1)];
const post: Words = (entry) => [...other(entry), GuildModel.ins().getPostStr(entry.value)];
const nothing: Words = () => [];

/** How the log tells its entries: the text, and what it names besides time and member. */
const STORIES: Record<number, readonly [key: string, words: Words]> = {
  0: ['factionLog_txt_5', gift],
  1: ['factionLog_txt_0', gift],
  2: ['guild_log1', nothing],
  3: ['guild_log2', other],
  4: ['guild_log3', nothing],
  5: ['guild_log4', post],
  6: ['guild_log5', post],
  7: ['guild_log6', nothing],
  8: ['guild_log7', ({ value }) => [value]],
  9: ['guild_log8', ({ value }) => [itemName(value)]],
  10: ['guild_log9', nothing],
};

function itemName(id: number): string {
  const row = ConfigData.ins().ItemCfg[id];
  if (!row) Logger.warn('道具表没有此道具id：', id);
  return row?.name1 ?? '';
}

function storyTime(time: number): string {
  const { year, month, day, hours, minutes } = serverDate(time);
  const unit = (key: string) => ZelLang.getLang(key);
  const date = `${year}${unit('timeyear')}${month}${unit('timemonth')}${day}${unit('timeday2')}`;
  return `${date}${hours}${unit('timehour')}${minutes}${unit('timeminute')}`;
}

/** One line for each entry that has a story. */
export function logText(entries: readonly GuildLogVo[]): string {
  return entries
    .flatMap((entry) => {
      const [key, words] = STORIES[entry.type] ?? [];
      if (!key || !words) return [];
      const time = storyTime(entry.time);
      return [Lang.get(key, time, escapeMarkup(entry.name), ...words(entry))];
    })
    .join('<br/>');
}

/** The own guild: its record, notice and log. */
export class FactionInfoPanel extends Panel(UI_FactionInfoPanel) {
  private isEditing = false;
  private isHeld = false;
  private noticeHeight = 0;
  /** The notice that the server is asked to take. */
  private sent = '';
  private bonus: FactionAttrView | undefined;
  private donations: FactionDonateView | undefined;

  protected override onConstruct(): void {
    super.onConstruct();
    const { m_info: info, m_noticeItem } = this;
    const { m_ggtext: text } = m_noticeItem;
    this.noticeHeight = text.height;
    this.m_editBtn.visible = false;
    info.m_c3.selectedIndex = 1;
    info.m_attrBtn.onClick(this, () => (this.bonus ??= new FactionAttrView()).open());
    info.m_donateBtn.onClick(this, () => (this.donations ??= new FactionDonateView()).open());
    info.m_levelupBtn.onClick(this, this.upgrade);
    this.m_editBtn.onClick(this, this.onEditButton);
    text.listen('blur', this, this.save);
    m_noticeItem.listen('scroll', this, this.onScrolled);
  }

  override onShown(): void {
    const { scope } = this;
    this.isEditing = this.isHeld = false;
    const server = GuildServer.ins();
    server.askForProgress();
    server.askForGuild();
    server.askForLog();
    scope.on(FactionEvent.GET_FACTIONINFO, this.showGuild);
    scope.on(FactionEvent.FACTION_UP_LEVEL, this.showGuild);
    scope.on(FactionEvent.FACTION_MYPOST_CHANGE, this.showGuild);
    scope.on(operationEvents.THE_RED_UPDATE, () => scope.inNextFrame(this.showGuild));
    scope.on(FactionEvent.UPDATE_GUILD_LOG, this.showLog);
    scope.on(FactionEvent.GET_MODIFY_NOTICE_RESULT, this.onSaved);
    this.showGuild();
    this.showLog();
    this.showEditing();
  }

  override onHide(): void {
    this.isEditing = false;
    this.m_noticeItem.m_ggtext.blur();
    this.bonus?.hide();
    this.donations?.hide();
  }

  private showGuild(): void {
    const guild = GuildModel.ins();
    const { guildData: record, factionLevel: level } = guild;
    if (!record) return;
    const { m_info: info } = this;
    if (!this.isEditing) this.showNotice(record.notice);
    info.m_faction_name.text = record.name;
    info.m_player.text = record.leader;
    info.m_level.text = `${level}`;
    showFund(info.m_levelUpProgress);
    info.m_c1.selectedIndex = level >= guild.maxLevel ? 1 : 0;
    info.m_c2.selectedIndex = crestOf(level);
    const mayEdit = guild.checkHasAuthority(AuthorityType.EditNotice);
    this.m_editBtn.visible = mayEdit;
    if (this.isEditing && !mayEdit) this.stopEditing();
    const mayRaise = guild.checkHasAuthority(AuthorityType.Upgrade);
    info.m_c3.selectedIndex = mayRaise ? 0 : 1;
    info.m_levelupBtn.m_isred.selectedIndex = mayRaise && guild.hasGuildUpgradeRed() ? 1 : 0;
  }

  private showLog(): void {
    this.m_logItem.m_guildLog.text = logText(GuildModel.ins().LogDataAry);
  }

  // The notice

  /** The field is as tall as its text, and never less than its box. */
  private showNotice(notice: string): void {
    const { m_ggtext: text } = this.m_noticeItem;
    const shown = notice ? notice.replaceAll('<br/>', '\n') : Lang.get('guild_bulletin');
    if (text.text === shown) return;
    text.text = shown;
    text.height = Math.max(this.noticeHeight, text.textHeight);
  }

  /** At its end the notice begins anew. */
  private onScrolled(): void {
    const { scroll, m_ggtext: text, height } = this.m_noticeItem;
    const limit = text.height - height;
    if (scroll && limit > 0 && scroll.y >= limit) scroll.scrollTo(0, 0);
  }

  /** Leaving the field saves the notice, and a click on the button leaves it: that is one wish, not two. */
  private onEditButton(): void {
    if (this.isHeld) return;
    if (this.isEditing) this.save();
    else this.begin();
  }

  private begin(): void {
    this.hold();
    const days = ConfigData.ins().CommonParams[LOCK]?.Params?.[0] ?? LOCK_DAYS;
    if (GConst.MY_LOGIN_INFO.getServerDay() <= days) {
      notices.tip(`开服前${days}天无法修改`);
      return;
    }
    this.isEditing = true;
    this.showEditing();
  }

  private save(): void {
    const { text } = this.m_noticeItem.m_ggtext;
    if (!this.isEditing || this.isHeld) return;
    this.hold();
    if (text) {
      this.sent = text;
      GuildServer.ins().sendNotice(text);
    } else notices.tip('公告内容不能为空');
  }

  private hold(): void {
    this.isHeld = true;
    this.scope.once(PAUSE_MS, () => {
      this.isHeld = false;
    });
  }

  private showEditing(): void {
    const { m_ggtext: text } = this.m_noticeItem;
    text.touchable = this.isEditing;
    this.m_editBtn.title = this.isEditing ? '确认修改' : '编辑公告';
    if (this.isEditing) text.focus();
  }

  private stopEditing(): void {
    this.isEditing = false;
    this.m_noticeItem.m_ggtext.blur();
    this.showEditing();
    this.showNotice(GuildModel.ins().guildData?.notice ?? '');
  }

  private onSaved(): void {
    if (!this.isEditing) return;
    const { guildData } = GuildModel.ins();
    if (guildData) guildData.notice = this.sent;
    this.stopEditing();
  }

  private upgrade(): void {
    const { fund, levelRow } = GuildModel.ins();
    if (levelRow && levelRow.fund > fund) notices.tip(`${itemName(ItemConst.GUILD_MATERIAL)}不足`);
    else GuildServer.ins().raiseGuild();
  }
}
