import { GameEvent } from '../../core/events/GameEvent';
import { operationEvents } from '../../core/events/operationEvents';
import type { Scope } from '../../core/Scope';
import { TimerManager } from '../../core/TimerManager';
import type { UI_MainView, UI_UnderRoleInfoItem } from '../../gen/Main';
import { HeroEvent } from '../../model/companion/HeroEvent';
import { HeroModel } from '../../model/companion/HeroModel';
import { MyDetailService } from '../../model/role/MyDetailService';
import { RoleModel } from '../../model/role/RoleModel';

/**
 * Milliseconds between a change of the attributes and the drawing. Several changes within this time are drawn
 * together.
 */
const REDRAW_MS = 100;
/** Pixels between the left edge of the bottom bar and the right edge of this strip's background. */
const BACKGROUND_END = 370;
const LEAST_WIDTH = 360;
/** If only two values are shown, the strip is narrower by this number of pixels. */
const NARROWER = 60;
/** Pages of the layout (`m_c1`) that show the name of a value. Lower numbers are the attacks of the three jobs. */
const COMPANION = 3;
const CUT = 4;

/**
 * Shows the player's main attributes at the bottom of the screen: his attack, the damage of his companions, and the
 * attribute "cut" (additional damage).
 */
export class AttributeStrip {
  constructor(private readonly view: UI_MainView) {}

  start(scope: Scope): void {
    const redrawSoon = () => TimerManager.onceWithin(REDRAW_MS, this, this.redraw);
    scope.on(MyDetailService.MYDETAIL_INFO_UPDATE, redrawSoon);
    scope.on(operationEvents.PLAYER_LEVEL_UP, redrawSoon);
    scope.on(GameEvent.PLAYER_TURN_LEVEL_UP, redrawSoon);
    scope.on(HeroEvent.ON_HERO_LEVEL_INFO, redrawSoon);
    scope.on(HeroEvent.ON_HERO_STAR_INFO, redrawSoon);
    scope.on(HeroEvent.ON_HERO_ZHENG_INFO, redrawSoon);
    scope.onRelease(() => TimerManager.clear(this, this.redraw));
    redrawSoon();
  }

  private redraw(): void {
    const { job, maxattack, maxmagicattack, maxtao, maxcutattack: cut } = RoleModel.ins().info;
    const attack = [0, maxattack, maxmagicattack, maxtao][job] ?? 0;
    const companion = HeroModel.ins().hurtValue;
    const count = [attack, companion, cut].filter((value) => value > 0).length;
    const hasThree = count === 3;

    const { m_roleAtt: strip, m_attrBg, m_menu } = this.view;
    strip.m_c1.selectedIndex = Math.max(count, 2);
    // If there are only two values, the layout shows the first and the last field.
    const { m_attrItem0: first, m_attrItem1: middle, m_attrItem2: last } = strip;
    if (attack > 0) fill(first, attack, job - 1);
    fill(hasThree ? middle : last, companion, COMPANION);
    if (cut > 0) fill(attack > 0 ? last : middle, cut, CUT);

    m_attrBg.visible = count > 0;
    m_attrBg.width = m_menu.x + BACKGROUND_END;
    strip.width = Math.max(m_menu.x, LEAST_WIDTH) - (hasThree ? 0 : NARROWER);
  }
}

function fill(item: UI_UnderRoleInfoItem, value: number, page: number): void {
  item.m_attTxt.text = `${value}`;
  item.m_c1.selectedIndex = page;
}
