import { JobEnum } from '../../../core/enums';
import { Direction, MovieUIType, SkillStage, StateInputType } from '../../../core/kinds';
import { Scope } from '../../../core/Scope';
import { DisplayNode, Tween } from '../../../engine';
import { StateInput } from '../../../figures/avatar/StateInput';
import type { UIAvatar } from '../../../figures/avatar/UIAvatar';
import type { UIMovie } from '../../../figures/movies/UIMovie';
import { PoolAnimation } from '../../../figures/PoolAnimation';
import { RoleModel } from '../../../model/role/RoleModel';
import type { LSkill } from '../../../model/skill/LSkill';
import type { LSkillEffect } from '../../../model/skill/LSkillEffect';
import { SkillModel } from '../../../model/skill/SkillModel';

/** Milliseconds before each cast. */
const BEFORE = 200;
/** Milliseconds that a cast takes. */
const CAST = 1000;
/** Milliseconds after each cast. */
const REST = 1000;
/** Milliseconds after the start of the cast at which something flies to the target. */
const SKILL_START_TIME = 300;
/** Milliseconds of the flight. */
const SKILL_GRID_TIME = 50;
/** Where a flight begins, relative to the player's feet. */
const FLY_FROM = { x: 0, y: -110 };
/** Opacity of a shield that is about to appear. */
const HIDDEN_ALPHA = 0.01;
/** Milliseconds in which a skill moves the player or his target. */
const SLIDE_MS = 600;
/** Milliseconds until the target is pushed away, or until a summoned beast appears. */
const LATE_MS = 500;
/** Milliseconds in which the effect of a push moves. */
const PUSH_MS = 400;

/** Skills whose preview needs more than the effects in their tables. */
const Special = {
  /** The effect at the target starts at once, without a flight before it. */
  instant: 26,
  /** The player rushes forward. */
  dash: 105,
  /** The skill pushes the target away. */
  push: 107,
  /** The skill leaves flames on the ground. */
  fire: 204,
  /** The skill puts a shield around the player. */
  shield: 208,
  /** The effect at the player is drawn higher. */
  high: 302,
} as const;
/** Skills that summon a beast. */
const SUMMONS = [303, 306];
/** Value of `iar` for effects that are drawn on a figure. */
const ON_FIGURE = 1;
/** Pixels that the player rushes forward. */
const DASH = 204;
const FIRE = {
  effect: 19_001,
  /** Milliseconds after the start of the cast. */
  after: 400,
  /** Where the flames burn, relative to the first one. */
  places: [
    { x: 0, y: 0 },
    { x: 60, y: -35 },
    { x: 60, y: 0 },
    { x: 120, y: 0 },
    { x: 60, y: 35 },
  ],
};
/** `after` is the delay in milliseconds, and also the time in which the shield fades in. */
const SHIELD = { effect: 513, after: 300 };

interface Spot {
  x: number;
  y: number;
}

/** Shows again and again how the player's figure casts a skill. The target is invisible. */
export class SkillPreviewSprite extends DisplayNode {
  private readonly scope = new Scope(this);
  /** Holds the effects of the skill. */
  private readonly lights = this.addChild(new DisplayNode());
  /** The job whose pose the figure takes. */
  private jobs = RoleModel.ins().info.job;
  private skill: LSkill | undefined;
  /** Position of the target. */
  private readonly aim: Spot = { x: 200, y: 50 };
  private caster: UIAvatar | null = null;
  /** The summoned beast. */
  private creature: UIAvatar | null = null;

  /** Sets where the target stands, and the job whose pose the figure takes. Call it before `showSkill`. */
  changeMsg(x: number, job: number): void {
    this.aim.x = x;
    this.jobs = job;
  }

  /** Starts to show a skill. If the skill has no effects, the figure only moves. */
  showSkill(id: number): void {
    this.stopMove();
    this.skill = SkillModel.ins().records.getSkill(id);
    const { clothtid, swordid } = RoleModel.ins().info;
    if (!this.caster) {
      this.caster = this.addChildAt(PoolAnimation.createUIAvatar(), 0);
      this.caster.setClothId(clothtid, MovieUIType.PlayerScene);
      this.caster.setWeaponId(swordid);
    }
    this.startPlay();
  }

  /** Stops the preview. The figure stays visible. */
  stopMove(): void {
    this.scope.release();
    this.clearEffects();
    if (this.caster) Tween.kill(this.caster);
    this.caster?.stop();
    this.creature?.stop();
  }

  /** Stops the preview, and removes the figures. */
  clear(): void {
    this.stopMove();
    this.caster?.recycle();
    this.creature?.recycle();
    this.caster = null;
    this.creature = null;
  }

  private startPlay(): void {
    this.clearEffects();
    this.pose(this.jobs === JobEnum.Warrior ? StateInputType.attack : StateInputType.magic);
    if (this.creature) this.creature.visible = false;
    this.scope.once(BEFORE, this.playSkill);
  }

