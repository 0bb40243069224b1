import { stopAskingToLeave } from '../../../core/askToLeave';
import { CopyType } from '../../../core/enums';
import { GameEvent } from '../../../core/events/GameEvent';
import { GConst } from '../../../core/GConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { Popup } from '../../../core/windows/Popup';
import { CopyResultBinder, UI_CopyResultView, type UI_tujinButton } from '../../../gen/CopyResult';
import type { Button } from '../../../toolkit';
import { type CopyRecord, copyResults, type Summary, type Way } from '../../../ui/copies/copyResults';
import { showRewards } from '../../../ui/rewards';

/** Value of `isSuccess` for a defeat. */
const LOST = 2;
/** Seconds until the window closes by itself. */
const SECONDS = 10;
/** Position of the list of facts if there is a text above it. */
const FACTS_Y_BELOW_TEXT = 150;
/** Position of the list of facts if there is no text. */
const FACTS_Y = 124;
/** Pages of the bottom of the window: it shows rewards, ways to get stronger, or nothing. */
const BottomPage = { rewards: 0, ways: 1, none: 2 } as const;
const TitlePage = { won: 0, lost: 1 } as const;

/** The suggestions after a defeat if the dungeon has none of its own. */
const WAYS: readonly Way[] = [
  { icon: 'ui://Main/btn_menu_488', name: '激活卡片', open: () => open(GConst.WINDOW_MODULE_CARD_MAIN) },
  { icon: 'ui://Main/btn_menu_1', name: '提升装备', open: () => open(GConst.WINDOW_MODULE_ROLE) },
];
const open = (window: number) => ViewOpenManager.ins().openWindow(window);

/** What the window shows for a result. The dungeon's feature decides it if it has added its kind to `copyResults`. */
function summarize(record: CopyRecord): Summary {
  const kind = copyResults[record.type ?? 0];
  if (record.isSuccess !== LOST) return kind?.won(record) ?? { rewards: record.dropItem };
  return kind?.lost?.(record) ?? { text: '胜败乃兵家常事，变强之后再来挑战', ways: WAYS };
}

/** Shows how a dungeon has ended. When the window closes, the player leaves the dungeon. */
export class CopyResultPanel extends Popup<UI_CopyResultView, CopyRecord> {
  /** Seconds until the window closes by itself. */
  private left = SECONDS;
  private facts: NonNullable<Summary['facts']> = [];
  /** The shown result. `data` may already be another one when the window closes. */
  private record: CopyRecord = {};
  /** The map on which the window was opened. */
  private scene = 0;

  constructor() {
    super(UI_CopyResultView);
    CopyResultBinder.bindAll();
  }

  override InitUI(): void {
    const { view } = this;
    view.m_factList.itemRenderer = (i, cell) => {
      const { m_label, m_value } = cell;
      [m_label.text, m_value.text] = this.facts[i];
    };
  }

  override onShown(): void {
    stopAskingToLeave();
    this.left = SECONDS;
    this.scene = GConst.curSceneId;
    this.showTime();
    this.scope.loop(1000, this.tick);
    this.scope.on(GameEvent.CHANGE_MAP, this.onMapChanged);
  }

  /** Another result has arrived while the window is open. */
  override onReopened(): void {
    this.fill();
    this.left = SECONDS;
    this.showTime();
  }

  protected override fill(): void {
    const { view } = this;
    this.record = this.data ?? {};
    const summary = summarize(this.record);
    const { text = '', facts = [], rewards = [], ways = [] } = summary;
    view.m_c2.selectedIndex = this.record.isSuccess === LOST ? TitlePage.lost : TitlePage.won;
    view.m_desc.text = text;
    view.m_factList.y = text ? FACTS_Y_BELOW_TEXT : FACTS_Y;
    this.facts = facts;
    view.m_factList.numItems = facts.length;
    if (ways.length > 0) view.m_c1.selectedIndex = BottomPage.ways;
    else view.m_c1.selectedIndex = rewards.length > 0 ? BottomPage.rewards : BottomPage.none;
    this.showRewards(summary);
    this.showWays(summary);
  }

  private showRewards({ rewards = [], isRare = false }: Summary): void {
    const { m_rewardList } = this.view;
    showRewards(m_rewardList, rewards);
    // The first cell gets a frame of light if its reward is rare. It is the same frame that selected cells have.
    for (const i of rewards.keys()) (m_rewardList.getItem(i) as Button).showSelected(isRare && i === 0);
  }

  /** Shows the suggestions after a defeat. */
  private showWays({ ways = [], staysOpen = false }: Summary): void {
    const { m_strongerList } = this.view;
    m_strongerList.itemRenderer = (i, cell) => this.showWay(ways[i], cell, staysOpen);
    m_strongerList.numItems = ways.length;
  }

  private onMapChanged(): void {
    if (GConst.curSceneId !== this.scene) this.hide();
  }

  override onHide(): void {
    const { record } = this;
    // On another map the player has left the dungeon already. For a swept dungeon he hasn't even entered it.
    if (GConst.curSceneId !== this.scene || record.isSwept) return;
    const kind = copyResults[record.type ?? 0];
    kind?.closed?.(record);
    this.notify(GameEvent.COMMAND_CLOSE_COPY, { type: kind?.copy ?? CopyType.Unknown });
  }

  private showWay(way: Way, button: UI_tujinButton, staysOpen: boolean): void {
    button.m_img.url = way.icon;
    button.m_desc.text = way.name;
    button.setClick(this, () => {
      if (!staysOpen) this.hide();
      way.open();
    });
  }

  private tick(seconds = 1): void {
    this.left -= seconds;
    if (this.left > 0) this.showTime();
    else this.hide();
  }

  private showTime(): void {
    this.view.m_time.text = `点击空白位置关闭(\u00a0${this.left}\u00a0s倒计时)`;
  }
}
