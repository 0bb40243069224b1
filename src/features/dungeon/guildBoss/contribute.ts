/*
 * Registers the guild boss as a kind of copy, with the ranking as its page and a blessing button
 * beside the exit.
 */
import { CopyType } from '../../../core/enums';
import { UI_GuildBossRanks, UI_GuwuBtn } from '../../../gen/Main';
import { Packages } from '../../../toolkit';
import { copyKinds } from '../../../ui/copies/copyKinds';
import { GuildBossService } from '../../social/guild/boss/GuildBossService';
import { GuildBossRanks } from './GuildBossRanks';
import { GuwuButton } from './GuwuButton';

/** Shows beside the map how the guilds fight their boss. */
export function contribute(): void {
  let blessings: GuwuButton | undefined;
  copyKinds.add(CopyType.GuildBoss, {
    page() {
      Packages.bind(UI_GuildBossRanks.URL, GuildBossRanks);
      return UI_GuildBossRanks.createInstance() as GuildBossRanks;
    },
    fights: true,
    wayOut() {
      // The button is created at the first call and then reused. Binding comes first, so that
      // `createInstance` yields a GuwuButton.
      if (!blessings) {
        Packages.bind(UI_GuwuBtn.URL, GuwuButton);
        blessings = UI_GuwuBtn.createInstance() as GuwuButton;
      }
      return { more: blessings, quit: () => GuildBossService.ins().send2334() };
    },
  });
}
