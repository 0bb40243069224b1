import { ZelMapUtil } from '../../../src/grid/ZelMapUtil';
import { Commands } from '../../../src/net/Commands';
import { HIDDEN } from '../../content/tables/buffs';
import { Kind, type Place, type Thing } from '../base/things';
import { Hit } from '../world/Combat';
import type { Feature } from '../world/Game';
import { directionTo } from '../world/minds';

/** Beyond this a monster gives up. */
const LOSES_SIGHT = 12;
const SEES = 5;
/** So far beyond its grounds it turns back: far enough to reach whoever casts spells at it there. */
const STRAYS = 9;
const WARNING_MS = 1400;

/** How monsters choose whom to fight, and fight. */
export const beasts: Feature = {
  start(game) {
    const { world, combat } = game;

    /** Marks the cells around a player, and strikes whoever still stands there a moment later. */
    const burn = (boss: Thing, { scene, room, x, y }: Place): void => {
      const cells = [-1, 0, 1].flatMap((dy) => [-1, 0, 1].map((dx) => [x + dx, y + dy]));
      const warning = { magic_targets: JSON.stringify(cells), magic_id: 221, object_id: boss.id };
      world.tellViewers(boss.id, Commands.C1621, (bytes) => bytes.writeUTFString(JSON.stringify(warning)));
      world.after(WARNING_MS, () => {
        for (const { id, kind } of world.livingNear({ scene, room, x, y }, 1))
          if (kind === Kind.Player)
            combat.hurt(id, (boss.creature?.attack ?? 1) * 1.5, boss.id, Hit.Critical);
      });
    };

    world.fightFoe = (thing) => {
      const foe = world.find(thing.foe);
      if (
        !foe ||
        thing.creature?.attack === 0 ||
        !world.isAlive(thing.foe) ||
        !combat.isWithin(thing, thing.foe, LOSES_SIGHT) ||
        ZelMapUtil.getDistance(thing, thing.home) > thing.home.reach + STRAYS ||
        world.isSafe(foe) ||
        combat.buffs.has(thing.foe, HIDDEN)
      ) {
        thing.foe = 0;
        return false;
      }
      if (ZelMapUtil.getDistance(foe, thing) > 1) {
        thing.dir = directionTo(thing, foe);
        world.stepAhead(thing);
        return true;
      }
      if (thing.bosstype && Math.random() < 0.3) burn(thing, foe);
      combat.strike(thing, thing.foe, thing.creature?.attack ?? thing.level);
      return true;
    };
    world.seekFoe = (thing) => {
      const prey = [...world.livingNear(thing, SEES)].find(
        ({ id, scene, x, y }) =>
          world.clientOf(id) &&
          world.isAlive(id) &&
          !world.isSafe({ scene, x, y }) &&
          !combat.buffs.has(id, HIDDEN),
      );
      thing.foe = prey?.id ?? 0;
    };
  },
};
