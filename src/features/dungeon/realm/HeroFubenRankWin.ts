import { HeroCopyEvent } from '../../../core/events/HeroCopyEvent';
import { BaseView } from '../../../core/windows/BaseView';
import { HeroFubenBinder, type UI_Rankinfo, UI_RankView } from '../../../gen/HeroFuben';
import { RoleModel } from '../../../model/role/RoleModel';
import { HeroCopyService } from './HeroCopyService';
import { MiJingTowerModel, type RankRow } from './MiJingTowerModel';

/** Number of places with a medal. */
const MEDALS = 3;
/** From this place on, the player's own row says that he isn't in the ranking. */
const UNRANKED = 50;

/** The ranking of the secret realm. It shows the highest floor that each player has cleared. */
export class HeroFubenRankWin extends BaseView<UI_RankView> {
  private readonly model = MiJingTowerModel.ins();

  constructor() {
    super(UI_RankView);
    HeroFubenBinder.bindAll();
    this.modal = true;
    this.center(true);
  }

  override InitUI(): void {
    this.view.m_rankList.itemRenderer = (i, cell) => {
      const row = this.model.rankInfo[i];
      this.showRow(cell, row, i, `${row.rank}`);
    };
  }

  override onShown(): void {
    this.scope.on(HeroCopyEvent.UPDATE_RANK_INFO, this.fill);
    this.fill();
    HeroCopyService.ins().checkRank();
  }

  private fill(): void {
    const { view, model } = this;
    const { id, name, guildid, faction } = RoleModel.ins().info;
    view.m_rankList.numItems = model.rankInfo.length;
    view.m_none.visible = model.rankInfo.length === 0;
    const index = model.rankInfo.findIndex((row) => row.id === id && row.rank < UNRANKED);
    const own = { playername: name, guild: guildid ? faction : '', num: Math.max(model.clearedFloor, 1) };
    const rank = model.rankInfo[index]?.rank;
    this.showRow(view.m_rank, own, index, rank === undefined ? '暂未上榜' : `${rank}`);
  }

  /** `index` is the player's place, counted from 0; −1 if he isn't in the ranking. `rank` is the text for it. */
  private showRow(
    cell: UI_Rankinfo,
    { playername, guild, num }: Pick<RankRow, 'playername' | 'guild' | 'num'>,
    index: number,
    rank: string,
  ): void {
    // The page after the medals has no medal.
    cell.m_c1.selectedIndex = index >= 0 && index < MEDALS ? index : MEDALS;
    cell.m_txtank.text = rank;
    cell.m_txtName.text = playername;
    cell.m_txtName2.text = guild || '暂无公会';
    cell.m_txtJindu.text = this.model.getOtherShowLayers(num)?.name ?? '';
  }
}
