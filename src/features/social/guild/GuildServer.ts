import { FactionEvent, type GuildNews } from '../../../core/events/FactionEvent';
import { MyselfEvent } from '../../../core/events/MyselfEvent';
import { operationEvents } from '../../../core/events/operationEvents';
import { notices } from '../../../core/notices';
import { numberOf, objectsOf, parseObject } from '../../../core/parseJson';
import { MessageKind, pendingMessages } from '../../../core/pendingMessages';
import { TimerManager } from '../../../core/TimerManager';
import { Lang } from '../../../core/texts/Lang';
import { ZelLang } from '../../../core/texts/ZelLang';
import { featurePopups } from '../../../core/windows/featurePopups';
import { BagEvent, ItemEvent } from '../../../model/item/events';
import { siegeAnswers } from '../../../model/war/siege';
import { Commands } from '../../../net/Commands';
import { readFields, readOptionalFields } from '../../../net/fields';
import type { GameByteArray } from '../../../net/GameByteArray';
import { escapeMarkup } from '../../../toolkit';
import { GuildLogVo } from '../friends/GuildLogVo';
import { AuthorityType } from './GuildModel';
import type { Ally } from './GuildRecords';
import { GuildRequests } from './GuildRequests';
import { LEAGUE, LEAGUE_MARKS, LOG_ENTRY, PROGRESS } from './guildFields';
import { toApplicant, toGuildInfo, toGuildRow, toMember } from './records';

const ASKED = 0;
const TAKEN_BACK = 1;
const DONE_ALREADY = 7;
const BAG_FULL = 2;
/** What the server also says, and nobody needs. */
const UNUSED = [
  Commands.C1901,
  Commands.C1902,
  Commands.C1903,
  Commands.C1905,
  Commands.C1908,
  Commands.C1927,
];

type Answer = (payload: GameByteArray) => void;

