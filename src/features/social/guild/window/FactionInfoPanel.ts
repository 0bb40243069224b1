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

/** Time in milliseconds during which a second click on the button of the notice is ignored. */
const PAUSE_MS = 500;
/** Row of `CommonParams` that says for how many days after the server's start nobody can change notices. */
const LOCK_RULE = 6;
/** Number of days after the server's start in which notices can't be changed, if the table has no value. */
const DEFAULT_LOCK_DAYS = 3;

/** Returns the values that are filled into the text of a log entry, after the time and the member's name. */
type TextParts = (entry: GuildLogVo) => readonly unknown[];

const donation: TextParts = ({ value, bangValue, num }) => [value, bangValue, num];
const otherMember: TextParts = ({ nameStr1 }) => [escapeMarkup(nameStr1)];
const newPost: TextParts = (entry) => [...otherMember(entry), GuildModel.ins().getPostStr(entry.value)];
const noParts: TextParts = () => [];

/** The text key for each type of log entry, and the values that are filled into the text. */
const LOG_TEXTS: Record<number, readonly [key: string, parts: TextParts]> = {
  0: ['factionLog_txt_5', donation],
  1: ['factionLog_txt_0', donation],
  2: ['guild_log1', noParts],
  3: ['guild_log2', otherMember],
  4: ['guild_log3', noParts],
  5: ['guild_log4', newPost],
  6: ['guild_log5', newPost],
  7: ['guild_log6', noParts],
  8: ['guild_log7', ({ value }) => [value]],
  9: ['guild_log8', ({ value }) => [itemName(value)]],
  10: ['guild_log9', noParts],
};

function itemName(id: number): string {
  const row = ConfigData.ins().ItemCfg[id];
  if (!row) Logger.warn('道具表没有此道具id：', id);
  return row?.name1 ?? '';
}

/** The date and time of a log entry. `time` is a Unix second. */
function logTime(time: number): string {
  const { year, month, day, hours, minutes } = serverDate(time);
  const unit = (key: string) => ZelLang.getLang(key);
  const date = `${year}${unit('timeyear')}${month}${unit('timemonth')}${day}${unit('timeday2')}`;
  return `${date}${hours}${unit('timehour')}${minutes}${unit('timeminute')}`;
}

/** The text of the log, with a line for each entry. Entries of unknown types are left out. */
export function logText(entries: readonly GuildLogVo[]): string {
  return entries
    .filter(({ type }) => type in LOG_TEXTS)
    .map((entry) => {
      const [key, parts] = LOG_TEXTS[entry.type];
      return Lang.get(key, logTime(entry.time), escapeMarkup(entry.name), ...parts(entry));
    })
    .join('<br/>');
}

/** The tab of the guild window about the own guild: its level and fund, its notice and its log. */
export class FactionInfoPanel extends Panel(UI_FactionInfoPanel) {
  /** Whether the player is editing the notice. */
  private isEditing = false;
  /** Whether clicks on the button of the notice are ignored for a moment. */
  private isPaused = false;
  /** Height of the notice in the layout, in pixels. */
  private noticeHeight = 0;
  /** The new notice that was sent to the server. */
  private sentNotice = '';
  private bonusPopup: FactionAttrView | undefined;
  private donationPopup: FactionDonateView | undefined;

  protected override onConstruct(): void {
    super.onConstruct();
    const { m_info: info, m_noticeItem } = this;
    const text = m_noticeItem.m_ggtext;
    this.noticeHeight = text.height;
    this.m_editBtn.visible = false;
    info.m_c3.selectedIndex = 1;
    info.m_attrBtn.onClick(this, this.openBonuses);
    info.m_donateBtn.onClick(this, this.openDonations);
    info.m_levelupBtn.onClick(this, this.upgrade);
    this.m_editBtn.onClick(this, this.onEditButton);
    text.listen('blur', this, this.save);
    m_noticeItem.listen('scroll', this, this.onScrolled);
  }

