import { ConfigData } from '../../../../core/ConfigData';
import { Popup } from '../../../../core/windows/Popup';
import { UI_FactionAttrView } from '../../../../gen/Guild';
import { GuildModel } from '../GuildModel';
import type { GuildLevelRow } from '../records';

const percent = (hundredths: number) => `${hundredths / 100}%`;

/** The bonuses of a guild level, as texts in the order of the pop-up. */
const bonusTexts = ({ monsterLoot, hp, attackAdd, member }: GuildLevelRow): string[] => [
  percent(monsterLoot),
  `${hp}`,
  percent(attackAdd),
  `${member}`,
];

/** Compares the members' bonuses at the guild's level with those at the next level. */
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
    const nextRow = ConfigData.ins().GuildLevel[factionLevel + 1];
    const bonuses = levelRow && bonusTexts(levelRow);
    const nextBonuses = nextRow && bonusTexts(nextRow);
    const rows = [
      [view.m_num1, view.m_nextnum1],
      [view.m_num2, view.m_nextnum2],
      [view.m_num3, view.m_nextnum3],
      [view.m_num4, view.m_nextnum4],
    ];
    for (const [i, [value, nextValue]] of rows.entries()) {
      value.text = bonuses?.[i] ?? '';
      nextValue.visible = nextBonuses !== undefined;
      nextValue.text = `→${nextBonuses?.[i] ?? ''}`;
    }
  }
}
