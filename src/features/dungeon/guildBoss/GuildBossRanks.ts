/*
 * Shows a damage ranking with two pages, guilds and the members of the player's guild, plus a
 * separate line for the own result. The data lives in the shared GuildBossModel: showing the panel
 * requests it, and the rank event redraws from the model. The button only switches the page and
 * draws again, without a new request.
 */
import { GConst } from '../../../core/GConst';
import { Panel } from '../../../core/Panel';
import { type UI_GuildBossRank, UI_GuildBossRanks } from '../../../gen/Main';
import type { UiObject } from '../../../toolkit';
import { GuildBossEvent } from '../../social/guild/boss/GuildBossEvent';
import { GuildBossModel } from '../../social/guild/boss/GuildBossModel';
import { GuildBossService } from '../../social/guild/boss/GuildBossService';

interface Row {
  rank: number;
  name: string;
  damage: string;
  isOwn: boolean;
}

const MANY = 10_000;
const shortNumber = (text: string) => {
  const value = Number(text) || 0;
  // "12345" becomes "1.2万", while "9999" stays as it is. Text that isn't a number counts as 0.
  return value >= MANY ? `${(value / MANY).toFixed(1)}万` : `${value}`;
};

/** Who has done most to the boss: guilds, or players of the own one. */
export class GuildBossRanks extends Panel(UI_GuildBossRanks) {
  private rows: readonly Row[] = [];

  protected override onConstruct(): void {
    super.onConstruct();
    this.m_list.renderOwner = this;
    this.m_list.itemRenderer = (index, cell) => showRow(cell, this.rows[index]);
    this.m_changeBtn.onClick(this, () => {
      this.m_c1.selectedIndex = 1 - this.m_c1.selectedIndex;
      this.draw();
    });
  }

  override onShown(): void {
    this.scope.on(GuildBossEvent.GUILD_BOSS_RANK, this.draw);
    // The guild ranking is requested only while the model has none; the other request goes out at
    // every showing.
    if (!GuildBossModel.ins.guildRank) GuildBossService.ins().send2331();
    GuildBossService.ins().send2333();
    this.draw();
  }

  private draw(): void {
    const { guildRank, myGuildRank, myRank } = GuildBossModel.ins;
    const isOfGuilds = this.m_c1.selectedIndex === 0;
    this.rows = isOfGuilds
      ? (guildRank ?? []).map(({ rank, gname: name, damage, guild }) => ({
          ...{ rank, name, damage, isOwn: guild === myGuildRank?.guild },
        }))
      : (myGuildRank?.PlayerData ?? []).map(({ rank, mname: name, damage, playID }) => ({
          ...{ rank, name, damage, isOwn: playID === GConst.MYID },
        }));
    // The renderer reads `this.rows`, so the rows must be replaced before the count is set.
    this.m_list.numItems = this.rows.length;
    const own = isOfGuilds
      ? myGuildRank && { ...myGuildRank, name: myGuildRank.gname }
      : myRank && { ...myRank, name: myRank.mname };
    showRow(this.m_own, own ? { ...own, isOwn: true } : undefined);
  }
}

/**
 * Without a row the texts are emptied, so a cell keeps nothing from an earlier drawing.
 */
function showRow(cell: UiObject, row: Row | undefined): void {
  const line = cell as UI_GuildBossRank;
  line.m_rank.text = row ? `${row.rank}` : '';
  line.m_playerName.text = row?.name ?? '';
  line.m_damage.text = row ? shortNumber(row.damage) : '';
  line.m_c1.selectedIndex = row?.isOwn ? 1 : 0;
}
