import { ConfigData } from '../../../core/ConfigData';
import { FactionEvent, type GuildNews } from '../../../core/events/FactionEvent';
import { operationEvents } from '../../../core/events/operationEvents';
import { GConst } from '../../../core/GConst';
import { Hook } from '../../../core/Hook';
import { notices } from '../../../core/notices';
import { Observer } from '../../../core/Observer';
import { MessageKind, pendingMessages } from '../../../core/pendingMessages';
import { Lang } from '../../../core/texts/Lang';
import { ZelLang } from '../../../core/texts/ZelLang';
import { BagModel } from '../../../model/item/BagModel';
import { RoleModel } from '../../../model/role/RoleModel';
import { SiegeWarModel } from '../../../model/war/SiegeWarModel';
import { escapeMarkup } from '../../../toolkit';
import { GuildRecords } from './GuildRecords';
import type { GuildLevelRow, GuildMember, MenuMember, RecipeRow } from './records';

/** What a post may allow. */
export enum AuthorityType {
  Approval = 1,
  Kick = 2,
  /** Makes somebody the leader's deputy, or an elder. */
  Appoint1 = 3,
  Appoint2 = 4,
  Dismissal = 5,
  EditNotice = 6,
  EditAuto = 7,
  Upgrade = 8,
  Demise = 9,
  Disband = 10,
  AlterName = 11,
}

export enum DonateType {
  Coin = 1,
  Gold = 2,
  Extreme = 3,
}

/** The list on which somebody was clicked. */
export enum OptSourceType {
  MemberList = 0,
  ApplyList = 1,
}

const [CREATION, LEVELS] = [1, 5];
const MOST_LEVELS = 10;
const LONGEST_NAME = 6;

/** Codes of what happens to a guild. */
const News = { expelled: 2, request: 11 } as const;
/** Alliances made and ended. */
const LEAGUE_NEWS = [12, 13, 14];

/** Keeps what the server tells of guilds, and knows what the own post allows. */
export class GuildModel extends GuildRecords {
  /** Donations of today, and fights with the boss. */
  donateTimes = 0;
  /** The page on which the guild's window opens next; −1 for the first. */
  openSIdx = -1;
  createLevel = 0;
  createGoldNum = 0;
  /** Somebody was clicked on a list. */
  readonly memberChosen = new Hook<[source: OptSourceType, member: MenuMember]>();

  private cidx = 0;
  /** Recipes for which the player has everything. */
  private readonly ready = new Set<number>();

  initData(): void {
    const [level = 0, ingots = 0] = ConfigData.ins().CommonParams[CREATION]?.Params ?? [];
    this.createLevel = level;
    this.createGoldNum = ingots;
  }

  // The own guild

  hasGuild(): boolean {
    return this.guildid > 0;
  }

  checkHasAuthority(right: AuthorityType): boolean {
    return ConfigData.ins().FactionAuthority[right]?.authority.includes(this.myPost) ?? false;
  }

  getPostStr(post: number): string {
    return ZelLang.getLang('factionMember_post_0').split('|')[post] ?? '';
  }

  /** Who is here first, then by post and power. */
  factionMemberDataSort(): void {
    const away = ({ states }: GuildMember) => (states === 0 ? 0 : 1);
    this.factionMemberData.sort((a, b) => away(a) - away(b) || a.post - b.post || b.battle - a.battle);
  }

  /** Who asked first comes first. */
  onShengSort(): void {
    this.factionShengQingData.sort((a, b) => a.time - b.time || b.battle - a.battle);
  }

  getMemberAry(): GuildMember[] {
    return this.factionMemberData.filter(({ id }) => id !== GConst.MYID);
  }

  isLeague(guild: number): boolean {
    return this._leagueArr.includes(guild);
  }

  upGuildApplyState(guild: number, flag: number): void {
    const row = this.guildsAll?.guilds.find(({ id }) => id === guild);
    if (row) row.isApply = flag;
  }

  /** Forgets the own guild with all that was known of it: nothing of it may be taken for the next one's. */
  clearGuild(tells = false): void {
    Object.assign(this, new GuildRecords());
    // Who wanted something of that guild is answered by others now.
    pendingMessages.remove(MessageKind.Guild);
    notices.withdraw(this);
    if (tells) Observer.ins().notify(FactionEvent.GET_FACTIONINFO);
  }

