/*
 * Fills a panel with two-column lines taken from the configuration row of the next reincarnation
 * level. Each `show` reads the player's level and job afresh, and the row renderer set at
 * construction splits the lines.
 */
import { UI_ZhuanShengBenefitComp } from '../../../gen/ZhuanSheng';
import { RoleModel } from '../../../model/role/RoleModel';
import { TurnModel } from '../../../model/role/TurnModel';

/** Lists the advantages that the next reincarnation level has for the player's job. */
export class ZhuanShengBenefitComp extends UI_ZhuanShengBenefitComp {
  /** Each line has the form "name&value". */
  private lines: readonly string[] = [];

  protected override onConstruct(): void {
    this.m_msgList.itemRenderer = (i, row) => {
      // A line without "&" gets an empty value; in "a&b&c" the "c" is dropped.
      const [label, value = ''] = this.lines[i].split('&');
      row.m_t1Txt.text = label;
      row.m_txt.text = value;
    };
  }

  show(): void {
    const turn = TurnModel.ins();
    const { zslevel, job } = RoleModel.ins().info;
    // Jobs count from 1 but the array from 0, so job 2 reads `text[1]`. A missing row or text
    // gives an empty list.
    this.lines = turn.getTurnInfoCfgByLv(turn.getRealLv(zslevel + 1))?.text?.[job - 1] ?? [];
    this.m_msgList.numItems = this.lines.length;
    this.visible = true;
  }

  hide(): void {
    this.visible = false;
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_ZhuanShengBenefitComp.URL]: ZhuanShengBenefitComp;
  }
}
