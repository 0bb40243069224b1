import { GameEvent } from '../../core/events/GameEvent';
import { MyselfEvent } from '../../core/events/MyselfEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { MovieUIType } from '../../core/kinds';
import type { Scope } from '../../core/Scope';
import type { DisplayNode } from '../../engine';
import type { UIMovie } from '../../figures/movies/UIMovie';
import { PoolAnimation } from '../../figures/PoolAnimation';
import { SettingDataEvent } from '../../model/settings/SettingDataEvent';
import { SettingModel } from '../../model/settings/SettingModel';
import { ActExecuter } from '../../play/actions/ActExecuter';
import { OnHookManager } from '../../play/auto/OnHookManager';
import { GuideManager } from '../task/guide/GuideManager';
import type { FightPanel } from './FightPanel';
import type { HpAndPanel } from './HpAndPanel';

/** Pages of the bottom bar. */
const Page = { none: 0, fight: 1, mapFight: 2, way: 3 } as const;

/** Tells how to fight on the whole map. */
const HINT = 5;

/** Effects and where they stand. */
const ON_BUTTON = { effect: 5015, x: 30, y: 31 };
const FIGHTING = { effect: 103, x: 129, y: 10 };
const ON_THE_WAY = { effect: 101, x: 140, y: 10 };

/** Shows that the player fights or walks by itself. */
export class FightSigns {
  private button: UIMovie | null = null;
  private fighting: UIMovie | null = null;
  private way: UIMovie | null = null;

  constructor(
    private readonly fight: FightPanel,
    private readonly menu: HpAndPanel,
    private readonly window: DisplayNode,
  ) {}

  follow(scope: Scope): void {
    scope.on(MyselfEvent.ONHOOK_CHANGE, () => this.showFighting());
    scope.on(operationEvents.NAVIGATION_SHOW, () => this.showWay());
    scope.on(operationEvents.EVENT_SHOW_AUTO_FIND, () => this.showWay());
    scope.on(GameEvent.HANG_UP_SETTING_CHANAGE, () => this.showSign());
    scope.on(SettingDataEvent.ALL_DATA_BACK, () => this.showSign());
    scope.on(SettingDataEvent.SaveOneSuccess, (...[key]) => {
      if (!key || key === 'mapOnhook') this.showSign();
    });
  }

  private showFighting(): void {
    if (OnHookManager.isAutoFight) {
      this.button ??= this.fight.m_hangup.addChild(PoolAnimation.createUIMovie());
      this.button.visible = true;
      play(this.button, ON_BUTTON);
    } else {
      this.button?.stop();
      if (this.button) this.button.visible = false;
      GuideManager.ins().hideGuide(HINT);
    }
    if (OnHookManager.ins().isHolding) {
      this.fighting ??= PoolAnimation.createUIMovie();
      play(this.fighting, FIGHTING);
    } else {
      this.fighting?.recycle();
      this.fighting = null;
    }
    this.showSign();
  }

  private showWay(): void {
    if (OnHookManager.ins().isAutoPath) {
      this.way ??= PoolAnimation.createUIMovie();
      play(this.way, ON_THE_WAY);
    } else {
      this.way?.recycle();
      this.way = null;
    }
    this.showSign();
  }

  /** A way hides the fight while it lasts. */
  private showSign(): void {
    const { menu } = this;
    menu.m_effSpr.node = this.way ?? this.fighting;
    menu.m_c1.selectedIndex = this.page;
    if (this.page === Page.fight) GuideManager.ins().showGuide(this.window, HINT);
  }

  private get page(): number {
    if (this.way) return ActExecuter.ins().goal.jump ? Page.way : Page.none;
    if (!OnHookManager.isAutoFight || !SettingModel.ins().hasHangupData) return Page.none;
    return SettingModel.ins().data.mapOnhook ? Page.mapFight : Page.fight;
  }
}

function play(movie: UIMovie, { effect, x, y }: typeof ON_BUTTON): void {
  movie.moveTo(x, y);
  movie.play(effect, MovieUIType.EffUI, true);
}
