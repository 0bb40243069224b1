import { shortNumberText } from '../../../../core/texts/numbers';
import { Panel } from '../../../../core/windows/Panel';
import { UI_GuildBossPage, type UI_GuildBossPlace } from '../../../../gen/Main';
import { GuildBossEvent } from './GuildBossEvent';
import { GuildBossModel, type GuildDamageData, type PlayerDamageData } from './GuildBossModel';
import { GuildBossService } from './GuildBossService';

/** A row of the ranking: a guild or a player. */
interface Place {
  rank: number;
  name: string;
  damage: string;
}

/**
 * The ranking that is shown during the fight with the guild boss. It lists all guilds, or the players of the own
 * guild.
 */
export class GuildBossPage extends Panel(UI_GuildBossPage) {
  /** True if the ranking shows the players of the own guild, false if it shows the guilds. */
  private showsPlayers = false;
  private places: readonly Place[] = [];

  protected override onConstruct(): void {
    super.onConstruct();
    this.m_list.setVirtual();
    this.m_list.itemRenderer = (i, cell) => showPlace(cell, this.places[i]);
    this.m_rankbtn.onClick(this, this.switchRanking);
  }

  override onShown(): void {
    this.scope.on(GuildBossEvent.GUILD_BOSS_RANK, this.fill);
    this.fill();
    if (!GuildBossModel.ins().guildRank) GuildBossService.ins().askForRanking();
    GuildBossService.ins().askForBlessings();
  }

  private switchRanking(): void {
    this.showsPlayers = !this.showsPlayers;
    this.fill();
  }

  private fill(): void {
    if (this.showsPlayers) this.showPlayers();
    else this.showGuilds();
    this.m_list.numItems = this.places.length;
  }

  private showGuilds(): void {
    const { guildRank, myGuildRank } = GuildBossModel.ins();
    this.m_type.text = '公会';
    this.places = (guildRank ?? []).map(placeOfGuild);
    showPlace(this.m_own, myGuildRank ? placeOfGuild(myGuildRank) : undefined);
  }

  private showPlayers(): void {
    const { myGuildRank, myRank } = GuildBossModel.ins();
    this.m_type.text = '玩家';
    this.places = (myGuildRank?.PlayerData ?? []).map(placeOfPlayer);
    showPlace(this.m_own, myRank ? placeOfPlayer(myRank) : undefined);
  }
}

declare module '../../../../toolkit/Extensions' {
  interface Extensions {
    [UI_GuildBossPage.URL]: GuildBossPage;
  }
}

const placeOfGuild = ({ rank, gname, damage }: GuildDamageData): Place => ({ rank, name: gname, damage });
const placeOfPlayer = ({ rank, mname, damage }: PlayerDamageData): Place => ({ rank, name: mname, damage });

/** Fills a row of the ranking. Without a `place`, the row stays empty. */
function showPlace(cell: UI_GuildBossPlace, place: Place | undefined): void {
  const { m_rank, m_name, m_damage } = cell;
  m_rank.text = place ? `${place.rank}` : '';
  m_name.text = place?.name ?? '';
  m_damage.text = place ? shortNumberText(Number(place.damage)) : '';
}