/** Founds, joins, leads and leaves guilds, and hears what becomes of the own one. */
export class GuildServer extends GuildRequests {
  /** What each command brings. */
  private readonly answers: Record<number, Answer> = {
    ...siegeAnswers,
    [Commands.C1870]: (payload) => {
      if (!this.succeeds(Commands.C1870, payload)) {
        this.isSendCreate = false;
        return;
      }
      this.askForGuild();
      this.askMembers();
      this.notify(FactionEvent.CREATE_FICTION_RESULT, 0);
    },
    [Commands.C1871]: (payload) => {
      if (this.succeeds(Commands.C1871, payload)) this.askProgress();
    },
    [Commands.C1872]: (payload) => {
      const guild = this.applications.answeredSubject ?? 0;
      if (!this.succeeds(Commands.C1872, payload)) return;
      this.model.upGuildApplyState(guild, ASKED);
      this.notify(FactionEvent.APPLY_FACTION_RESULT, 0);
    },
    [Commands.C1873]: (payload) => {
      const guild = this.withdrawals.answeredSubject ?? 0;
      if (!this.succeeds(Commands.C1873, payload)) return;
      this.model.upGuildApplyState(guild, TAKEN_BACK);
      this.notify(FactionEvent.CANCEL_APPLICATION_RESULT, 0);
    },
    [Commands.C1874]: (payload) => this.onAnswered(Commands.C1874, payload),
    [Commands.C1898]: (payload) => this.onAnswered(Commands.C1898, payload),
    [Commands.C1875]: (payload) => {
      payload.readUint32();
      // Perhaps no window is open that would ask.
      this.askForGuild();
      this.askMembers();
      this.notify(FactionEvent.NOTICE_JOIN_FATTION, payload.readUTFString());
    },
    [Commands.C1876]: (payload) => {
      const { code, para1 = '', para2 = '' } = parseObject(payload.readUTFString()) ?? {};
      const news: GuildNews = { code: numberOf(code), para1: `${para1}`, para2: `${para2}` };
      this.model.upFactionEvt(news);
      this.notify(FactionEvent.GET_FACTION_EVENT, news);
    },
    [Commands.C1877]: (payload) => {
      this.succeeds(Commands.C1877, payload);
      this.askMembers();
    },
    [Commands.C1878]: (payload) => {
      if (this.succeeds(Commands.C1878, payload)) this.notify(FactionEvent.GET_MODIFY_NOTICE_RESULT, 0);
    },
    [Commands.C1880]: (payload) => {
      if (this.succeeds(Commands.C1880, payload)) this.model.clearGuild(true);
    },
    [Commands.C1881]: (payload) => {
      if (payload.readUint8() === 0) notices.tip('解散失败');
      else this.askForEnd();
    },
    [Commands.C1882]: (payload) => {
      const reply = parseObject(payload.readUTFString());
      this.model.guildsAll = reply && { guilds: objectsOf(reply.guilds).map(toGuildRow) };
      this.notify(FactionEvent.GET_FACTIONLIST);
    },
    [Commands.C1884]: (payload) => this.onGuild(payload.readUTFString()),
    [Commands.C1885]: (payload) => this.onMembers(payload.readUTFString()),
    [Commands.C1886]: (payload) => {
      const result = payload.readByte();
      if (result === DONE_ALREADY) notices.tip('已经任命');
      else if (result > 0) this.showCmdError(Commands.C1886, result);
      this.askMembers();
    },
    [Commands.C1887]: (payload) => {
      const { model } = this;
      model.factionShengQingData = objectsOf(parseObject(payload.readUTFString())?.applicants).map(
        toApplicant,
      );
      model.onShengSort();
      this.notify(FactionEvent.GET_FACTIONSHENG);
      if (model.checkHasAuthority(AuthorityType.Approval)) this.notify(operationEvents.THE_RED_UPDATE);
    },
    [Commands.C1892]: (payload) => {
      payload.readInt16();
      payload.readByte();
      this.model.factionFriendData = payload.readList(payload.readInt16(), () =>
        readOptionalFields(payload, LEAGUE_MARKS, readFields(payload, LEAGUE) as Ally),
      );
      this.notify(FactionEvent.GET_FACTION_LEAGUE);
    },
    [Commands.C1893]: (payload) => {
      if (this.succeeds(Commands.C1893, payload)) notices.tip(ZelLang.getLang('factionLeague_txt_3'));
    },
    [Commands.C1894]: (payload) => {
      const result = payload.readByte();
      if (result === 0) this.askForAllies();
      if (result === 1)
        notices.tip(ZelLang.getLang('factionLeague_txt_5', escapeMarkup(payload.readUTFString())));
    },
    [Commands.C1895]: (payload) => {
      const { id, name } = readFields(payload, 'u32:id str:name');
      pendingMessages.add(MessageKind.Guild, id, name);
    },
    [Commands.C1896]: () => this.notify(FactionEvent.CANCEL_LEAGUE_RESULT, Commands.C1896),
    [Commands.C1897]: (payload) => {
      this.model._leagueArr = payload.readList(payload.readUint8(), () => payload.readUint32());
      // Allies are no enemies: heads change their colours.
      this.notify(operationEvents.PK_MODE_CHANGED);
      this.notify(MyselfEvent.MYPRO_UPDATE_ONE_GUILDID);
    },
    [Commands.C1899]: (payload) => {
      if (!this.succeeds(Commands.C1899, payload)) return;
      notices.tip(ZelLang.getLang('factionConstruct_txt_donateTip'));
      this.askProgress();
    },
    [Commands.C1904]: (payload) => {
      readFields(payload, PROGRESS, this.model);
      this.role.factionlevel = this.model.factionLevel;
      this.notify(FactionEvent.FACTION_UP_LEVEL);
      this.notify(operationEvents.THE_RED_UPDATE);
    },
    [Commands.C1906]: (payload) => {
      readFields(payload, 'i8:- i8:-');
      this.model.LogDataAry = payload
        .readList(payload.readInt16(), () => readFields(payload, LOG_ENTRY, new GuildLogVo()))
        .sort((a, b) => b.time - a.time);
      this.notify(FactionEvent.UPDATE_GUILD_LOG);
    },
    [Commands.C1907]: (payload) => {
      if (this.succeeds(Commands.C1907, payload)) this.askForProgress();
    },
    [Commands.C1909]: (payload) => {
      const { answeredSubject: asked } = this.admissions;
      if (payload.readUint8() === 1) notices.tip('您没有此权限！');
      else if (asked) {
        const { level: autojoinlv, power: autojoinFight, isAuto: isautojoin } = asked;
        Object.assign(this.model, { autojoinlv, autojoinFight, isautojoin });
      }
      // Whoever shows the settings shows those that hold.
      this.notify(FactionEvent.GET_FACTIONINFO);
    },
    [Commands.C1910]: (payload) => {
      const result = payload.readByte();
      notices.tip(Lang.get(result === 0 ? 'guild_chanage_ok' : `guild_chanage_err${result}`));
      if (result === 0) featurePopups.peek('ChangeNameAlert')?.hide();
      else this.isSendCreate = false;
    },
    [Commands.C1911]: (payload) => {
      for (let left = payload.readInt32(); left > 0; left--)
        this.model.upGuildApplyState(payload.readInt32(), ASKED);
      this.notify(FactionEvent.APPLY_FACTION_RESULT, 0);
    },
    [Commands.C1912]: (payload) => {
      this.model.disbandTime = payload.readUint32();
      this.notify(FactionEvent.FACTION_DISBAND_TIME);
    },
    [Commands.C1913]: (payload) => {
      const { guild, leader, notice } = readFields(payload, 'u32:guild u32:leader str:notice');
      this.notify(FactionEvent.GET_FACTIONNOTICE, guild, leader, notice);
    },
    [Commands.C1914]: (payload) => {
      const result = payload.readUint8();
      if (result === 0) notices.tip('弹劾失败');
      if (result === 1) this.askPeople();
    },
    [Commands.C2204]: (payload) => {
      const result = payload.readUint8();
      if (result === 1) notices.tip('打造失败');
      else if (result === BAG_FULL) notices.tip(Lang.get('bag_full'));
      else this.notify(FactionEvent.FACTION_COMPOSE_SUCC);
    },
  };