  isGuildDisbanding(): boolean {
    return this.disbandTime > GConst.MY_LOGIN_INFO.serverTime;
  }

  getTodayCanDonateTimes(): number {
    return Math.max((ConfigData.ins().FactionDonate[DonateType.Coin]?.limit ?? 0) - this.donateTimes, 0);
  }

  get maxLevel(): number {
    return ConfigData.ins().CommonParams[LEVELS]?.Params?.[0] ?? MOST_LEVELS;
  }

  get levelRow(): GuildLevelRow | undefined {
    return ConfigData.ins().GuildLevel[this.factionLevel];
  }

  // What one may do

  /** Hours before the player may join again if he left now. */
  getQuitTims(): number {
    const { FactionCD } = ConfigData.ins();
    const last = Math.max(...Object.keys(FactionCD).map(Number));
    return FactionCD[Math.min(RoleModel.ins().info.exitguildnum + 1, last)]?.time ?? 0;
  }

  /** While the guild fights nobody joins or leaves. */
  isInGuildActivaty(tells = true): boolean {
    const isBusy = GConst.curSceneId === GConst.SCENE_GUILD_BOSS || SiegeWarModel.ins().isRunning();
    if (isBusy && tells) notices.tip('目前处于公会活动时间，请活动结束后再试');
    return isBusy;
  }

  /** Whether the player may give the guild another name; says so when not. */
  isCanUseGuildCard(): boolean {
    const may = RoleModel.ins().info.guildid > 0 && this.checkHasAuthority(AuthorityType.AlterName);
    if (!may) notices.tip(Lang.get('guild_chanage_err1'));
    return may;
  }

  getStr6(text: string): string {
    return text.slice(0, LONGEST_NAME);
  }

  onOpenMemberOptAlert(source: OptSourceType, member: MenuMember): void {
    this.memberChosen.run(source, member);
  }

  // Red marks

  hasGuildUpgradeRed(): boolean {
    if (this.factionLevel >= this.maxLevel) return false;
    const { levelRow } = this;
    return (
      this.hasGuild() &&
      this.checkHasAuthority(AuthorityType.Upgrade) &&
      levelRow !== undefined &&
      this.fund >= levelRow.fund
    );
  }

  hasGuildApplyRed(): boolean {
    return (
      this.hasGuild() &&
      this.checkHasAuthority(AuthorityType.Approval) &&
      this.factionShengQingData.length > 0
    );
  }

  hasComposeRed(): boolean {
    // Without a guild there is no page that makes them.
    return this.hasGuild() && this.ready.size > 0;
  }

  hasGuildRed(): boolean {
    return this.hasGuildUpgradeRed() || this.hasGuildApplyRed() || this.hasComposeRed();
  }

  /** Looks for all recipes whether the player has what they take. */
  checkComposeRed(): void {
    this.ready.clear();
    for (const row of Object.values(ConfigData.ins().EquipManufacture))
      if (isReady(row)) this.ready.add(row.id);
    Observer.ins().notify(operationEvents.THE_RED_UPDATE);
  }

  getComposeRedById(id: number): boolean {
    return this.ready.has(id);
  }

  getComposeRedByType(type: number): boolean {
    return [...this.ready].some((id) => ConfigData.ins().EquipManufacture[id]?.type === type);
  }

  // News

  /** Number of the next notice among the requests that wait for the player. */
  get msgIdx(): number {
    return --this.cidx;
  }

  upFactionEvt({ code, para1, para2 }: GuildNews): void {
    if (code === News.expelled && para1 === RoleModel.ins().info.name) {
      const text = `${ZelLang.getLang('factionMember_txt_3')}${escapeMarkup(para2)}${ZelLang.getLang('factionMember_txt_4')}`;
      notices.whenCalm(this, () => notices.alert(text));
    } else if (code === News.request) {
      pendingMessages.add(MessageKind.Guild, this.msgIdx, para1);
    } else if (LEAGUE_NEWS.includes(code)) {
      notices.tip(ZelLang.getLang(`factionLeague_txt_${code}`, escapeMarkup(para1)));
    }
  }
}

function isReady({ consumeGold, item, equip }: RecipeRow): boolean {
  const bag = BagModel.ins();
  return (
    RoleModel.ins().info.gold >= consumeGold &&
    item.slice(0, 2).every(([id, count]) => bag.getItemCount(id) >= count) &&
    (equip.length === 0 || equip.some((id) => bag.getItemCount(id) > 0))
  );
}
