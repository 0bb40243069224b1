/*
 * Lists groups of companions that suit the player's job. `onShown` picks the rows of
 * `HeroRecommend` whose `type` equals `GConst.MYJOB`, keeps them in `rows` and sets the length of
 * the list, whose renderer then reads them by index. A click on a portrait opens the tip of that
 * companion, while the button of a cell sends the group's explanation through `Observer`.
 */
import { ConfigData, type Table } from '../../../core/ConfigData';
import { GameEvent } from '../../../core/events/GameEvent';
import { GConst } from '../../../core/GConst';
import { allBy } from '../../../core/lookups';
import { Observer } from '../../../core/Observer';
import { BaseView } from '../../../core/windows/BaseView';
import { UI_HeroTuiJianView, type UI_HeroTuiNode } from '../../../gen/Hero';
import { HeroModel } from '../../../model/companion/HeroModel';
import { jobNames } from '../../../model/role/jobs';
import { Label } from '../../../toolkit';
import { TipManager } from '../../../ui/tips/TipManager';
import { bindHeroWindows } from './HeroBinderEx';
import { showHead } from './heroHead';

/** Companions that go well together. */
interface HeroRecommendRow {
  /** The job for which they are recommended. */
  type: number;
  /** Ids of up to three companions. */
  hero: readonly number[];
  title: string;
  /** Says why these companions go well together. */
  explain: string;
}

/**
 * Adds the table to the shared type, so that `ConfigData.ins().HeroRecommend` is typed although
 * the core doesn't know this feature.
 */
declare module '../../../core/ConfigData' {
  interface ConfigTables {
    HeroRecommend: Table<HeroRecommendRow>;
  }
}

/** The window that recommends companions for the player's job. */
export class HeroTuiJianWin extends BaseView<UI_HeroTuiJianView> {
  private rows: readonly HeroRecommendRow[] = [];

  constructor() {
    super(UI_HeroTuiJianView);
    this.modal = true;
    bindHeroWindows();
  }

  override InitUI(): void {
    this.view.m_list.itemRenderer = (i, cell) => this.showRow(this.rows[i], cell);
    this.center(true);
  }

  override onShown(): void {
    const { m_frame, m_list } = this.view;
    // The job is read here and not in `InitUI`, so the rows fit the job that the player has when
    // the window is shown. `rows` must be set before `numItems`.
    this.rows = allBy(ConfigData.ins().HeroRecommend, { type: GConst.MYJOB });
    m_list.numItems = this.rows.length;
    if (m_frame instanceof Label) m_frame.title = `${jobNames[GConst.MYJOB] ?? ''}幻神组合推荐`;
  }

  private showRow({ title, hero, explain }: HeroRecommendRow, cell: UI_HeroTuiNode): void {
    cell.m_nameTxt.text = title;
    const places = [
      [cell.m_item1, cell.m_nameTxt1],
      [cell.m_item2, cell.m_nameTxt2],
      [cell.m_item3, cell.m_nameTxt3],
    ] as const;
    for (const [i, [head, name]] of places.entries()) {
      const row = HeroModel.ins().getHeroCfg(hero[i]);
      // A group may name fewer than three companions. With two ids `hero[2]` is undefined, finds
      // no row, and its place is passed over.
      if (!row) continue;
      showHead(head, row.index);
      name.text = row.name;
      head.setClick(this, () => TipManager.ins().alertHuanTips(row.index));
    }
    cell.m_shuoBtn.setClick(this, () => Observer.ins().notify(GameEvent.SHOW_BASE_TIPS, explain));
  }
}
