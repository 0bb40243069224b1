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

/** Milliseconds: until the cast, of a cast and of the rest after it. */
const [BEFORE, CAST, REST] = [200, 1000, 1000];
/** When the flight starts, and how long it takes. */
const SKILL_START_TIME = 300;
const SKILL_GRID_TIME = 50;
const FLY_FROM = { x: 0, y: -110 };
const UNSEEN = 0.01;
const SLIDE_MS = 600;

/** Skills that do more than their effects show. */
const Special = { instant: 26, dash: 105, push: 107, fire: 204, shield: 208, low: 302, calls: [303, 306] };
const DASH = 204;
const FIRE = {
  effect: 19_001,
  after: 400,
  at: [
    [0, 0],
    [60, -35],
    [60, 0],
    [120, 0],
    [60, 35],
  ],
};
const SHIELD = { effect: 513, after: 300 };

interface Spot {
  x: number;
  y: number;
}

/** Shows over and over how the player's figure casts a skill at somebody who isn't seen. */
export class SkillPreviewSprite extends DisplayNode {
  private readonly scope = new Scope(this);
  private readonly lights = this.addChild(new DisplayNode());
  private jobs = RoleModel.ins().info.job;
  private skill: LSkill | undefined;
  private readonly aim: Spot = { x: 200, y: 50 };
  private caster: UIAvatar | null = null;
  /** What the skill calls. */
  private creature: UIAvatar | null = null;

  /** Where the target stands, and the job whose pose it shows, from the next skill on. */
  changeMsg(x: number, job: number): void {
    this.aim.x = x;
    this.jobs = job;
  }

  /** Without stages of its own the figure only strikes. */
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

  /** Nothing moves until the next skill. */
  stopMove(): void {
    this.scope.release();
    this.clearEffects();
    if (this.caster) Tween.kill(this.caster);
    this.caster?.stop();
    this.creature?.stop();
  }

  /** Gives all that it borrowed back. */
  clear(): void {
    this.stopMove();
    this.caster?.recycle();
    this.creature?.recycle();
    this.caster = this.creature = null;
  }

  // One round

  private startPlay(): void {
    this.clearEffects();
    this.pose(this.jobs === JobEnum.Warrior ? StateInputType.attack : StateInputType.magic);
    if (this.creature) this.creature.visible = false;
    this.scope.once(BEFORE, this.playSkill);
  }

  private playSkill(): void {
    const { skill, aim, scope } = this;
    if (skill) {
      const landing = skill.id === Special.instant ? 0 : SKILL_START_TIME + SKILL_GRID_TIME;
      this.addStage(skill, skill.res1, 0, 0);
      this.addStage(skill, skill.res2, SKILL_START_TIME, SKILL_GRID_TIME);
      this.addStage(skill, skill.res3, landing, 0);
      if (skill.id === Special.fire) scope.once(FIRE.after, () => this.layFire(aim.x - 20, aim.y - 50));
    }
    scope.once(CAST, this.roleStop);
  }

  private roleStop(): void {
    this.pose(StateInputType.idle);
    this.scope.once(REST, this.startPlay);
  }

  private pose(type: StateInputType): void {
    const { caster } = this;
    if (!caster) return;
    Tween.kill(caster);
    caster.x = 0;
    caster.handState(StateInput.create(type, Direction.right));
  }

  // What shows beside the figures

  /** Where the skill strikes: those of warriors show on themselves. */
  private get besides(): number {
    return this.jobs === JobEnum.Warrior ? -30 : this.aim.x;
  }

  private addStage(skill: LSkill, stage: LSkillEffect | undefined, delay: number, flight: number): void {
    if (!stage || stage.isEmpty()) return;
    const { aim, scope } = this;
    const effect = this.lights.addChild(PoolAnimation.createSkillEff());
    const { x, y } = this.placeOf(skill.id, stage);
    effect.position.set(x, y);
    const isPush = skill.id === Special.push;
    const time = isPush && stage.s === SkillStage.fly && stage.iar === 1 ? 400 : flight;
    // Only who is pushed stands as low as the aim.
    const aimY = isPush ? aim.y : 0;
    const start = () => effect.showSkill(stage, Direction.right, x, y, aim.x, aimY, null, false, delay, time);
    if (isPush && stage.s === SkillStage.target) scope.once(500, start);
    else start();
    if (skill.id === Special.dash) {
      if (this.caster)
        Tween.to<Spot>(this.caster, { x: DASH }, SLIDE_MS, { onEnd: () => this.pose(StateInputType.idle) });
      Tween.to<Spot>(effect, { x: x + DASH }, SLIDE_MS);
    } else if (isPush) Tween.to<Spot>(effect, { x: aim.x }, SLIDE_MS);
    if (stage.iar !== 1) return;
    if (stage.s === SkillStage.start && skill.id === Special.shield)
      scope.once(SHIELD.after, () => this.raiseShield());
    if (stage.s === SkillStage.target && Special.calls.includes(skill.id))
      scope.once(500, () => this.call(skill));
  }

  private placeOf(skill: number, { s: stage, iar: anchor }: LSkillEffect): Spot {
    const { aim } = this;
    const isPush = skill === Special.push;
    if (stage === SkillStage.fly) return isPush && anchor === 1 ? { x: 0, y: 0 } : FLY_FROM;
    if (stage === SkillStage.target) {
      if (anchor !== 1) return aim;
      return { x: isPush ? aim.x + 10 : this.besides, y: 0 };
    }
    if (anchor <= 0) return { x: 0, y: 0 };
    if (skill === Special.shield && anchor === 1) return { x: -5, y: 0 };
    return { x: 10, y: skill === Special.low ? -30 : 0 };
  }

  private layFire(x: number, y: number): void {
    for (const [aside, above] of FIRE.at) {
      const fire = this.loop(FIRE.effect, MovieUIType.SceneEff);
      fire.position.set(x + aside, y + above);
    }
  }

  private raiseShield(): void {
    const shield = this.loop(SHIELD.effect, MovieUIType.Buff);
    shield.position.set((this.caster?.x ?? 0) - 5, this.caster?.y ?? 0);
    shield.alpha = UNSEEN;
    Tween.to<UIMovie>(shield, { alpha: 1 }, SHIELD.after);
  }

  private call({ summomPramas: { avatar } }: LSkill): void {
    const look = Number(avatar);
    if (!(look > 0)) return;
    this.creature ??= this.addChildAt(PoolAnimation.createUIAvatar(), 0);
    this.creature.setClothId(look, MovieUIType.MonsterUI);
    this.creature.position.set(this.besides, 0);
    this.creature.visible = true;
    this.creature.play();
  }

  private loop(id: number, folder: MovieUIType): UIMovie {
    const movie = this.lights.addChild(PoolAnimation.createUIMovie());
    movie.play(id, folder, true);
    return movie;
  }

  /** Those that have ended are gone already. */
  private clearEffects(): void {
    for (const effect of [...this.lights.children] as UIMovie[]) effect.recycle();
  }
}
