import { UI_PlayHeadItem } from '../../../gen/Team';
import { showHead } from '../../../ui/exhibits/playerHead';

/** The picture of a player's head with his level. */
export class PlayHeadItem extends UI_PlayHeadItem {
  setData(player: { level: number; sex: number; job: number }): void {
    this.m_lv.text = `${player.level}`;
    showHead(this.m_headLoad, player);
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_PlayHeadItem.URL]: PlayHeadItem;
  }
}
