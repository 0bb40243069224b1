import { Direction, MovieUIType, StateInputType } from '../../../core/kinds';
import { randomItem } from '../../../core/random';
import { Panel } from '../../../core/windows/Panel';
import { StateInput } from '../../../figures/avatar/StateInput';
import type { UIAvatar } from '../../../figures/avatar/UIAvatar';
import { PoolAnimation } from '../../../figures/PoolAnimation';
import { UI_Scene } from '../../../gen/HeroFuben';
import { HeroModel } from '../../../model/companion/HeroModel';
import { itemOf } from '../../../model/item/SItem';
import { RoleModel } from '../../../model/role/RoleModel';
import type { UiObject } from '../../../toolkit';
import { flyFrom } from '../../../ui/rewards';
import { MiJingTowerModel } from './MiJingTowerModel';
import { floors, MonsterCell } from './realmFloors';

/** The states of a figure in which it is drawn. */
const { idle, walk, run, attack, stuck, dead } = StateInputType;
/** Milliseconds in which the player meets and kills one monster. */
const ROUND_MS = 13_000;
/** Where a new monster appears: outside of the picture, on the right. */
const MONSTER_START_X = 800;
/** With this scale, even the tallest monster fits into the picture. */
const MONSTER_SCALE = 0.8;
/** The item that the monsters drop. */
const DROP = 1010058;

/** The state that each kind of figure shows. */
interface States {
  player: StateInputType;
  monster: StateInputType;
  heroes: StateInputType;
}

/**
 * An animation in the window with the companions' income: the player and his companions kill one monster after another.
 */
export class HangScene extends Panel(UI_Scene) {
  private player: UIAvatar | undefined;
  private monster: UIAvatar | undefined;
  /** The player's companions. */
  private heroes: UIAvatar[] = [];

  protected override onConstruct(): void {
    super.onConstruct();
    this.m_itemDrop.setData(itemOf(DROP));
    // The layout's transition moves the figures. Its labels say when their states change.
    this.m_tw1.onLabel('onMeet', this, this.attack);
    this.m_tw1.onLabel('attckEnd', this, this.killMonster);
    this.m_tw1.onLabel('twEnd', this, this.pickUpDrop);
  }

  override onShown(): void {
    const { clothtid, swordid } = RoleModel.ins().info;
    this.player = this.addFigure(this.m_player);
    this.player.setClothId(clothtid, MovieUIType.PlayerScene, Direction.right, run);
    this.player.setWeaponId(swordid, Direction.right, run);
    this.monster = this.addFigure(this.m_monster);
    this.monster.scale.set(-MONSTER_SCALE, MONSTER_SCALE);
    this.addHeroes();
    this.sendNextMonster();
    this.startRound();
    this.scope.loop(ROUND_MS, this.startRound);
  }

  override onHide(): void {
    this.m_tw1.stop();
    this.m_itemDrop.visible = false;
    for (const figure of [this.player, this.monster, ...this.heroes]) figure?.recycle();
    this.player = undefined;
    this.monster = undefined;
    this.heroes = [];
  }

  private addFigure(holder: UiObject): UIAvatar {
    return holder.addChild(PoolAnimation.createUIAvatar());
  }

  private addHeroes(): void {
    const holders = [this.m_hero1, this.m_hero2, this.m_hero3];
    const heroes = HeroModel.ins().placed.slice(0, holders.length);
    this.heroes = heroes.map(({ id }, i) => {
      const figure = this.addFigure(holders[i]);
      const row = HeroModel.ins().getHeroCfg(id);
      figure.setClothId(row?.heroModel ?? 0, MovieUIType.PlayerScene, Direction.right, run);
      figure.setWeaponId(row?.weapon ?? 0, Direction.right, run);
      return figure;
    });
  }

  private startRound(): void {
    this.m_tw1.play();
  }

  private attack(): void {
    this.setStates({ player: attack, monster: stuck, heroes: idle });
  }

  private killMonster(): void {
    this.setStates({ player: idle, monster: dead, heroes: idle });
    this.m_itemDrop.visible = true;
  }

  private pickUpDrop(): void {
    this.m_itemDrop.visible = false;
    flyFrom(this.m_itemDrop, DROP);
    this.sendNextMonster();
  }

  /** Shows a random monster of the floors that the player has reached. It walks toward the player. */
  private sendNextMonster(): void {
    this.m_monster.x = MONSTER_START_X;
    const { onCurlayers } = MiJingTowerModel.ins();
    const reached = floors().filter(({ floor }) => floor > 0 && floor <= onCurlayers);
    const look = Number(randomItem(reached)?.firstMonster[0]?.[MonsterCell.look]) || 0;
    this.monster?.setClothId(look, MovieUIType.MonsterUI, Direction.right, walk);
    this.setStates({ player: run, monster: walk, heroes: run });
  }

  private setStates({ player, monster, heroes }: States): void {
    setState(this.player, player);
    setState(this.monster, monster);
    for (const hero of this.heroes) setState(hero, heroes);
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_Scene.URL]: HangScene;
  }
}

function setState(figure: UIAvatar | undefined, type: StateInputType): void {
  figure?.playState(Object.assign(new StateInput(), { type, dir: Direction.right }));
}
