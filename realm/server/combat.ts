/*
 * Settles fights in both directions. A cast packet selects things in reach and passes each to
 * `hurt`, which lowers a monster's health, makes the caster its foe and, at its death, arranges
 * loot, experience and return. `world.hunt` uses that foe to chase and strike the player, who then
 * lies at 0 health until the revival packet. Zero health marks the dead on both sides, and
 * casting, hunting and reviving check it before they act.
 */
import { Commands } from '../../src/net/Commands';
import { ZelMapUtil } from '../../src/world/path/ZelMapUtil';
import { skills } from '../content/tables/skills';
import { arrivals, TOWN } from '../content/tables/world';
import type { Client } from './Client';
import type { Realm } from './Realm';
import { maxHpOf, raise } from './roles';
import { Kind, type Thing } from './things';
import { directionTo } from './World';

/**
 * Must stay shorter than `REVIVES_MS`: both run from the death, so the body is hidden 5.5 seconds
 * before the monster returns.
 */
const LIES_MS = 2500;
const REVIVES_MS = 8000;
/** Beyond this a monster gives up. */
const LOSES_SIGHT = 12;

/** Fighting between players and monsters. */
export function combat(realm: Realm): void {
  const { world } = realm;

  const tellDamage = (id: number, hp: number, maxhp: number, damage: number, by: number) => {
    world.tell(id, Commands.C1602, (bytes) => {
      bytes.writeUint32(id).writeUint32(hp).writeUint32(maxhp).writeUint32(damage).writeUint32(0);
      bytes.writeUint32(by).writeUint32(0).writeUint8(0).writeUint8(0);
    });
    world.tellLife(id, hp, maxhp);
  };
  const tellDeath = (id: number, { x, y }: { x: number; y: number }, by: number) =>
    world.tell(id, Commands.C1613, (bytes) =>
      bytes.writeUint32(id).writeUint16(x).writeUint16(y).writeUint16(0).writeUint32(by),
    );

  const hurt = (client: Client, thing: Thing, damage: number) => {
    const { role } = client;
    // The check of `hp` keeps a dead monster from giving loot and experience twice.
    if (!role || !thing.creature || thing.hp <= 0) return;
    thing.hp = Math.max(thing.hp - damage, 0);
    thing.foe = role.id;
    // Ends any rest, so that the struck monster can answer at once.
    thing.restsUntil = 0;
    // Sends the full damage even if less health was left: 50 against 30 leaves 0, but 50 is sent.
    tellDamage(thing.id, thing.hp, thing.maxhp, damage, role.id);
    if (thing.hp > 0) return;
    tellDeath(thing.id, thing, role.id);
    thing.foe = 0;
    // Rolls for each item separately. The count of item 1019000 grows with the level: 120 at level
    // 12.
    for (const itemId of thing.creature.drops)
      if (Math.random() < 0.45) world.drop(thing, itemId, itemId === 1019000 ? thing.level * 10 : 1);
    reward(client, thing.level * 14);
    setTimeout(() => world.hide(thing), LIES_MS).unref();
    // Place and health are set together; until then `hurt` ignores the monster. `unref` keeps the
    // timers from holding the process open.
    setTimeout(() => {
      Object.assign(thing, world.freePlace(thing.scene, thing.home), { hp: thing.maxhp });
    }, REVIVES_MS).unref();
  };

  const reward = (client: Client, exp: number) => {
    const { role } = client;
    if (!role) return;
    const hasRisen = raise(role, exp);
    client.send(Commands.C1404, (bytes) =>
      bytes.writeUTFString(`${role.exp}`).writeUTFString(`${exp}`).writeInt32(0),
    );
    if (!hasRisen) return;
    client.tellWholeRole();
    world.tellLooks(client);
  };

  realm.on(Commands.C1605, (client, payload) => {
    const { role } = client;
    const skillId = payload.readInt32();
    payload.readInt16();
    payload.readInt16();
    const [targetId, x, y] = [payload.readUint32(), payload.readInt16(), payload.readInt16()];
    if (!role || role.hp <= 0) return;
    // Ten consecutive ids share a row: one with id 100 covers 100 to 109.
    const skill = skills.find(({ id }) => skillId >= id && skillId < id + 10);
    world.tell(role.id, Commands.C1605, (bytes) => {
      bytes.writeUint32(role.id).writeUint32(skillId).writeUint16(role.x).writeUint16(role.y);
      bytes.writeUint32(targetId).writeUint16(x).writeUint16(y).writeUint16(0);
    });
    if (skill?.cd)
      client.send(Commands.C1609, (bytes) => bytes.writeUint32(skillId).writeInt32(skill.cd ?? 0));
    if (skill?.hurtKind === 0) return;
    const reach = skill?.range ?? 1;
    const area = skill?.effectRange ?? 0;
    const main = world.things.get(targetId);
    const middle = main ?? { x, y };
    // Goes through the things of all maps, hence the check of the scene. With range 6 and area 2,
    // one may be up to 9 cells from the caster.
    for (const thing of world.things.values()) {
      const isHit =
        thing === main || (area > 0 && ZelMapUtil.getDistance(thing, reach > 1 ? middle : role) <= area);
      if (!isHit || thing.scene !== role.sceneid || ZelMapUtil.getDistance(thing, role) > reach + area + 1)
        continue;
      // Rolled anew for each one. At level 5 without a `cd` it is 36 times 0.8 to 1.2, so 29 to 43
      // after rounding.
      hurt(
        client,
        thing,
        Math.round((16 + role.level * 4) * (0.8 + Math.random() * 0.4) * (1 + (skill?.cd ?? 0) / 8000)),
      );
    }
  });

  world.hunt = (thing) => {
    const client = realm.clientOf(thing.foe);
    const role = client?.role;
    const isLost =
      !role ||
      role.hp <= 0 ||
      role.sceneid !== thing.scene ||
      ZelMapUtil.getDistance(role, thing) > LOSES_SIGHT;
    if (isLost || world.isSafe({ scene: role.sceneid, x: role.x, y: role.y })) {
      thing.foe = 0;
      return false;
    }
    thing.dir = directionTo(thing, role);
    if (ZelMapUtil.getDistance(role, thing) > 1) {
      world.walk(thing);
      return true;
    }
    world.tell(thing.id, Commands.C1600, (bytes) => {
      bytes.writeUint32(thing.id).writeUint32(0).writeUint8(thing.dir);
      bytes.writeUint16(role.x).writeUint16(role.y).writeUint16(0);
    });
    thing.restsUntil = Date.now() + 1400;
    // An attack of 20 does 14 to 26.
    const damage = Math.round((thing.creature?.attack ?? 1) * (0.7 + Math.random() * 0.6));
    role.hp = Math.max(role.hp - damage, 0);
    tellDamage(role.id, role.hp, maxHpOf(role), damage, thing.id);
    if (role.hp > 0) return true;
    tellDeath(role.id, role, thing.id);
    client.send(Commands.C1617, (bytes) => {
      for (const value of [0, 0, 3, 0, 0]) bytes.writeByte(value);
      bytes.writeUint32(10).writeUTFString(thing.name).writeUint32(0).writeUint32(1);
    });
    // The foe stays set here; the next call clears it if the player is still dead.
    return true;
  };

  realm.on(Commands.C1614, (client, payload) => {
    const { role } = client;
    const isHere = payload.readUint8() === 1;
    if (!role || role.hp > 0) return;
    role.hp = maxHpOf(role);
    // The new place must be set before the message below, which sends it. Within the town,
    // changing the coordinates is enough.
    if (!isHere && role.sceneid !== TOWN) world.transfer(client, TOWN, arrivals[TOWN].x, arrivals[TOWN].y);
    else if (!isHere) Object.assign(role, arrivals[TOWN]);
    world.tell(role.id, Commands.C1614, (bytes) =>
      bytes.writeUint32(role.id).writeUint16(role.x).writeUint16(role.y),
    );
    world.tellLife(role.id, role.hp, role.hp);
  });

  realm.on(Commands.C1616, (client, payload) => {
    const mode = payload.readByte();
    client.send(Commands.C1616, (bytes) => bytes.writeByte(0));
    client.send(Commands.C1615, (bytes) => bytes.writeUint8(mode));
  });
  realm.on(Commands.C1618, (client) => client.send(Commands.C1618, (bytes) => bytes.writeUint16(0)));

  realm.killAround = (client) => {
    // Takes the usual way through `hurt`, so loot and experience are given, too. The copy keeps
    // the loop independent of changes to `seen`.
    for (const id of [...client.seen]) {
      const thing = world.things.get(id);
      if (thing?.kind === Kind.Monster) hurt(client, thing, thing.hp);
    }
  };
}
