import { ConfigData } from '../../../core/ConfigData';
import { EnumPlayerAction } from '../../../core/enums';
import { CommonCopyEvent } from '../../../core/events/CommonCopyEvent';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { Observer } from '../../../core/Observer';
import { Panel } from '../../../core/windows/Panel';
import { UI_GuildWar } from '../../../gen/Main';
import { SiegeEvent, SiegeWarModel } from '../../../model/war/SiegeWarModel';
import { ActMyseflManager } from '../../../play/actions/ActMyseflManager';
import { OnHookManager } from '../../../play/auto/OnHookManager';
import { escapeMarkup } from '../../../toolkit';
import { GuildServer } from '../../social/guild/GuildServer';

const green = (text: string | number) => `<font color='#00FF00'>${text}</font>`;

/**
 * The panel beside the map during a siege: the guild that holds the city, the player's score, the health of the palace
 * gates, and buttons that lead to the gates and into the palace.
 */
export class GuildWarSceneComp extends Panel(UI_GuildWar) {
  // Ids of the palace gates. On the map, they are monsters.
  static readonly BackPortId = 70_011;
  static readonly LeftPortId = 70_012;
  static readonly RightPortId = 70_013;
  private readonly model = SiegeWarModel.ins();
  /** Whether there was a gate to break when the panel was last filled. */
  private hadGateToBreak = false;

  protected override onConstruct(): void {
    super.onConstruct();
    for (const { button, gate } of this.gates) button.onClick(this, () => this.attackGate(gate));
    this.m_palaceBtn.onClick(this, this.enterPalace);
  }

  override onShown(): void {
    this.scope.on(SiegeEvent.GET_SEIGE_WARFARE_INFO, this.fill);
    this.scope.on(SiegeEvent.SEIGE_SCORE_UPDATE, this.fill);
    this.scope.on(SiegeEvent.SEIGE_PORT_UPDATE, this.fill);
    GuildServer.ins().reqSwarDetail();
    this.hadGateToBreak = this.model.hasGateToBreak;
    this.fill();
  }

  private get gates() {
    const { LeftPortId, RightPortId, BackPortId } = GuildWarSceneComp;
    return [
      { gate: LeftPortId, bar: this.m_leftPortBar, button: this.m_leftBtn, label: this.m_leftTxt },
      { gate: RightPortId, bar: this.m_rightPortBar, button: this.m_rightBtn, label: this.m_rightTxt },
      { gate: BackPortId, bar: this.m_backPortBar, button: this.m_backBtn, label: this.m_backTxt },
    ];
  }

  private fill(): void {
    const { model } = this;
    const holder = escapeMarkup(model.getEnterGuildName() || '暂无');
    this.m_txtDesc1.text = `占领公会：${green(`【${holder}】`)}<br>我的积分：${green(model.totalScore)}`;
    for (const { gate, bar, button, label } of this.gates) {
      const row = ConfigData.ins().SiegewarDoor[gate];
      const maxHealth = row?.hp ?? 0;
      const health = model.getGuildWarHp(gate);
      const isHealthKnown = health >= 0;
      label.text = row?.name ?? '';
      bar.max = maxHealth;
      bar.value = isHealthKnown ? health : maxHealth;
      bar.m_hpTxt.text = '';
      button.enabled = health !== 0 && !model.checkEnterGuildIsUs();
      button.grayed ||= !model.isRunning();
    }
    this.m_palaceBtn.grayed = this.refusal !== undefined;
    this.m_goalTxt.text = this.nextGoal;
    this.updateAutoFight();
  }

  /** A text that says what to do next. Empty while the player has a gate to break, and while there is no siege. */
  private get nextGoal(): string {
    if (!this.model.isRunning() || this.model.hasGateToBreak) return '';
    if (GConst.curSceneId === GConst.SCENE_GC_W) return '下一目标：进入皇宫';
    return this.model.checkEnterGuildIsUs() ? '下一目标：守住皇宫' : '下一目标：独占皇宫';
  }

  /** The gates are the only monsters here. Without them, the automatic fight ends and its button disappears. */
  private updateAutoFight(): void {
    const { hasGateToBreak } = this.model;
    if (hasGateToBreak === this.hadGateToBreak) return;
    this.hadGateToBreak = hasGateToBreak;
    Observer.ins().notify(CommonCopyEvent.AUTO_FIGHT_UPDATE);
    if (!hasGateToBreak) OnHookManager.ins().stop();
  }

  /**
   * Id of the portal by which the player gets into the palace. Members of the guild that holds the city use the middle
   * portal, and so does everybody while no guild holds it. Other players need a portal behind a destroyed gate.
   */
  private get palacePortal(): number {
    const { model } = this;
    if (model.checkEnterGuildIsUs() || !model.getEnterGuildName()) return SiegeWarModel.MidPortCfgId;
    const { doors } = model;
    const gate = doors.find(({ entry }) => model.getGuildWarHp(entry) === 0) ?? doors[0];
    return gate?.mapJump ?? SiegeWarModel.MidPortCfgId;
  }

  /** The reason why the player can't enter the palace now, as a text for him; `undefined` if he can. */
  private get refusal(): string | undefined {
    if (GConst.curSceneId !== GConst.SCENE_GC_W) return '已处于此地图，请勿重复点击';
    return this.model.refusalOfPort(this.palacePortal);
  }

  private enterPalace(): void {
    const { refusal } = this;
    if (refusal) {
      notices.tip(refusal);
      return;
    }
    const portal = ConfigData.ins().WorldMapJump[this.palacePortal];
    if (!portal) return;
    const { screenId, repopX, repopY, entry } = portal;
    const action = EnumPlayerAction.EXECUTE_ACTION_TRANSIT;
    ActMyseflManager.ins().executeAction(action, screenId, repopX, repopY, entry);
  }

  private attackGate(gate: number): void {
    if (!this.model.isRunning()) {
      notices.tip('攻城战未开始');
      return;
    }
    const row = ConfigData.ins().SiegewarDoor[gate];
    if (!row) return;
    const { map, positionX2, positionY2, entry } = row;
    const action = EnumPlayerAction.KILL_MONSTER_ENTRYID;
    ActMyseflManager.ins().executeAction(action, map, positionX2, positionY2, entry);
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_GuildWar.URL]: GuildWarSceneComp;
  }
}
