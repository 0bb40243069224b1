import { ConfigData } from '../../../core/ConfigData';
import { EnumPlayerAction } from '../../../core/enums';
import { GameEvent } from '../../../core/events/GameEvent';
import { GConst } from '../../../core/GConst';
import { MovieUIType } from '../../../core/kinds';
import { firstBy } from '../../../core/lookups';
import { notices } from '../../../core/notices';
import { Lang } from '../../../core/texts/Lang';
import { twoDigits } from '../../../core/texts/times';
import { Panel } from '../../../core/windows/Panel';
import { WindowManager } from '../../../core/windows/WindowManager';
import { UI_LootPanel } from '../../../gen/PkDaily';
import { journey } from '../../../model/map/journey';
import { isPKLootMap } from '../../../model/map/mapKinds';
import { PKLootModel } from '../../../model/map/PKLootModel';
import { PKLootService } from '../../../model/map/PKLootService';
import { ActMyseflManager } from '../../../play/actions/ActMyseflManager';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { bossLook, UiFigure } from '../../../ui/exhibits/UiFigure';
import { showRewards } from '../../../ui/rewards';
import { BaseSceneManager } from '../../../world/BaseSceneManager';
import { SceneService } from '../../../world/SceneService';

const [SOME, NONE] = ['#5fd35f', '#f2584b'];
/** The way to the map before it, and the portal there. */
const [TRANSFER, PORT] = [262, 247];
const clock = (time: number) => `${twoDigits(Math.floor(time / 100))}:${twoDigits(time % 100)}`;

function walkToPort(): void {
  const port = ConfigData.ins().WorldMapJump[PORT];
  if (!port || !BaseSceneManager.isLoaded || GConst.curSceneId !== port.screenId) return;
  const { EXECUTE_ACTION_TRANSIT } = EnumPlayerAction;
  const { screenId, repopX, repopY, entry } = port;
  ActMyseflManager.ins().executeAction(EXECUTE_ACTION_TRANSIT, screenId, repopX, repopY, entry);
}

/** What there is to do and to win on the loot map, and the way there. */
export class LootPanel extends Panel(UI_LootPanel) {
  private readonly model = PKLootModel.ins();
  private chest!: UiEffect;

  protected override onConstruct(): void {
    super.onConstruct();
    this.chest = new UiEffect(this.m_model1);
    this.m_goBtn.onClick(this, this.go);
    for (const [i, button] of [this.m_task1, this.m_task2, this.m_task3].entries())
      button.onClick(this, () => this.choose(i + 1));
  }

  override onShown(): void {
    this.scope.on(GameEvent.COLLECTION_BOX_UPDATE, this.fill);
    PKLootService.ins().repLootData();
    this.m_timeTxt.text = this.model.hours.map(clock).join('-');
    this.fill();
    this.choose(1);
  }

  private fill(): void {
    const labels = [this.m_timeTxt1, this.m_timeTxt2, this.m_timeTxt3];
    const buttons = [this.m_task1, this.m_task2, this.m_task3];
    const places = [this.m_model1, this.m_model2, this.m_model3];
    for (const [i, { id, name, model, times }] of this.model.tasks.slice(0, labels.length).entries()) {
      const left = this.model.getHasTimes(id);
      labels[i].text = `${left}/${times}`;
      labels[i].color = left > 0 ? SOME : NONE;
      buttons[i].title = name;
      if (i > 0) UiFigure.at(places[i]).show(bossLook({ mod: model }), { scaleX: i === 2 ? 0.8 : 1 });
      else this.chest.loop(model, {}, MovieUIType.SceneEff);
    }
  }

  private choose(task: number): void {
    this.m_c1.selectedIndex = task - 1;
    showRewards(this.m_itemList, ConfigData.ins().PkTask[task]?.reward ?? []);
  }

  private go(): void {
    const tell = (key: string) => notices.tip(Lang.get(key));
    const { curSceneId } = GConst;
    if (!this.model.isPKLootTiming) tell('lootTips1');
    else if (isPKLootMap()) tell('lootTips2');
    else if (curSceneId === GConst.SCENE_AGO_LOOT_MAP) this.leave(walkToPort);
    else if (curSceneId !== GConst.SCENE_MAIN_CITY) tell('lootTips3');
    else this.leave(() => this.fly());
  }

  private leave(go: () => void): void {
    WindowManager.ins().closeWindow(GConst.WINDOW_PK_DAILY);
    go();
  }

  private fly(): void {
    const { mapId, randomPos } = firstBy(ConfigData.ins().PlayerPanelTrans, { transId: TRANSFER }) ?? {};
    const [x, y] = randomPos?.[0] ?? [];
    if (!mapId || !x || !y) return;
    journey.travelTo({
      map: mapId,
      travel: () => SceneService.ins().goOtherMap(mapId, x, y),
      onArrival: walkToPort,
    });
  }
}
