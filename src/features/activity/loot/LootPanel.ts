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

/** Colours of the number that says how often the player can still do a task today. */
const CountColor = { some: '#5fd35f', none: '#f2584b' } as const;
/** The trip from the main city to the map beside the loot map: its id in the table `PlayerPanelTrans`. */
const TRIP = 262;
/** The portal that leads into the loot map: its row in the table `WorldMapJump`. */
const PORTAL = 247;

/** Formats a time of day that is given as hour × 100 + minute. */
const clockText = (time: number) => `${twoDigits(Math.floor(time / 100))}:${twoDigits(time % 100)}`;

/** Walks through the portal into the loot map, if the player is on the map of the portal. */
function walkToPortal(): void {
  const portal = ConfigData.ins().WorldMapJump[PORTAL];
  if (!portal || !BaseSceneManager.isLoaded || GConst.curSceneId !== portal.screenId) return;
  const { screenId, repopX, repopY, entry } = portal;
  const action = EnumPlayerAction.EXECUTE_ACTION_TRANSIT;
  ActMyseflManager.ins().executeAction(action, screenId, repopX, repopY, entry);
}

/** The tab of the loot map: its opening hours, tasks and rewards, and the button that leads there. */
export class LootPanel extends Panel(UI_LootPanel) {
  private readonly model = PKLootModel.ins();
  /** The picture of the first task, which is an effect. The other tasks show a monster. */
  private chest!: UiEffect;

  protected override onConstruct(): void {
    super.onConstruct();
    this.chest = new UiEffect(this.m_model1);
    this.m_goBtn.onClick(this, this.go);
    for (const [i, button] of [this.m_task1, this.m_task2, this.m_task3].entries())
      button.onClick(this, () => this.selectTask(i + 1));
  }

  override onShown(): void {
    this.scope.on(GameEvent.COLLECTION_BOX_UPDATE, this.fill);
    PKLootService.ins().repLootData();
    this.m_timeTxt.text = this.model.hours.map(clockText).join('-');
    this.fill();
    this.selectTask(1);
  }

  private fill(): void {
    const slots = [
      { label: this.m_timeTxt1, button: this.m_task1, picture: this.m_model1, scaleX: 1 },
      { label: this.m_timeTxt2, button: this.m_task2, picture: this.m_model2, scaleX: 1 },
      { label: this.m_timeTxt3, button: this.m_task3, picture: this.m_model3, scaleX: 0.8 },
    ];
    for (const [i, { id, name, model, times }] of this.model.tasks.slice(0, slots.length).entries()) {
      const { label, button, picture, scaleX } = slots[i];
      const timesLeft = this.model.getHasTimes(id);
      label.text = `${timesLeft}/${times}`;
      label.color = timesLeft > 0 ? CountColor.some : CountColor.none;
      button.title = name;
      const isChest = i === 0;
      if (isChest) this.chest.loop(model, {}, MovieUIType.SceneEff);
      else UiFigure.at(picture).show(bossLook({ mod: model }), { scaleX });
    }
  }

  /** Shows the rewards of a task. The tasks are numbered from 1. */
  private selectTask(task: number): void {
    this.m_c1.selectedIndex = task - 1;
    showRewards(this.m_itemList, ConfigData.ins().PkTask[task]?.reward ?? []);
  }

  /** Leads the player to the loot map. This works only from the main city and from the map beside the loot map. */
  private go(): void {
    const showNotice = (key: string) => notices.tip(Lang.get(key));
    const { curSceneId } = GConst;
    if (!this.model.isPKLootTiming) showNotice('lootTips1');
    else if (isPKLootMap()) showNotice('lootTips2');
    else if (curSceneId === GConst.SCENE_AGO_LOOT_MAP) this.closeAndRun(walkToPortal);
    else if (curSceneId !== GConst.SCENE_MAIN_CITY) showNotice('lootTips3');
    else this.closeAndRun(() => this.travelToPortal());
  }

  private closeAndRun(travel: () => void): void {
    WindowManager.ins().closeWindow(GConst.WINDOW_PK_DAILY);
    travel();
  }

  private travelToPortal(): void {
    const { mapId, randomPos } = firstBy(ConfigData.ins().PlayerPanelTrans, { transId: TRIP }) ?? {};
    const [x, y] = randomPos?.[0] ?? [];
    if (!mapId || !x || !y) return;
    journey.travelTo({
      map: mapId,
      travel: () => SceneService.ins().goOtherMap(mapId, x, y),
      onArrival: walkToPortal,
    });
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_LootPanel.URL]: LootPanel;
  }
}
