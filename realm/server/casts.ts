/*
 * Carries out skills and the blows of the things that the realm moves. A cast arrives as a packet,
 * is announced, may move the caster or its target, and then calls, buffs, heals or strikes; the
 * caster's helpers join in at the end. In the other direction, `world.prowl` picks a foe and
 * `world.hunt` pursues it until it is lost. Both ways lead to `combat.hurt`, while `foe` and
 * `restsUntil` of a thing carry the state from one turn to the next.
 */
import { Commands } from '../../src/net/Commands';
import { ZelMapUtil } from '../../src/world/path/ZelMapUtil';
import type { Point } from '../content/maps/plan';
import { creatures } from '../content/tables/creatures';
import { type Skill, skillOf } from '../content/tables/skills';
import type { Client } from './Client';
import { Hit } from './Combat';
import { directionTo } from './minds';
import type { Realm } from './Realm';
import type { Role } from './roles';
import { Kind, monster, type Place, type Thing } from './things';

/** Beyond this a monster gives up. */
const LOSES_SIGHT = 12;
/**
 * Smaller than `LOSES_SIGHT`, so that a monster doesn't at once give up a player whom it has just
 * noticed.
 */
const SEES = 5;
/**
 * Rest after a blow, and also the time that `burn` leaves between warning and damage.
 */
const PAUSE_MS = 1400;
const BUFF_MS = 5000;
const SUMMON_MS = 120_000;

/** A cast as the client asks for it. */
interface Cast {
  role: Role;
  skillId: number;
  /**
   * Without a row, the cast counts as a plain blow: reach 1, no area, no cooldown.
   */
  skill: Skill | undefined;
  /** 0 for a place on the ground. */
  targetId: number;
  at: Point;
}

