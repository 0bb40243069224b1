import { ConfigData } from '../../../../core/ConfigData';
import { Popup } from '../../../../core/windows/Popup';
import { Stage } from '../../../../engine';
import { BossnpcBinder, UI_Bossnpc2, UI_BossnpcListItem } from '../../../../gen/Bossnpc';
import { TaskTraceModel } from '../../../../model/task/TaskTraceModel';
import { Packages } from '../../../../toolkit';
import { SceneEvent } from '../../../../world/events';
import { BattleBossModel } from '../BattleBossModel';
import { MainCityNpcEntryItem } from './MainCityNpcEntryItem';

/** Position of the window on a stage of 1280 × 720 pixels. */
const PLACE = { x: 900, y: 50 };
/** The window shows at most this many maps at a time. The player can scroll the list. */
const MOST_ROWS = 5;
/** Pixels between the list and the lower edge of the window. */
const BORDER = 22;

/** Lists the maps to which an NPC leads. It is opened with the NPC's id. */
export class BossNpcClickView extends Popup<UI_Bossnpc2, number> {
  constructor() {
    super(UI_Bossnpc2, { centred: false });
    BossnpcBinder.bindAll();
    Packages.bind(UI_BossnpcListItem.URL, MainCityNpcEntryItem);
  }

  override onShown(): void {
    this.scope.on(SceneEvent.LOADING, this.hide);
  }

  override onResize(): void {
    this.setXY((PLACE.x * Stage.width) / Stage.designWidth, (PLACE.y * Stage.height) / Stage.designHeight);
  }

  protected override fill(): void {
    const { view } = this;
    // A text link opens the window without an id. In this case, use the NPC with whom the player is talking.
    const npc = Number(this.data) || TaskTraceModel.ins().theNpcId;
    const { name = '', talk = '' } = ConfigData.ins().CreatureNpc[npc] ?? {};
    view.m_npcName.text = name;
    view.m_desc.text = talk;
    const maps = BattleBossModel.ins().getMapList(npc);
    view.m_bossList.itemRenderer = (i, cell) => cell.setData(maps[i]);
    view.m_bossList.numItems = maps.length;
    view.m_bossList.resizeToFit(MOST_ROWS);
    this.height = view.m_bossList.y + view.m_bossList.height + BORDER;
    this.onResize();
  }
}
