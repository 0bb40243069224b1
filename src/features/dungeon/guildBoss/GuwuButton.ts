/*
 * A button that opens the blessing window on a click and shows a percentage, redrawn whenever the
 * blessing event arrives.
 */
import { Panel } from '../../../core/Panel';
import { UI_GuwuBtn } from '../../../gen/Main';
import { GuildBossEvent } from '../../social/guild/boss/GuildBossEvent';
import { BLESSING, GuildBossGuwuView } from '../../social/guild/boss/GuildBossGuwuView';
import { GuildBossModel } from '../../social/guild/boss/GuildBossModel';

/** Offers blessings beside the way out, and tells what those of the guild add. */
export class GuwuButton extends Panel(UI_GuwuBtn) {
  protected override onConstruct(): void {
    super.onConstruct();
    this.onClick(this, () => new GuildBossGuwuView().open());
  }

  override onShown(): void {
    this.scope.on(GuildBossEvent.GUILD_BOSS_GUWU, this.draw);
    this.draw();
  }

  private draw(): void {
    // The guild's shared count is multiplied by the bonus of one blessing, so a count of 0 gives
    // "0%".
    this.m_cTime.text = `${BLESSING * GuildBossModel.ins.guildCount}%`;
  }
}