/** Fighting between players and monsters. */
export function casts(realm: Realm): void {
  const { world, combat } = realm;
  const placeOf = (role: Role): Place => ({ scene: role.sceneid, x: role.x, y: role.y });

  // At level 10 with a `cd` of 4000 this is 56 × 1.5 = 84, varied by chance between 67.2 and
  // 100.8.
  const damageOf = ({ role, skill }: Cast) =>
    (16 + role.level * 4) * (0.8 + Math.random() * 0.4) * (1 + (skill?.cd ?? 0) / 8000);

  /** Everybody whom a cast strikes: monsters, and players outside the safe area. */
  const struckBy = ({ role, skill, targetId, at }: Cast): number[] => {
    const [reach, area] = [skill?.range ?? 1, skill?.effectRange ?? 0];
    const target = world.find(targetId);
    // A skill with a reach above 1 strikes around its target, or around the aimed cell if there is
    // no target; any other strikes around the caster.
    const middle = reach > 1 ? (target ?? at) : role;
    return [...world.near(placeOf(role), reach + area + 1)]
      .filter((one) => one.id === targetId || (area > 0 && ZelMapUtil.getDistance(one, middle) <= area))
      .filter(({ id, kind, ownerId, scene, x, y }) => {
        // An area strikes only monsters; a player is struck only as the chosen target.
        const mayBe = kind === Kind.Monster || (kind === Kind.Player && id === targetId);
        return mayBe && id !== role.id && ownerId !== role.id && !world.isSafe({ scene, x, y });
      })
      .map(({ id }) => id);
  };

  /** Moves somebody to a cell in one of the ways that skills have for it. */
  const carry = (cast: Cast): void => {
    const { role, skill, skillId, targetId } = cast;
    const target = world.find(targetId);
    const goal = target ?? { scene: role.sceneid, ...cast.at };
    const ground = world.groundOf(role.sceneid);
    if (!ground || !skill?.moves) return;
    // Must be known before `dash` moves the role, because `charge` needs the same direction
    // afterwards for the cell behind the target.
    const dir = directionTo(role, goal);
    const dash = (command: Commands, to: Point) => {
      Object.assign(role, { x: to.x, y: to.y });
      world.tell(role.id, command, (bytes) =>
        bytes.writeUint32(role.id).writeUint8(dir).writeUint16(to.x).writeUint16(to.y).writeUint32(skillId),
      );
    };
    const moves = {
      charge() {
        if (target) dash(Commands.C1607, ground.beside(target, role));
        // A player as target is dashed at but not pushed, since `things` holds only what the
        // server controls. Bosses stay, too, as does a target with a blocked cell behind it.
        const thing = world.things.get(targetId);
        const { x, y } = ZelMapUtil.getPos(goal, dir, 1);
        if (!thing || thing.bosstype || !ground.isFree({ x, y })) return;
        Object.assign(thing, { x, y });
        world.tell(thing.id, Commands.C1623, (bytes) =>
          bytes
            .writeUint32(thing.id)
            .writeUint8((dir + 4) % 8)
            .writeUint16(x)
            .writeUint16(y)
            .writeUint32(skillId),
        );
      },
      shadow: () => dash(Commands.C1606, ground.beside(goal, role)),
      pull() {
        const thing = world.things.get(targetId);
        if (!thing || thing.bosstype) return;
        const { x, y } = ground.beside(role, thing);
        Object.assign(thing, { x, y });
        world.tell(role.id, Commands.C1608, (bytes) => {
          bytes.writeUint32(role.id).writeUint32(skillId).writeUint16(0).writeUint16(0);
          bytes.writeUint16(x).writeUint16(y).writeUint32(thing.id);
        });
      },
      // Moves nobody, but the lookup below needs a function for this name.
      hide() {},
    };
    moves[skill.moves]();
  };

  /** A creature that stays with its caller for a while. */
  const call = (role: Role, entry: number): void => {
    const creature = creatures.find((one) => one.entry === entry);
    if (!creature) return;
    // A new call replaces the caller's earlier creature of the same entry; those of other entries
    // stay.
    for (const one of [...world.things.values()])
      if (one.ownerId === role.id && one.entry === entry) world.remove(one);
    const place = placeOf(role);
    // `ownerId` makes `struckBy` spare the creature and `help` use it. The fields after the spread
    // must stay behind it, because they replace what `monster` sets, such as the mind 'wander'.
    const helper = world.add({
      ...monster(creature, place.scene, { ...place, reach: 2 }),
      name: `${role.name}的${creature.name}`,
      ownerId: role.id,
      mind: 'follow',
      restsUntil: 0,
    });
    world.after(SUMMON_MS, () => world.remove(helper));
  };

  /** Companions and called creatures strike whom their owner strikes. */
  const help = (role: Role, targetId: number): void => {
    for (const one of world.things.values()) {
      // `strike` sets `restsUntil`, so quick casts of the owner don't make the helpers strike more
      // often.
      if (one.ownerId !== role.id || one.kind === Kind.Pet || one.restsUntil > Date.now() || one.hp <= 0)
        continue;
      if (!combat.isWithin(one, targetId, 9)) continue;
      strike(one, targetId, 10 + role.level, one.kind === Kind.SceneHero ? Hit.Companion : Hit.Plain);
    }
  };

  /** A blow of something that the realm moves. */
  const strike = (one: Thing, targetId: number, damage: number, hit = Hit.Plain): void => {
    const target = world.find(targetId);
    if (!target) return;
    one.dir = directionTo(one, target);
    world.tell(one.id, Commands.C1600, (bytes) => {
      bytes.writeUint32(one.id).writeUint32(0).writeUint8(one.dir);
      bytes.writeUint16(one.x).writeUint16(one.y).writeUint16(0);
    });
    one.restsUntil = Date.now() + PAUSE_MS;
    // A helper of a level 30 player starts from 40 and does 28 to 52.
    combat.hurt(targetId, Math.round(damage * (0.7 + Math.random() * 0.6)), one.id, hit);
  };

  const cast = (client: Client, one: Cast): void => {
    const { role, skill, skillId, targetId, at } = one;
    world.tell(role.id, Commands.C1605, (bytes) => {
      bytes.writeUint32(role.id).writeUint32(skillId).writeUint16(role.x).writeUint16(role.y);
      bytes.writeUint32(targetId).writeUint16(at.x).writeUint16(at.y).writeUint16(0);
    });
    if (skill?.cd)
      client.send(Commands.C1609, (bytes) => bytes.writeUint32(skillId).writeInt32(skill.cd ?? 0));
    // Comes before the blows, because `struckBy` measures from where the role stands after its
    // move.
    carry(one);
    if (skill?.calls) call(role, skill.calls);
    // Only an explicit 0 is harmless. The buff then goes to the caster; otherwise it goes to each
    // one struck.
    const isHarmless = skill?.hurtKind === 0;
    if (skill?.buffId && isHarmless) combat.buffs.add(role.id, skill.buffId, skill.buffMs ?? BUFF_MS);
    // Heals the target only if it is a player with a client; with a monster or no target, it heals
    // the caster.
    if (skill?.heals) combat.heal(targetId && world.clientOf(targetId) ? targetId : role.id, skill.heals);
    if (isHarmless) return;
    for (const id of struckBy(one)) {
      const isCritical = Math.random() < 0.15;
      combat.hurt(id, damageOf(one) * (isCritical ? 1.8 : 1), role.id, isCritical ? Hit.Critical : Hit.Plain);
      if (skill?.buffId) combat.buffs.add(id, skill.buffId, skill.buffMs ?? BUFF_MS);
    }
    if (targetId) help(role, targetId);
  };

  realm.on(Commands.C1605, (client, payload) => {
    const { role } = client;
    const skillId = payload.readInt32();
    // These two values aren't used, but must be read to reach the target behind them.
    payload.readInt16();
    payload.readInt16();
    const [targetId, x, y] = [payload.readUint32(), payload.readInt16(), payload.readInt16()];
    if (role && role.hp > 0) cast(client, { role, skillId, skill: skillOf(skillId), targetId, at: { x, y } });
  });

  /** Marks the cells around a player, and strikes whoever still stands there a moment later. */
  const burn = (boss: Thing, { scene, x, y }: Place): void => {
    const cells = [-1, 0, 1].flatMap((dy) => [-1, 0, 1].map((dx) => [x + dx, y + dy]));
    const warning = { magic_targets: JSON.stringify(cells), magic_id: 221, object_id: boss.id };
    world.tell(boss.id, Commands.C1621, (bytes) => bytes.writeUTFString(JSON.stringify(warning)));
    // Searches around the place noted at the warning, so whoever has walked away by now isn't
    // struck.
    world.after(PAUSE_MS, () => {
      for (const { id, kind } of world.near({ scene, x, y }, 1))
        if (kind === Kind.Player) combat.hurt(id, (boss.creature?.attack ?? 1) * 1.5, boss.id, Hit.Critical);
    });
  };

  // Returns whether the thing is still busy with its foe. A call makes at most one step or one
  // round of blows; a lost foe is reset to 0.
  world.hunt = (thing) => {
    const foe = world.find(thing.foe);
    if (
      !foe ||
      !world.isAlive(thing.foe) ||
      !combat.isWithin(thing, thing.foe, LOSES_SIGHT) ||
      world.isSafe(foe)
    ) {
      thing.foe = 0;
      return false;
    }
    // Who can't act only waits.
    if (combat.buffs.statesOf(thing.id) !== 0) return true;
    if (ZelMapUtil.getDistance(foe, thing) > 1) {
      thing.dir = directionTo(thing, foe);
      world.stepAhead(thing);
      return true;
    }
    if (thing.bosstype && Math.random() < 0.3) burn(thing, foe);
    strike(thing, thing.foe, thing.creature?.attack ?? thing.level);
    return true;
  };
  // Takes the first suitable player, not the nearest. Only those with a client count, so computer
  // players are left alone, and `foe` becomes 0 if there is nobody.
  world.prowl = (thing) => {
    const prey = [...world.near(thing, SEES)].find(
      ({ id, scene, x, y }) => world.clientOf(id) && world.isAlive(id) && !world.isSafe({ scene, x, y }),
    );
    thing.foe = prey?.id ?? 0;
  };

  realm.on(Commands.C1614, (client, payload) => combat.revive(client, payload.readUint8() === 1));
  realm.on(Commands.C1616, (client, payload) => {
    const mode = payload.readByte();
    client.send(Commands.C1615, (bytes) => bytes.writeUint8(mode));
    client.send(Commands.C1616, (bytes) => bytes.writeByte(0));
  });
  realm.on(Commands.C1618, (client) => {
    client.send(Commands.C1618, (bytes) => bytes.writeUint16(0));
    if (client.role) combat.buffs.tellAll(client, client.role.id);
  });
}
