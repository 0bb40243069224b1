import { ConfigData } from '../../../../core/ConfigData';
import { Popup } from '../../../../core/windows/Popup';
import { UI_FactionAttrView } from '../../../../gen/Guild';
import { GuildModel } from '../GuildModel';
import type { GuildLevelRow } from '../records';

const percent = (hundredths: number) => `${hundredths / 100}%`;

const gains = ({ monsterLoot, hp, attackAdd, member }: GuildLevelRow): string[] => [
  percent(monsterLoot),
  `${hp}`,
  percent(attackAdd),
  `${member}`,
];

/** What the guild's level gives its members, and the next one. */
export class FactionAttrView extends Popup<UI_FactionAttrView> {
  constructor() {
    super(UI_FactionAttrView);
  }

  override InitUI(): void {
    this.view.onClick(this, this.hide);
  }

  protected override fill(): void {
    const { view } = this;
    const { levelRow, factionLevel } = GuildModel.ins();
    const next = ConfigData.ins().GuildLevel[factionLevel + 1];
    const now = levelRow && gains(levelRow);
    const then = next && gains(next);
    const rows = [
      [view.m_num1, view.m_nextnum1],
      [view.m_num2, view.m_nextnum2],
      [view.m_num3, view.m_nextnum3],
      [view.m_num4, view.m_nextnum4],
    ];
    for (const [i, [value, later]] of rows.entries()) {
      value.text = now?.[i] ?? '';
      later.visible = then !== undefined;
      later.text = `→${then?.[i] ?? ''}`;
    }
  }
}