  private playSkill(): void {
    const { skill, scope } = this;
    if (skill) {
      const landing = skill.id === Special.instant ? 0 : SKILL_START_TIME + SKILL_GRID_TIME;
      this.addStage(skill, skill.res1, 0, 0);
      this.addStage(skill, skill.res2, SKILL_START_TIME, SKILL_GRID_TIME);
      this.addStage(skill, skill.res3, landing, 0);
      if (skill.id === Special.fire) scope.once(FIRE.after, this.layFire);
    }
    scope.once(CAST, this.roleStop);
  }

  private roleStop(): void {
    this.pose(StateInputType.idle);
    this.scope.once(REST, this.startPlay);
  }

  /** Puts the player's figure back to its place, and gives it a pose. */
  private pose(type: StateInputType): void {
    const { caster } = this;
    if (!caster) return;
    Tween.kill(caster);
    caster.x = 0;
    caster.handState(StateInput.create(type, Direction.right));
  }

  /** Horizontal position of a hit. Warriors hit right beside themselves, the other jobs at the target. */
  private get strikeX(): number {
    return this.jobs === JobEnum.Warrior ? -30 : this.aim.x;
  }

  /** Shows one stage of a skill after `delay` milliseconds. `flight` is the duration of its flight. */
  private addStage(skill: LSkill, stage: LSkillEffect | undefined, delay: number, flight: number): void {
    if (!stage || stage.isEmpty()) return;
    const { aim, scope } = this;
    const effect = this.lights.addChild(PoolAnimation.createSkillEff());
    const { x, y } = this.placeOf(skill.id, stage);
    effect.position.set(x, y);
    const isPush = skill.id === Special.push;
    const isMovingPush = isPush && stage.s === SkillStage.fly && stage.iar === ON_FIGURE;
    const time = isMovingPush ? PUSH_MS : flight;
    const aimY = isPush ? aim.y : 0;
    const start = () => effect.showSkill(stage, Direction.right, x, y, aim.x, aimY, null, false, delay, time);
    if (isPush && stage.s === SkillStage.target) scope.once(LATE_MS, start);
    else start();
    if (skill.id === Special.dash) this.dash(effect, x);
    else if (isPush) Tween.to<Spot>(effect, { x: aim.x }, SLIDE_MS);
    if (stage.iar === ON_FIGURE) this.addShieldOrBeast(skill, stage);
  }

  /** Moves the player forward, and the effect with him. */
  private dash(effect: DisplayNode, effectX: number): void {
    const { caster } = this;
    if (caster)
      Tween.to<Spot>(caster, { x: DASH }, SLIDE_MS, { onEnd: () => this.pose(StateInputType.idle) });
    Tween.to<Spot>(effect, { x: effectX + DASH }, SLIDE_MS);
  }

  private addShieldOrBeast(skill: LSkill, { s: stage }: LSkillEffect): void {
    if (stage === SkillStage.start && skill.id === Special.shield)
      this.scope.once(SHIELD.after, this.raiseShield);
    if (stage === SkillStage.target && SUMMONS.includes(skill.id))
      this.scope.once(LATE_MS, () => this.call(skill));
  }

  /** Where a stage of a skill shows, relative to the player's feet. */
  private placeOf(skill: number, { s: stage, iar: anchor }: LSkillEffect): Spot {
    const { aim } = this;
    const isPush = skill === Special.push;
    if (stage === SkillStage.fly) return isPush && anchor === ON_FIGURE ? { x: 0, y: 0 } : FLY_FROM;
    if (stage === SkillStage.target) {
      if (anchor !== ON_FIGURE) return aim;
      return { x: isPush ? aim.x + 10 : this.strikeX, y: 0 };
    }
    if (anchor <= 0) return { x: 0, y: 0 };
    if (skill === Special.shield && anchor === ON_FIGURE) return { x: -5, y: 0 };
    return { x: 10, y: skill === Special.high ? -30 : 0 };
  }

  private layFire(): void {
    const x = this.aim.x - 20;
    const y = this.aim.y - 50;
    for (const place of FIRE.places) {
      const fire = this.loop(FIRE.effect, MovieUIType.SceneEff);
      fire.position.set(x + place.x, y + place.y);
    }
  }

  private raiseShield(): void {
    const shield = this.loop(SHIELD.effect, MovieUIType.Buff);
    shield.position.set((this.caster?.x ?? 0) - 5, this.caster?.y ?? 0);
    shield.alpha = HIDDEN_ALPHA;
    Tween.to<UIMovie>(shield, { alpha: 1 }, SHIELD.after);
  }

  /** Shows the beast that a skill summons. */
  private call({ summomPramas: { avatar } }: LSkill): void {
    const look = Number(avatar);
    if (!(look > 0)) return;
    this.creature ??= this.addChildAt(PoolAnimation.createUIAvatar(), 0);
    this.creature.setClothId(look, MovieUIType.MonsterUI);
    this.creature.position.set(this.strikeX, 0);
    this.creature.visible = true;
    this.creature.play();
  }

  /** Shows an effect that plays without an end. */
  private loop(id: number, folder: MovieUIType): UIMovie {
    const movie = this.lights.addChild(PoolAnimation.createUIMovie());
    movie.play(id, folder, true);
    return movie;
  }

  /** Removes the effects that are still playing. Those that have ended have removed themselves. */
  private clearEffects(): void {
    for (const effect of [...this.lights.children] as UIMovie[]) effect.recycle();
  }
}
