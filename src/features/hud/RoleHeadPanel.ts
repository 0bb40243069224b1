/*
 * Keeps the player's corner of the main window up to date. Events redraw the part that they
 * concern, and `initPanel` also draws everything once, because the events only report later
 * changes. Clicks open the menu of attack modes, the list of buffs or the role window. The menu
 * and the list are created at the first click and then reused, so they get new content instead of
 * being replaced.
 */
import { ConfigData } from '../../core/ConfigData';
import { GameEvent } from '../../core/events/GameEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { GConst } from '../../core/GConst';
import { Observer } from '../../core/Observer';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import { registries } from '../../core/registries';
import { HtmlText } from '../../core/texts/HtmlText';
import { ZelLang } from '../../core/texts/ZelLang';
import { UI_RoleInfo } from '../../gen/Main';
import { MyDetailService } from '../../model/role/MyDetailService';
import { RoleModel } from '../../model/role/RoleModel';
import { memberBuffs } from '../../model/skill/memberBuffs';
import type { OwnBuff } from '../../model/skill/OwnBuffs';
import { SkillEvent } from '../../model/skill/SkillEvent';
import { SkillModel } from '../../model/skill/SkillModel';
import { PopupMenu } from '../../toolkit';
import { showHead } from '../../ui/exhibits/playerHead';
import { showPictureOrText } from '../../ui/showPictureOrText';
import { PkModeService } from '../../world/PkModeService';
import { BuffListTips } from './BuffListTips';
import { TurnButton } from './TurnButton';

/**
 * The upper left corner of the main window: the player's picture, level, power (a number for his strength), attack
 * mode and buffs.
 */
export class RoleHeadPanel extends UI_RoleInfo {
  /** The player's buffs. Never replace this array, only change it: the open list of buffs uses the same array. */
  readonly buffAry: OwnBuff[] = [];
  private menu: PopupMenu | null = null;
  private tips: BuffListTips | null = null;

  initPanel(): void {
    const bus = Observer.ins();
    bus.register(MyDetailService.MYDETAIL_INFO_UPDATE, this, this.showRole);
    bus.register(GameEvent.PLAYER_TURN_LEVEL_UP, this, this.showRole);
    bus.register(operationEvents.PK_MODE_CHANGED, this, this.showMode);
    bus.register(SkillEvent.BUFF_UPDATE, this, this.showBuffs);
    this.m_stateCom.onClick(this, this.chooseMode);
    this.m_stateCom1.onClick(this, this.openBuffs);
    this.m_head.onClick(this, this.openRole);
    new TurnButton(this).publishPlace();
    this.showRole();
    this.showBuffs();
  }

  private showRole(): void {
    const { info } = RoleModel.ins();
    // While `sex` is 0, the panel keeps what it shows, and the attack mode isn't drawn here
    // either. A later update of the player's details calls this method again.
    if (info.sex === 0) return;
    this.m_leveTxt.text = `${info.level}`;
    showPictureOrText(this.m_zsLv, `ui://Main/bg_zhuan_${info.zslevel}`, `${info.zslevel}转`);
    this.m_powerText.text = `${info.power}`;
    showHead(this.m_head.m_headLoad, info);
    this.showMode();
  }

  private showMode(): void {
    this.m_stateCom.icon = `ui://Main/pk_mode_${GConst.pkMode}`;
  }

  /**
   * Opens a menu in which the player chooses whom he can attack. On maps for several servers, it has one more entry.
   */
  private chooseMode(): void {
    const colors = ZelLang.getLang('pk_mode_colors').split(',');
    const modeList = ZelLang.getLang(GConst.IS_SPANBATTLE ? 'pk_mode_indexs2' : 'pk_mode_indexs');
    const modeNames = modeList.split(',').map(Number);
    // The number of the mode, not its place in the list, selects the text and the color. With the
    // list `0,2`, the second entry gets `pt_tip_2` and `colors[2]`, and a click on it changes to
    // mode 2.
    const modeNamesStr = modeNames.map((mode) =>
      HtmlText.createColor(ZelLang.getLang(`pt_tip_${mode}`), colors[mode]),
    );
    this.menu ??= new PopupMenu();
    // Without this, a second click would add the same entries again.
    this.menu.clear();
    for (const [i, label] of modeNamesStr.entries())
      this.menu.addItem(label, () => PkModeService.ins().change(modeNames[i]));
    this.menu.show(this.m_stateCom, 'down');
  }

  private openRole(): void {
    if (registries.windows.get(GConst.WINDOW_MODULE_ROLE))
      ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_ROLE);
  }

  private showBuffs(): void {
    const buffs = [...SkillModel.ins().getBuffAry(), ...memberBuffs.buffAry];
    // A buff without a table row, or without a `display` above 0, is left out.
    const visibleBuffs = buffs.filter(([id]) => (ConfigData.ins().Buff[id]?.display ?? 0) > 0);
    // With three old buffs and two new ones, three are removed and two put in, so the same array
    // then has length 2.
    this.buffAry.splice(0, this.buffAry.length, ...visibleBuffs);
    if (this.tips?.isShowing) this.tips.onUpdate();
  }

  private openBuffs(): void {
    if (!this.tips) {
      this.tips = new BuffListTips();
      // Once is enough, since `showBuffs` only changes the content of this array.
      this.tips.data = this.buffAry;
    }
    // The lower left corner of the button, in stage coordinates. The list opens 10 pixels below
    // it.
    const { x, y } = this.m_stateCom1.toStage(0, this.m_stateCom1.height);
    this.tips.setXY(x, y + 10);
    this.tips.show();
  }
}

declare module '../../toolkit/Extensions' {
  interface Extensions {
    [UI_RoleInfo.URL]: RoleHeadPanel;
  }
}
