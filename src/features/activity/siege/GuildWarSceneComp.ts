import { ConfigData } from '../../../core/ConfigData';
import { EnumPlayerAction } from '../../../core/enums';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { Panel } from '../../../core/windows/Panel';
import { UI_GuildWar } from '../../../gen/Main';
import { SiegeEvent, SiegeWarModel } from '../../../model/war/SiegeWarModel';
import { ActMyseflManager } from '../../../play/actions/ActMyseflManager';
import { escapeMarkup } from '../../../toolkit';
import { GuildServer } from '../../social/guild/GuildServer';

const green = (text: string | number) => `<font color='#00FF00'>${text}</font>`;

/** Beside the siege: who holds the city, the own score, and the ways into the palace. */
export class GuildWarSceneComp extends Panel(UI_GuildWar) {
  static readonly BackPortId = 70_011;
  static readonly LeftPortId = 70_012;
  static readonly RightPortId = 70_013;
  private readonly model = SiegeWarModel.ins();

  protected override onConstruct(): void {
    super.onConstruct();
    for (const { button, gate } of this.gates) button.onClick(this, () => this.strike(gate));
    this.m_palaceBtn.onClick(this, this.enterPalace);
  }

  override onShown(): void {
    this.scope.on(SiegeEvent.GET_SEIGE_WARFARE_INFO, this.fill);
    this.scope.on(SiegeEvent.SEIGE_SCORE_UPDATE, this.fill);
    this.scope.on(SiegeEvent.SEIGE_PORT_UPDATE, this.fill);
    GuildServer.ins().reqSwarDetail();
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
      const door = ConfigData.ins().SiegewarDoor[gate];
      const most = door?.hp ?? 0;
      const hp = model.getGuildWarHp(gate);
      label.text = door?.name ?? '';
      bar.max = most;
      bar.value = hp < 0 ? most : hp;
      bar.m_hpTxt.text = '';
      button.enabled = hp !== 0 && !model.checkEnterGuildIsUs();
      button.grayed ||= !model.isRunning();
    }
    this.m_palaceBtn.grayed = this.refusal !== undefined;
  }

  /** The portal for the player: through the middle, or behind a gate; one that has fallen, if any has. */
  private get wayIn(): number {
    const { model } = this;
    if (model.checkEnterGuildIsUs() || !model.getEnterGuildName()) return SiegeWarModel.MidPortCfgId;
    const { doors } = model;
    const gate = doors.find(({ entry }) => model.getGuildWarHp(entry) === 0) ?? doors[0];
    return gate?.mapJump ?? SiegeWarModel.MidPortCfgId;
  }

  /** Why he can't go in now; nothing when he can. */
  private get refusal(): string | undefined {
    if (GConst.curSceneId !== GConst.SCENE_GC_W) return '已处于此地图，请勿重复点击';
    return this.model.refusalOfPort(this.wayIn);
  }

  private enterPalace(): void {
    const { refusal } = this;
    if (refusal) notices.tip(refusal);
    const port = ConfigData.ins().WorldMapJump[this.wayIn];
    if (refusal || !port) return;
    const { screenId, repopX, repopY, entry } = port;
    ActMyseflManager.ins().executeAction(
      EnumPlayerAction.EXECUTE_ACTION_TRANSIT,
      screenId,
      repopX,
      repopY,
      entry,
    );
  }

  private strike(gate: number): void {
    const door = ConfigData.ins().SiegewarDoor[gate];
    if (!this.model.isRunning()) notices.tip('攻城战未开始');
    if (!this.model.isRunning() || !door) return;
    const { map, positionX2, positionY2, entry } = door;
    ActMyseflManager.ins().executeAction(
      EnumPlayerAction.KILL_MONSTER_ENTRYID,
      map,
      positionX2,
      positionY2,
      entry,
    );
  }
}