  override onShown(): void {
    const { scope } = this;
    this.isEditing = false;
    this.isPaused = false;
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
    this.bonusPopup?.hide();
    this.donationPopup?.hide();
  }

  private openBonuses(): void {
    this.bonusPopup ??= new FactionAttrView();
    this.bonusPopup.open();
  }

  private openDonations(): void {
    this.donationPopup ??= new FactionDonateView();
    this.donationPopup.open();
  }

  private showGuild(): void {
    const guild = GuildModel.ins();
    const { guildData: record, factionLevel: level } = guild;
    if (!record) return;
    const info = this.m_info;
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

  /** Shows the notice, and makes its field taller if the text is long. */
  private showNotice(notice: string): void {
    const text = this.m_noticeItem.m_ggtext;
    text.text = notice ? notice.replaceAll('<br/>', '\n') : Lang.get('guild_bulletin');
    text.height = Math.max(this.noticeHeight, text.textHeight);
  }

  /** When the notice has scrolled to its end, it starts again at the top. */
  private onScrolled(): void {
    const { scroll, m_ggtext: text, height } = this.m_noticeItem;
    const limit = text.height - height;
    if (scroll && limit > 0 && scroll.y >= limit) scroll.scrollTo(0, 0);
  }

  /**
   * Starts editing the notice, or saves it. A click on the button also takes the focus from the text field, and that
   * saves the notice first. So the click that follows within `PAUSE_MS` must be ignored.
   */
  private onEditButton(): void {
    if (this.isPaused) return;
    if (this.isEditing) this.save();
    else this.startEditing();
  }

  private startEditing(): void {
    this.pauseButton();
    const days = ConfigData.ins().CommonParams[LOCK_RULE]?.Params?.[0] ?? DEFAULT_LOCK_DAYS;
    if (GConst.MY_LOGIN_INFO.getServerDay() <= days) {
      notices.tip(`开服前${days}天无法修改`);
      return;
    }
    this.isEditing = true;
    this.showEditing();
  }

  private save(): void {
    const { text } = this.m_noticeItem.m_ggtext;
    if (!this.isEditing || this.isPaused) return;
    this.pauseButton();
    if (!text) {
      notices.tip('公告内容不能为空');
      return;
    }
    this.sentNotice = text;
    GuildServer.ins().sendNotice(text);
  }

  private pauseButton(): void {
    this.isPaused = true;
    this.scope.once(PAUSE_MS, () => {
      this.isPaused = false;
    });
  }

  private showEditing(): void {
    const text = this.m_noticeItem.m_ggtext;
    text.touchable = this.isEditing;
    this.m_editBtn.title = this.isEditing ? '确认修改' : '编辑公告';
    if (!this.isEditing) return;
    // The page's input field isn't cut off at the edge of the box, so it must not be taller. It scrolls by itself.
    this.m_noticeItem.scroll?.scrollTo(0, 0);
    text.height = this.noticeHeight;
    text.focus();
  }

  /** Ends the editing, and shows the saved notice again. */
  private stopEditing(): void {
    this.isEditing = false;
    this.m_noticeItem.m_ggtext.blur();
    this.showEditing();
    this.showNotice(GuildModel.ins().guildData?.notice ?? '');
  }

  /** The server has accepted the new notice. */
  private onSaved(): void {
    if (!this.isEditing) return;
    const { guildData } = GuildModel.ins();
    if (guildData) guildData.notice = this.sentNotice;
    this.stopEditing();
  }

  /** Raises the guild's level if its fund is large enough. */
  private upgrade(): void {
    const { fund, levelRow } = GuildModel.ins();
    if (levelRow && levelRow.fund > fund) notices.tip(`${itemName(ItemConst.GUILD_MATERIAL)}不足`);
    else GuildServer.ins().raiseGuild();
  }
}

declare module '../../../../toolkit/Extensions' {
  interface Extensions {
    [UI_FactionInfoPanel.URL]: FactionInfoPanel;
  }
}