  constructor() {
    super();
    for (const [command, answer] of Object.entries(this.answers))
      this.regNetMsg(Number(command), (_command, payload) => answer(payload));
    this.ignoreReplies(...UNUSED);
    for (const event of [BagEvent.BAG_DATA_UPDATE, ItemEvent.GET_BAG_GOODS, MyselfEvent.MONEY_CHANGE])
      this.observe(event as string, this.lookForRecipes);
    this.observe(MyselfEvent.MYPRO_UPDATE, () => {
      if (this.model.hasGuild()) this.takePost(this.role.guildrank);
    });
  }

  /** Once, as the player comes into the game. */
  reqGlobalData(): void {
    const { guildid, guildrank } = this.role;
    if (guildid <= 0) return;
    Object.assign(this.model, { guildid, myPost: guildrank });
    if (this.model.checkHasAuthority(AuthorityType.Upgrade)) this.askForProgress();
    this.askForEnd();
    this.getApply();
    this.askMembers();
  }

  /** Asks who wants to join, if the player may answer. */
  getApply(): void {
    if (this.model.checkHasAuthority(AuthorityType.Approval)) this.askForApplicants();
  }

  // Replies

  private askMembers(): void {
    this.askForMembers();
  }

  private askPeople(): void {
    this.askMembers();
    this.askForApplicants();
  }

  private askProgress(): void {
    this.askForProgress();
    this.askForLog();
  }

  /** Reads a result; a refusal is told. */
  private succeeds(command: Commands, payload: GameByteArray): boolean {
    const result = payload.readByte();
    if (result > 0) this.showCmdError(command, result);
    return result <= 0;
  }

  private onAnswered(command: Commands, payload: GameByteArray): void {
    if (this.succeeds(command, payload)) this.askPeople();
  }

  /** The notice's line breaks stand as they are in the text. */
  private onGuild(text: string): void {
    const reply = parseObject(text.replace(/\r\n?|\n/g, '<br/>'));
    if (!reply) return;
    const info = toGuildInfo(reply);
    const { id: guildid, autojoinlv, autojoinpower: autojoinFight } = info;
    const isautojoin = info.isautojoin >= 1;
    Object.assign(this.model, { guildid, guildData: info, autojoinlv, autojoinFight, isautojoin });
    Object.assign(this.role, { guildid, faction: info.name });
    this.notify(FactionEvent.GET_FACTIONINFO);
  }

  private onMembers(text: string): void {
    const { model, role } = this;
    model.factionMemberData = objectsOf(parseObject(text)?.members).map(toMember);
    model.factionMemberDataSort();
    model.factionMemberOlData = model.factionMemberData.filter(({ states }) => states === 0);
    const own = model.factionMemberData.find(({ id }) => id === role.id);
    if (own) this.takePost((role.guildrank = own.post));
    this.getApply();
    this.notify(FactionEvent.GET_FACTIONPLAY);
  }

  /** Another post allows other things, and may know when the guild ends. */
  private takePost(post: number): void {
    if (post === this.model.myPost) return;
    this.model.myPost = post;
    this.askForEnd();
    this.notify(FactionEvent.FACTION_MYPOST_CHANGE);
  }

  /** Things come in many at a time: one look is enough. */
  private lookForRecipes(): void {
    TimerManager.frameOnce(1, this, this.checkRecipes);
  }

  private checkRecipes(): void {
    this.model.checkComposeRed();
  }
}
