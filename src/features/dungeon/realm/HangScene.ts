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
import type { ItemGrid } from '../../../ui/cells/ItemGrid';
import { flyFrom } from '../../../ui/rewards';
import { MiJingTowerModel } from './MiJingTowerModel';
import { floors, MonsterCell } from './towerTables';

const { idle, walk, run, attack, stuck, dead } = StateInputType;
const ROUND_MS = 13_000;
/** Where monsters come from. */
const BEYOND = 800;
/** The tallest of them has room. */
const MONSTER_SCALE = 0.8;
/** What the monsters of the scene leave behind. */
const DROP = 1010058;

/** A little scene that goes round: the player and his companions meet one monster of the realm after the other. */
export class HangScene extends Panel(UI_Scene) {
  private player: UIAvatar | undefined;
  private monster: UIAvatar | undefined;
  private heroes: UIAvatar[] = [];

  protected override onConstruct(): void {
    super.onConstruct();
    (this.m_itemDrop as ItemGrid).setData(itemOf(DROP));
    this.m_tw1.onLabel('onMeet', this, () => this.act(attack, stuck, idle));
    this.m_tw1.onLabel('attckEnd', this, () => {
      this.act(idle, dead, idle);
      this.m_itemDrop.visible = true;
    });
    this.m_tw1.onLabel('twEnd', this, () => {
      this.m_itemDrop.visible = false;
      flyFrom(this.m_itemDrop, DROP);
      this.meetNext();
    });
  }

  override onShown(): void {
    const { clothtid, swordid } = RoleModel.ins().info;
    this.player = this.place(this.m_player);
    this.player.setClothId(clothtid, MovieUIType.PlayerScene, Direction.right, run);
    this.player.setWeaponId(swordid, Direction.right, run);
    this.monster = this.place(this.m_monster);
    this.monster.scale.set(-MONSTER_SCALE, MONSTER_SCALE);
    const places = [this.m_hero1, this.m_hero2, this.m_hero3];
    this.heroes = HeroModel.ins()
      .placed.slice(0, places.length)
      .map(({ id }, i) => {
        const hero = this.place(places[i]);
        const row = HeroModel.ins().getHeroCfg(id);
        hero.setClothId(row?.heroModel ?? 0, MovieUIType.PlayerScene, Direction.right, run);
        hero.setWeaponId(row?.weapon ?? 0, Direction.right, run);
        return hero;
      });
    this.meetNext();
    this.begin();
    this.scope.loop(ROUND_MS, this.begin);
  }

  override onHide(): void {
    this.m_tw1.stop();
    this.m_itemDrop.visible = false;
    for (const figure of [this.player, this.monster, ...this.heroes]) figure?.recycle();
    this.player = this.monster = undefined;
    this.heroes = [];
  }

  private place(holder: UiObject): UIAvatar {
    return holder.addChild(PoolAnimation.createUIAvatar());
  }

  private begin(): void {
    this.m_tw1.play();
  }

  private meetNext(): void {
    this.m_monster.x = BEYOND;
    const met = floors().filter(({ floor }) => floor > 0 && floor <= MiJingTowerModel.ins().onCurlayers);
    const look = Number(randomItem(met)?.firstMonster[0]?.[MonsterCell.look]) || 0;
    this.monster?.setClothId(look, MovieUIType.MonsterUI, Direction.right, walk);
    this.act(run, walk, run);
  }

  private act(player: StateInputType, monster: StateInputType, heroes: StateInputType): void {
    const play = (figure: UIAvatar | undefined, type: StateInputType) =>
      figure?.playState(Object.assign(new StateInput(), { type, dir: Direction.right }));
    play(this.player, player);
    play(this.monster, monster);
    for (const hero of this.heroes) play(hero, heroes);
  }
}
