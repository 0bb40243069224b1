import { BaseClass } from '../../../core/BaseClass';
import { AssectFloorEnum } from '../../../core/enums';
import { KillDemonEvent } from '../../../core/events/KillDemonEvent';
import { operationEvents } from '../../../core/events/operationEvents';
import { Observer } from '../../../core/Observer';
import { ResUrl } from '../../../core/ResUrl';
import { TimerManager } from '../../../core/TimerManager';
import type { Monster } from '../../../figures/avatar/Monster';
import { ZelMapUtil } from '../../../grid/ZelMapUtil';
import { BaseSceneManager } from '../../../world/BaseSceneManager';
import { SceneEvent } from '../../../world/events';
import { KillDemonModel } from './KillDemonModel';

const LIGHT = 602;
const STEPS_OUT_MS = 200;

/** Lets demons step out of a light when they are called; later they only come into view. */
export class TuMoManager extends BaseClass {
  private readonly shown = new Set<number>();

  start(): void {
    const bus = Observer.ins();
    bus.register(KillDemonEvent.SHOW_EFFMOV, this, this.onMonster);
    bus.register(SceneEvent.GET_OBJ_DEADED, this, (...[id]) => {
      this.shown.delete(id);
    });
    bus.register(operationEvents.CHANGE_MAP, this, () => this.shown.clear());
  }

  private onMonster(object: object): void {
    const monster = object as Monster;
    const { info } = monster;
    if (!info || !KillDemonModel.ins().isInCopy || this.shown.has(info.id)) return;
    this.shown.add(info.id);
    monster.visible = false;
    TimerManager.once(STEPS_OUT_MS, monster, stepOut, [monster]);
    const { x, y } = ZelMapUtil.toLocalByXY(info.x, info.y);
    const url = ResUrl.getSceneEffect(LIGHT);
    BaseSceneManager.assets.playEffect(url, x, y, false, null, AssectFloorEnum.SkillEff);
  }
}

/** Also right for whoever the pool has given the figure to meanwhile. */
function stepOut(monster: Monster): void {
  monster.visible = true;
}
