import { shortNumberText } from '../../../../core/texts/numbers';
import { Panel } from '../../../../core/windows/Panel';
import { UI_GuildBossPage, type UI_GuildBossPlace } from '../../../../gen/Main';
import type { UiObject } from '../../../../toolkit';
import { GuildBossEvent } from './GuildBossEvent';
import { GuildBossModel } from './GuildBossModel';
import { GuildBossService } from './GuildBossService';

interface Place {
  rank: number;
  name: string;
  damage: string;
}

/** Beside the fight with the guilds' boss: who has done the most to it, by guild or within the own one. */
export class GuildBossPage extends Panel(UI_GuildBossPage) {
  private showsPlayers = false;
  private places: readonly Place[] = [];

  protected override onConstruct(): void {
    super.onConstruct();
    this.m_list.setVirtual();
    this.m_list.itemRenderer = (i, cell) => show(cell, this.places[i]);
    this.m_rankbtn.onClick(this, () => {
      this.showsPlayers = !this.showsPlayers;
      this.fill();
    });
  }

  override onShown(): void {
    this.scope.on(GuildBossEvent.GUILD_BOSS_RANK, this.fill);
    this.fill();
    if (!GuildBossModel.ins().guildRank) GuildBossService.ins().askForRanking();
    GuildBossService.ins().askForBlessings();
  }

  private fill(): void {
    const { guildRank, myGuildRank, myRank } = GuildBossModel.ins();
    this.places = this.showsPlayers
      ? (myGuildRank?.PlayerData ?? []).map((one) => placeOf(one, one.mname))
      : (guildRank ?? []).map((one) => placeOf(one, one.gname));
    this.m_type.text = this.showsPlayers ? '玩家' : '公会';
    this.m_list.numItems = this.places.length;
    const guild = myGuildRank && placeOf(myGuildRank, myGuildRank.gname);
    const player = myRank && placeOf(myRank, myRank.mname);
    show(this.m_own, (this.showsPlayers ? player : guild) ?? undefined);
  }
}

const placeOf = ({ rank, damage }: Omit<Place, 'name'>, name: string): Place => ({ rank, name, damage });

function show(cell: UiObject, place: Place | undefined): void {
  const { m_rank, m_name, m_damage } = cell as UI_GuildBossPlace;
  m_rank.text = place ? `${place.rank}` : '';
  m_name.text = place?.name ?? '';
  m_damage.text = place ? shortNumberText(Number(place.damage)) : '';
}
