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

/** Pages of the bottom bar's layout (`m_c1`). They decide which buttons are visible. */
const Page = {
  none: 0,
  /** The buttons for an automatic fight near one place. */
  fight: 1,
  /** The buttons for an automatic fight on the whole map. */
  mapFight: 2,
  /** The buttons for an automatic walk. One of them takes the player to the target immediately. */
  way: 3,
} as const;

/** Id of the hint that explains how to fight on the whole map. */
const MAP_FIGHT_HINT = 5;

/** Ids and positions of the animations for the button, for a fight and for a walk. */
const BUTTON_EFFECT = { effect: 5015, x: 30, y: 31 };
const FIGHT_EFFECT = { effect: 103, x: 129, y: 10 };
const WALK_EFFECT = { effect: 101, x: 140, y: 10 };

/** Shows in the main window that the player is fighting or walking automatically. */
export class FightSigns {
  /** The animation on the button for automatic fights. */
  private buttonMovie: UIMovie | null = null;
  private fightMovie: UIMovie | null = null;
  private walkMovie: UIMovie | null = null;

  constructor(
    private readonly fight: FightPanel,
    private readonly menu: HpAndPanel,
    private readonly window: DisplayNode,
  ) {}

  start(scope: Scope): void {
    scope.on(MyselfEvent.ONHOOK_CHANGE, () => this.updateFight());
    scope.on(operationEvents.NAVIGATION_SHOW, () => this.updateWalk());
    scope.on(operationEvents.EVENT_SHOW_AUTO_FIND, () => this.updateWalk());
    scope.on(GameEvent.HANG_UP_SETTING_CHANAGE, () => this.showSign());
    scope.on(SettingDataEvent.ALL_DATA_BACK, () => this.showSign());
    scope.on(SettingDataEvent.SaveOneSuccess, (key) => {
      if (!key || key === 'mapOnhook') this.showSign();
    });
  }

  private updateFight(): void {
    if (OnHookManager.isAutoFight) {
      this.buttonMovie ??= this.fight.m_hangup.addChild(PoolAnimation.createUIMovie());
      this.buttonMovie.visible = true;
      play(this.buttonMovie, BUTTON_EFFECT);
    } else {
      this.buttonMovie?.stop();
      if (this.buttonMovie) this.buttonMovie.visible = false;
      GuideManager.ins().hideGuide(MAP_FIGHT_HINT);
    }
    if (OnHookManager.ins().isHolding) {
      this.fightMovie ??= PoolAnimation.createUIMovie();
      play(this.fightMovie, FIGHT_EFFECT);
    } else {
      this.fightMovie?.recycle();
      this.fightMovie = null;
    }
    this.showSign();
  }

  private updateWalk(): void {
    if (OnHookManager.ins().isAutoPath) {
      this.walkMovie ??= PoolAnimation.createUIMovie();
      play(this.walkMovie, WALK_EFFECT);
    } else {
      this.walkMovie?.recycle();
      this.walkMovie = null;
    }
    this.showSign();
  }

  /**
   * Shows the animation and the buttons for an automatic walk. If there is none, shows those for an automatic fight.
   */
  private showSign(): void {
    const { menu } = this;
    menu.m_effSpr.node = this.walkMovie ?? this.fightMovie;
    menu.m_c1.selectedIndex = this.page;
    if (this.page === Page.fight) GuideManager.ins().showGuide(this.window, MAP_FIGHT_HINT);
  }

  private get page(): number {
    if (this.walkMovie) return ActExecuter.ins().goal.jump ? Page.way : Page.none;
    // Until the player's settings have arrived, it is unknown whether he fights near one place or on the whole map.
    if (!OnHookManager.isAutoFight || !SettingModel.ins().hasHangupData) return Page.none;
    return SettingModel.ins().data.mapOnhook ? Page.mapFight : Page.fight;
  }
}

function play(movie: UIMovie, { effect, x, y }: typeof BUTTON_EFFECT): void {
  movie.moveTo(x, y);
  movie.play(effect, MovieUIType.EffUI, true);
}
