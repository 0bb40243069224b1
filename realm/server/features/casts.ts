import { ZelMapUtil } from '../../../src/grid/ZelMapUtil';
import { Commands } from '../../../src/net/Commands';
import type { Point } from '../../content/maps/plan';
import { creatures } from '../../content/tables/creatures';
import { type Skill, skillGain, skillOf } from '../../content/tables/skills';
import { mayAttack } from '../base/pkModes';
import { figureOf } from '../base/roles';
import { Kind, monster, type Thing } from '../base/things';
import { Hit } from '../world/Combat';
import type { Feature } from '../world/Game';
import { directionTo } from '../world/minds';
import { bonusAgainst, rollChance, type Strength, strengthOf } from '../world/strength';

/** How far players of the realm's own look for monsters, and how often they cast. */
const SEES = 9;
const CAST_MS = 1600;
const BUFF_MS = 5000;
const SUMMON_MS = 120_000;
/** The state of companions who only walk beside their player. */
const FOLLOWING = 1;

/** A player, whoever plays him. */
type Caster = Pick<Thing, 'id' | 'name' | 'level' | 'x' | 'y'>;

/** A cast as the client asks for it. */
interface Cast {
  who: Caster;
  scene: number;
  skillId: number;
  skill: Skill | undefined;
  /** 0 for a place on the ground. */
  targetId: number;
  at: Point;
}

