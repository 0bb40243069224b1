import { GConst } from '../../core/GConst';
import { Scope } from '../../core/Scope';
import { UI_proView } from '../../gen/Role';
import { MyDetailService } from '../../model/role/MyDetailService';
import { RoleModel } from '../../model/role/RoleModel';
import { BossBloodEvent } from '../../play/battle/BossBloodEvent';
import type { RolePnl } from '../bag/RolePnl';

/** The tab of the role window with the player's figure, equipment and attributes. */
export class RoleProPanel extends UI_proView {
  private readonly scope = new Scope(this);
  private isReady = false;

  private get figure(): RolePnl {
    return this.m_rolePanel;
  }

  show(): void {
    if (!this.isReady) this.figure.initPanel();
    this.isReady = true;
    this.figure.addEvents();
    this.figure.update(true);
    this.scope.on(MyDetailService.MYDETAIL_INFO_UPDATE, this.showRole);
    this.scope.on(BossBloodEvent.UPDATE_MONSTER_HP, (id) => this.onHealth(id));
    this.showRole();
  }

  hide(): void {
    this.scope.release();
    this.figure.removeEvents();
  }

  private showRole(): void {
    const { info } = RoleModel.ins();
    this.m_powerText.text = `${info.power}`;
    this.m_AttributePnl.endue(info);
  }

  /** Updates the player's health. `id` is the figure on the map whose health has changed: the player or another one. */
  private onHealth(id: number): void {
    if (id === GConst.MYID) this.m_AttributePnl.showHealth(RoleModel.ins().info);
  }
}

declare module '../../toolkit/Extensions' {
  interface Extensions {
    [UI_proView.URL]: RoleProPanel;
  }
}
