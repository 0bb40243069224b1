import { MovieUIType } from '../../../core/kinds';
import { TimerManager } from '../../../core/TimerManager';
import { BaseView } from '../../../core/windows/BaseView';
import { Tween } from '../../../engine';
import type { UIAvatar } from '../../../figures/avatar/UIAvatar';
import type { UIMovie } from '../../../figures/movies/UIMovie';
import { PoolAnimation } from '../../../figures/PoolAnimation';
import { GetPreViewBinder, UI_PreView } from '../../../gen/GetPreView';
import { HeroModel } from '../../../model/companion/HeroModel';
import { HeroService } from '../../../model/companion/HeroService';
import { PetModel } from '../../../model/companion/PetModel';
import { SkillModel } from '../../../model/skill/SkillModel';
import { ObjetManager } from '../../../world/ObjetManager';

/** Data about something new that the player gets: his first companion, a pet or a card. */
export interface PreviewRecord {
  /** 11 for a card, 1 for a companion or a pet. */
  type: number;
  /**
   * Only for the companion: the ids of two animations. The first is played while it is on its way, the second when it
   * arrives.
   */
  effId1?: number;
  effId2?: number;
  /** Only for a pet: the id of its animated picture. */
  index?: number;
  /**
   * Only for a card: its name, the id of its figure, and the id of another figure that is shown for a moment before.
   */
  name?: string;
  iconId?: number;
  changeId?: number;
  /** Called when the window has closed. */
  then?: () => void;
}

export const FIRST_COMPANION: PreviewRecord = { type: 1, effId1: 51, effId2: 52 };

/** Value of `type` for cards. */
const CARD = 11;
/** The y positions of the figures inside the window, in pixels. */
const PET_Y = -60;
const CARD_Y = 50;

/** The window closes by itself after this number of seconds. The player can't close it. */
const SECONDS = 5;
/** Milliseconds until the companion arrives. */
const COMING_MS = 2000;
/** The animation is played this many pixels below the position that the layout gives. */
const EFFECT_OFFSET = 160;

/** Where the first companion is added: its position among the fighting companions, and the slot for its skill. */
const FIRST_PLACE = 1;
const FIRST_SLOT = 0;

/**
 * The window that presents something new that the player gets. If it is his first companion, it starts to fight for
 * him immediately.
 */
export class GetPreView extends BaseView<UI_PreView> {
  private record: PreviewRecord | null = null;
  private secondsLeft = 0;
  private movie: UIMovie | null = null;
  private figure: UIAvatar | null = null;

  /** `onClosed` is called each time the window closes, and also if it couldn't be loaded. */
  constructor(private readonly onClosed: () => void) {
    super(UI_PreView);
    this.modal = true;
    this.isEsc = false;
    this.center(true);
    GetPreViewBinder.bindAll();
  }

  upData(record: PreviewRecord): void {
    this.record = record;
    if (this.isShowing && this.view) this.showRecord();
  }

  override onShown(): void {
    this.showRecord();
  }

  override onHide(): void {
    const { record } = this;
    this.stop();
    this.record = null;
    if (record && isCompanion(record)) sendFirstCompanionToFight();
    record?.then?.();
    this.onClosed();
  }

  protected override onLoadFailed(): void {
    super.onLoadFailed();
    this.onClosed();
  }

  private showRecord(): void {
    const { record, view } = this;
    if (!record) return;
    this.stop();
    this.secondsLeft = SECONDS;
    view.m_timestxt.text = `${this.secondsLeft}秒`;
    TimerManager.loop(1000, this, this.countDown);
    view.m_proBar.visible = true;
    view.m_titleloader.visible = true;
    view.m_type.selectedIndex = isCompanion(record) ? 1 : 0;
    view.m_des.text = '';
    if (isCompanion(record)) this.showCompanion(record);
    else this.showFigure(record);
  }

  /** Shows the figure of a pet or a card. */
  private showFigure({ type, name = '', index = 0, iconId = 0, changeId = 0 }: PreviewRecord): void {
    const { view } = this;
    const figure = view.m_avacom.addChild(PoolAnimation.createUIAvatar());
    this.figure = figure;
    if (type === CARD) {
      view.m_des.text = name;
      figure.setGhostId(iconId, changeId);
      figure.y = CARD_Y;
    } else {
      view.m_des.text = PetModel.ins().getPetName(index);
      figure.setClothId(index, MovieUIType.PetUI);
      figure.y = PET_Y;
    }
  }

  /** Shows an animation and a progress bar until the companion arrives. */
  private showCompanion({ effId1 = 0 }: PreviewRecord): void {
    const { view } = this;
    const bar = view.m_proBar.m_boxprogress;
    const movie = PoolAnimation.createUIMovie();
    this.movie = movie;
    // Add the animation above the background, but below the texts.
    view.addChildAt(movie, view.getChildIndex(view.m_avacom));
    movie.moveTo(view.m_effPos.x, view.m_effPos.y + EFFECT_OFFSET);
    movie.play(effId1, MovieUIType.EffUI, true);
    bar.max = 100;
    bar.value = 0;
    bar.tweenValue(100, COMING_MS);
    TimerManager.once(COMING_MS, this, this.showArrival);
  }

  private showArrival(): void {
    const { view, movie } = this;
    view.m_proBar.visible = false;
    view.m_titleloader.visible = false;
    movie?.play(this.record?.effId2 ?? 0, MovieUIType.EffUI);
  }

  private countDown(turns = 1): void {
    this.secondsLeft -= turns;
    if (this.secondsLeft > 0) this.view.m_timestxt.text = `${this.secondsLeft}秒`;
    else this.hideImmediately();
  }

  private stop(): void {
    TimerManager.clear(this, this.countDown);
    TimerManager.clear(this, this.showArrival);
    if (this.view) Tween.kill(this.view.m_proBar.m_boxprogress);
    this.movie?.recycle();
    this.movie = null;
    this.figure?.recycle();
    this.figure = null;
  }
}

/** Whether the record is about a companion. Pets have the same `type`, but no animations. */
const isCompanion = ({ type, effId1 }: PreviewRecord) =>
  type === FIRST_COMPANION.type && effId1 !== undefined;

function sendFirstCompanionToFight(): void {
  const hero = HeroModel.ins().getFirstHero();
  if (!hero) return;
  ObjetManager.ins().firtHeroPos = true;
  HeroService.ins().onReqShangZheng(FIRST_PLACE, hero.id);
  const { plans } = SkillModel.ins();
  plans.clearHeroSkillByType(plans.currUseSkillPlan, hero.skillId);
  plans.saveHeroSkillSet(plans.currUseSkillPlan, FIRST_SLOT, hero.skillId);
}
