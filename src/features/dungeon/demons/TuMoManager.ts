import { BaseClass } from '../../../core/BaseClass';
import { AssectFloorEnum } from '../../../core/enums';
import { KillDemonEvent } from '../../../core/events/KillDemonEvent';
import { operationEvents } from '../../../core/events/operationEvents';
import { Observer } from '../../../core/Observer';
import { ResUrl } from '../../../core/ResUrl';
import { TimerManager } from '../../../core/TimerManager';
import type { Monster } from '../../../figures/avatar/Monster';
import { ZelMapUtil } from '../../../grid/ZelMapUtil';
import { OnHookManager } from '../../../play/auto/OnHookManager';
import { BaseSceneManager } from '../../../world/BaseSceneManager';
import { SceneEvent } from '../../../world/events';
import { KillDemonModel } from './KillDemonModel';

/** The effect in which a demon appears. */
const LIGHT = 602;
/** Milliseconds between the beginning of the effect and the demon's appearance. */
const APPEAR_MS = 200;

/**
 * Shows an effect when a demon is summoned, and starts the automatic fight. Neither happens when a demon that has appeared
 * already comes back into view.
 */
export class TuMoManager extends BaseClass {
  /** Ids of the demons on this map that have appeared with the effect. */
  private readonly shown = new Set<number>();

  start(): void {
    const bus = Observer.ins();
    bus.register(KillDemonEvent.SHOW_EFFMOV, this, this.onMonster);
    bus.register(SceneEvent.GET_OBJ_DEADED, this, (id) => {
      this.shown.delete(id);
    });
    bus.register(operationEvents.CHANGE_MAP, this, () => this.shown.clear());
  }

  /** A monster has come into view. */
  private onMonster(object: object): void {
    const monster = object as Monster;
    const { info } = monster;
    if (!info || !KillDemonModel.ins().isInCopy || this.shown.has(info.id)) return;
    this.shown.add(info.id);
    monster.visible = false;
    TimerManager.once(APPEAR_MS, monster, showMonster, [monster]);
    // Beasts that players summon appear here, too.
    if (info.ownerId === 0) TimerManager.once(APPEAR_MS, this, this.beginFight);
    const { x, y } = ZelMapUtil.toLocalByXY(info.x, info.y);
    const url = ResUrl.getSceneEffect(LIGHT);
    BaseSceneManager.assets.playEffect(url, x, y, false, null, AssectFloorEnum.SkillEff);
  }

  private beginFight(): void {
    if (KillDemonModel.ins().isInCopy) OnHookManager.ins().start();
  }
}

/** Makes a monster's figure visible. Figures are reused: it may show another monster by now, which must be visible, too. */
function showMonster(monster: Monster): void {
  monster.visible = true;
}