/** Fighting between players and monsters. */
export const casts: Feature = {
  start(game) {
    const { world, combat } = game;
    const damageOf = ({ who, skill, skillId }: Cast, { attack, luck }: Strength) => {
      const roll = Math.random() < luck ? 1 : Math.random();
      const bySkill = (1 + (skill?.cd ?? 0) / 8000) * (1 + skillGain(skillId));
      return (16 + who.level * 4 + attack) * (0.8 + roll * 0.4) * bySkill;
    };

    const figure = (id: number) => {
      const role = world.clientOf(id)?.role;
      const one = role ? figureOf(role) : world.things.get(id);
      return one && { ...one, groupid: world.teamOf(id) };
    };
    /** The realm's own players fight monsters only. */
    const isRival = (who: Caster, id: number): boolean => {
      const [own, other] = [figure(who.id), figure(id)];
      return (
        own !== undefined && other !== undefined && mayAttack(world.clientOf(who.id)?.pkMode ?? 0, own, other)
      );
    };

    /** Everybody whom a cast strikes: monsters, and players outside the safe area as the caster's mode says. */
    const struckBy = ({ who, scene: here, skill, targetId, at }: Cast): number[] => {
      const [reach, area] = [skill?.range ?? 1, skill?.effectRange ?? 0];
      const target = world.find(targetId);
      const middle = reach > 1 ? (target ?? at) : who;
      return [
        ...world.livingNear(
          { scene: here, room: world.find(who.id)?.room, x: who.x, y: who.y },
          reach + area + 1,
        ),
      ]
        .filter((one) => one.id === targetId || (area > 0 && ZelMapUtil.getDistance(one, middle) <= area))
        .filter(({ id, kind, ownerId, scene, x, y }) => {
          const mayBe =
            kind === Kind.Monster || (kind === Kind.Player && id === targetId && isRival(who, id));
          return mayBe && id !== who.id && ownerId !== who.id && !world.isSafe({ scene, x, y });
        })
        .map(({ id }) => id);
    };

    /** Moves somebody to a cell in one of the ways that skills have for it. */
    const carry = (cast: Cast): void => {
      const { who, scene, skill, skillId, targetId } = cast;
      const target = world.find(targetId);
      const goal = target ?? { scene, ...cast.at };
      const ground = world.groundOf(scene);
      if (!ground || !skill?.moves) return;
      const dir = directionTo(who, goal);
      const dash = (command: Commands, to: Point) => {
        Object.assign(who, { x: to.x, y: to.y });
        world.tellViewers(who.id, command, (bytes) =>
          bytes.writeUint32(who.id).writeUint8(dir).writeUint16(to.x).writeUint16(to.y).writeUint32(skillId),
        );
      };
      const moves = {
        charge() {
          if (target) dash(Commands.C1607, ground.freeCellBeside(target, who));
          const thing = world.things.get(targetId);
          const { x, y } = ZelMapUtil.getPos(goal, dir, 1);
          if (!thing || thing.bosstype || !ground.isFree({ x, y })) return;
          Object.assign(thing, { x, y });
          world.tellViewers(thing.id, Commands.C1623, (bytes) =>
            bytes
              .writeUint32(thing.id)
              .writeUint8((dir + 4) % 8)
              .writeUint16(x)
              .writeUint16(y)
              .writeUint32(skillId),
          );
        },
        shadow: () => dash(Commands.C1606, ground.freeCellBeside(goal, who)),
        pull() {
          const thing = world.things.get(targetId);
          if (!thing || thing.bosstype) return;
          const { x, y } = ground.freeCellBeside(who, thing);
          Object.assign(thing, { x, y });
          world.tellViewers(who.id, Commands.C1608, (bytes) => {
            bytes.writeUint32(who.id).writeUint32(skillId).writeUint16(0).writeUint16(0);
            bytes.writeUint16(x).writeUint16(y).writeUint32(thing.id);
          });
        },
        hide() {},
      };
      moves[skill.moves]();
    };

    /** A creature that stays with its caller for a while. */
    const call = ({ who, scene, skillId }: Cast, entry: number): void => {
      const creature = creatures.find((one) => one.entry === entry);
      if (!creature) return;
      for (const one of [...world.things.values()])
        if (one.ownerId === who.id && one.entry === entry) world.remove(one);
      const helper = world.add({
        ...monster(creature, scene, { x: who.x, y: who.y, reach: 2 }),
        room: world.find(who.id)?.room,
        name: `${who.name}的${creature.name}`,
        ownerId: who.id,
        mind: 'follow',
        restsUntil: 0,
        hp: Math.round(creature.hp * (1 + skillGain(skillId))),
        strengthBonus: skillGain(skillId),
      });
      world.after(SUMMON_MS, () => world.remove(helper));
    };

    /** Companions and called creatures strike whom their owner strikes. */
    const help = (who: Caster, targetId: number): void => {
      const isPeaceful = world.clientOf(who.id)?.role?.formation?.state === FOLLOWING;
      for (const one of world.things.values()) {
        if (
          one.ownerId !== who.id ||
          one.mind !== 'follow' ||
          one.kind === Kind.Pet ||
          (isPeaceful && one.kind === Kind.SceneHero) ||
          one.restsUntil > Date.now() ||
          one.hp <= 0
        )
          continue;
        if (!combat.isWithin(one, targetId, 9)) continue;
        const damage = (10 + who.level) * (1 + (one.strengthBonus ?? 0));
        combat.strike(one, targetId, damage, one.kind === Kind.SceneHero ? Hit.Companion : Hit.Plain);
      }
    };

    const cast = (one: Cast): void => {
      const { who, skill, skillId, targetId, at } = one;
      world.tellViewers(who.id, Commands.C1605, (bytes) => {
        bytes.writeUint32(who.id).writeUint32(skillId).writeUint16(who.x).writeUint16(who.y);
        bytes.writeUint32(targetId).writeUint16(at.x).writeUint16(at.y).writeUint16(0);
      });
      if (skill?.cd)
        world
          .clientOf(who.id)
          ?.send(Commands.C1609, (bytes) => bytes.writeUint32(skillId).writeInt32(skill.cd ?? 0));
      carry(one);
      if (skill?.calls) call(one, skill.calls);
      const isHarmless = skill?.hurtKind === 0;
      const gain = 1 + skillGain(skillId);
      if (skill?.buffId && isHarmless)
        combat.buffs.add(who.id, skill.buffId, (skill.buffMs ?? BUFF_MS) * gain);
      if (skill?.heals)
        combat.heal(targetId && world.clientOf(targetId) ? targetId : who.id, Math.round(skill.heals * gain));
      if (isHarmless) return;
      const { attack, critical } = combat.attackBonus(who.id);
      const client = world.clientOf(who.id);
      const strength = strengthOf(client?.role);
      const struck = struckBy(one);
      for (const id of struck) {
        const isCritical = Math.random() < 0.15 + critical / 100 + strength.critical;
        const isDouble = client?.role ? rollChance(client.role, 'doubling') : false;
        const target = world.things.get(id) ?? world.clientOf(id)?.role;
        const more = client?.role && target ? bonusAgainst(client.role, target) : 0;
        const damage =
          damageOf(one, strength) *
          (1 + attack / 100 + more) *
          (isCritical ? 1.8 + strength.criticalDamage : 1) *
          (isDouble ? 2 : 1);
        combat.hurt(id, damage, who.id, isDouble ? Hit.Doubled : isCritical ? Hit.Critical : Hit.Plain);
        if (skill?.buffId) combat.buffs.add(id, skill.buffId, skill.buffMs ?? BUFF_MS, who.id);
        if (client) world.events.emit('playerHit', client, id, damage);
      }
      if (struck.includes(targetId)) help(who, targetId);
    };

    game.on(Commands.C1605, (client, payload) => {
      const { role } = client;
      const skillId = payload.readInt32();
      payload.readInt16();
      payload.readInt16();
      const [targetId, x, y] = [payload.readUint32(), payload.readInt16(), payload.readInt16()];
      if (role && role.hp > 0)
        cast({ who: role, scene: role.sceneid, skillId, skill: skillOf(skillId), targetId, at: { x, y } });
    });

    /** What players of the realm's own fight with, by their job. */
    const BOOKS = [[], [101, 101, 111], [201, 201, 211, 221], [301, 301, 311]];
    world.huntMonsters = (thing) => {
      const prey = world.things.get(thing.foe);
      if (!prey || prey.hp <= 0 || !combat.isWithin(thing, prey.id, SEES)) {
        const near = [...world.livingNear(thing, SEES)].filter(({ id }) => {
          const one = world.things.get(id);
          return one?.creature && !one.ownerId && !one.bosstype;
        });
        thing.foe = near[Math.floor(Math.random() * near.length)]?.id ?? 0;
        return thing.foe !== 0;
      }
      const book = BOOKS[thing.job ?? 1];
      const skillId = book[Math.floor(Math.random() * book.length)];
      const skill = skillOf(skillId);
      if (ZelMapUtil.getDistance(thing, prey) > (skill?.range ?? 1)) {
        thing.dir = directionTo(thing, prey);
        world.stepAhead(thing);
        return true;
      }
      cast({
        who: thing,
        scene: thing.scene,
        skillId,
        skill,
        targetId: prey.id,
        at: { x: prey.x, y: prey.y },
      });
      thing.restsUntil = Date.now() + CAST_MS;
      if (thing.hp < thing.maxhp / 2) combat.heal(thing.id, Math.round(thing.maxhp / 5));
      return true;
    };

    game.on(Commands.C1616, (client, payload) => {
      const mode = payload.readByte();
      client.setPkMode(mode);
      client.send(Commands.C1616, (bytes) => bytes.writeByte(0));
    });
    game.on(Commands.C1618, (client) => {
      client.send(Commands.C1618, (bytes) => bytes.writeUint16(0));
      if (client.role) combat.buffs.tellAll(client, client.role.id);
    });
  },
};
