/*
 * Carries out the spoken commands of game masters: they change the player's own role, put things
 * into the world around him, or send him a bare message to try out a display. A caller looks up
 * the word in `lines` and passes the player with the numbers that followed it. Lines that change a
 * role tell the client and the world afterwards, since changing the fields sends nothing. Created
 * things go through `put`, which adds them to the world near the player.
 */
import { ZelMapUtil } from '../../../src/grid/ZelMapUtil';
import { Commands } from '../../../src/net/Commands';
import { companions } from '../../content/tables/companions';
import { bosses, type Creature, creatures } from '../../content/tables/creatures';
import { pets } from '../../content/tables/pets';
import { skills } from '../../content/tables/skills';
import type { Looks } from '../base/appear';
import { Container, give, take } from '../base/bag';
import type { Client } from '../base/Client';
import { maxHpOf, type Role } from '../base/roles';
import { groundEffect, herb, hero, type Kept, Kind, monster, pet, type Thing } from '../base/things';
import type { Realm } from '../Realm';
import { townsman } from '../world/inhabitants';
import { admire } from './friends';
import { sendNextLetter } from './letters';
import { putOnBar, tellSkills } from './skills';

interface Player {
  client: Client;
  role: Role;
  realm: Realm;
}

/**
 * A number that is left out arrives as `undefined` and takes the default of that line's parameter,
 * if it has one.
 */
type Line = (player: Player, ...numbers: number[]) => void;

/** Puts something beside the player. */
const put = ({ role, realm }: Player, make: (home: Thing['home']) => Kept): Thing =>
  realm.world.add(make({ x: role.x, y: role.y, reach: 3 }));

/**
 * Renames `sceneid` to `scene`, the form in which `pet` and `hero` take their owner.
 */
const ownerOf = ({ id, sceneid, x, y }: Role) => ({ id, scene: sceneid, x, y });

/** Dresses the player in something that others see, or takes it off with 0. */
const wear =
  (key: keyof Looks): Line =>
  ({ client, role, realm }, value = 0) => {
    // Only the given key changes, so clothes, weapon and the rest can be put on one after the
    // other.
    Object.assign(role.looks, { [key]: value });
    client.tellWholeRole();
    realm.world.tellLooks(client);
  };

/**
 * Does nothing for an unknown creature. A look of 0 is passed on as `undefined`, the same as no
 * look at all.
 */
const putMonster = (player: Player, creature: Creature | undefined, look = 0): void => {
  if (creature) put(player, (home) => monster(creature, player.role.sceneid, home, look || undefined));
};

/**
 * Ids in `seen` that have no entry among the world's things are dropped. The result is a new
 * array, so a loop over it doesn't depend on later changes to `seen`.
 */
const seenBy = ({ client, realm }: Player): Thing[] =>
  [...client.seen].flatMap((id) => realm.world.things.get(id) ?? []);

/** What game masters may say, by the word after `gm_run_`. */
export const lines: Record<string, Line> = {
  add_gold: ({ client }, amount = 0) => give(client, 1019000, amount),
  add_gamegold: ({ client }, amount = 0) => give(client, 1019095, amount),
  // Gives the same item as `add_gamegold`.
  cash_yb: ({ client }, amount = 0) => give(client, 1019095, amount),
  add_items: ({ client }, id, count = 1) => give(client, id, count),
  add_level({ client, role, realm }, amount = 0) {
    // Keeps the level from 1 to 150: level 140 with 20 more ends at 150, and a large negative
    // amount ends at 1. The health is worked out afterwards, from the role with its new level.
    role.level = Math.min(Math.max(role.level + amount, 1), 150);
    role.hp = maxHpOf(role);
    client.tellWholeRole();
    realm.world.tellLooks(client);
    realm.world.tellDeed(client);
  },
  /** Goes to a place of the main line of tasks, from 1. */
  task({ client, role, realm }, place = 1) {
    // Places count from 1 but are stored from 0, so place 1 becomes 0. Old counts and side tasks
    // are cleared with the move.
    Object.assign(role.tasks, { main: place - 1, counts: {}, sides: [] });
    realm.world.tellDeed(client);
  },
  // `filter` makes a separate array, so taking items out of the bag can't make the loop skip one.
  // Items in other containers stay.
  clearbag({ client, role }) {
    for (const item of role.items.filter(({ container }) => container === Container.Pack))
      take(client, item, item.num);
  },
  skills({ client, role }) {
    // `skills` here is the imported table, not this line. Profession 2 gets the entries with `job`
    // 20 and those with 0.
    role.skills = skills.filter(({ job }) => job === role.job * 10 || job === 0).map(({ id }) => id);
    tellSkills(client);
    for (const id of role.skills) putOnBar(client, id);
  },

  entermap: ({ client, realm }, scene, x, y) => realm.world.transfer(client, scene, x, y),
  addmonster: (player, entry, look) =>
    putMonster(
      player,
      creatures.find((one) => one.entry === entry),
      look,
    ),
  // Without a number it takes the first boss of the table, and with an unknown one it puts
  // nothing.
  boss: (player, entry = bosses[0].entry) =>
    putMonster(
      player,
      bosses.find((one) => one.entry === entry),
    ),
  SecKillMon(player) {
    // The damage is ten times full health, 5000 for a monster with 500, and the player's id goes
    // along with it.
    for (const { id, kind, maxhp } of seenBy(player))
      if (kind === Kind.Monster) player.realm.combat.hurt(id, maxhp * 10, player.role.id);
  },
  shield(player) {
    for (const one of seenBy(player)) if (one.yaoShuangDunId) player.realm.combat.breakShield(one);
  },
  crowd(player, count = 20) {
    const { role, realm } = player;
    // Stops at 400 however large the number is. The townsmen are numbered from 30, apart from
    // those of `rival`, which uses 0 to 28.
    for (let i = 0; i < Math.min(count, 400); i++)
      realm.world.add({
        ...townsman(i + 30),
        scene: role.sceneid,
        home: { x: role.x, y: role.y, reach: 9 },
        mind: 'wander',
      });
  },
  // Puts a townsman of the player's level beside him, with 700 health at level 10, and makes the
  // player his foe.
  rival(player) {
    const { level, id } = player.role;
    const one = put(player, (home) => ({
      ...townsman(id % 29, home),
      scene: player.role.sceneid,
      home,
      level,
      hp: 400 + level * 30,
      color: 3,
      mind: 'wander',
    }));
    // Set on the thing that the world returned, because `put` has already added it.
    one.foe = id;
  },

  pet: (player, look = pets[0].look) => {
    // An unknown look is still shown, but under the name of the first pet. `hero` does nothing for
    // an unknown id instead.
    const { name } = pets.find((one) => one.look === look) ?? pets[0];
    put(player, () => pet(ownerOf(player.role), name, look));
  },
  hero: (player, id = companions[0].id, star = 2) => {
    const companion = companions.find((one) => one.id === id);
    if (companion) put(player, () => hero(ownerOf(player.role), companion, star));
  },
  dismiss({ role, realm }) {
    // Goes by owner and not by kind, through the things of the whole world and not just those in
    // sight.
    for (const one of [...realm.world.things.values()]) if (one.ownerId === role.id) realm.world.remove(one);
  },

  // Drops single items, at most 50, and not one pile with a count.
  drop({ role, realm }, itemId = 20005, count = 1) {
    for (let i = 0; i < Math.min(count, 50); i++)
      realm.world.drop({ scene: role.sceneid, x: role.x, y: role.y }, itemId, 1, role.id);
  },
  herb: (player) => void put(player, (home) => herb(player.role.sceneid, home)),
  effect(player, sheet = 19_001) {
    const fire = put(player, (home) => groundEffect(player.role.sceneid, home, sheet));
    // The fire is kept in a variable so that exactly this one goes out after 20 seconds.
    player.realm.world.after(20_000, () => player.realm.world.remove(fire));
  },
  // 1 bars the place, and any other number opens it again. In a scene without ground nothing
  // happens.
  block({ client, role, realm }, isBlocked = 1) {
    const ground = realm.world.groundOf(role.sceneid);
    const { x, y } = ZelMapUtil.getPos(role, 2, 2);
    if (!ground) return;
    ground.bar({ x, y }, isBlocked === 1);
    realm.world.tellBlocks(client);
  },

  letter: ({ client }, number = 0) => sendNextLetter(client, number),
  admirer: ({ client, realm }) => admire(realm, client),

  // Seconds are turned into milliseconds, so the default of 10 becomes 10,000.
  buff: ({ role, realm }, id = 5, seconds = 10) => realm.combat.buffs.add(role.id, id, seconds * 1000),
  curse(player, id = 1, seconds = 10) {
    for (const one of seenBy(player))
      if (one.kind === Kind.Monster) player.realm.combat.buffs.add(one.id, id, seconds * 1000);
  },
  hurt: ({ role, realm }, amount = 50, hit = 0) => realm.combat.hurt(role.id, amount, 0, hit),
  heal: ({ role, realm }, amount = 50) => realm.combat.heal(role.id, amount),
  // Deals exactly the health that is left, through the same `hurt` as other damage.
  die: ({ role, realm }) => realm.combat.hurt(role.id, role.hp, 0),
  // Only sends the message. The role keeps no trace of the state.
  state({ role, realm }, state = 5) {
    realm.world.tell(role.id, Commands.C1604, (bytes) =>
      bytes.writeUint32(role.id).writeUint8(state).writeUint32(0),
    );
  },
  pk: ({ client }, mode = 1) => client.send(Commands.C1615, (bytes) => bytes.writeUint8(mode)),

  cloth: wear('clothtid'),
  weapon: wear('swordid'),
  handshield: wear('shieldid'),
  hat: wear('hatid'),
  mount: wear('mount'),
  title: wear('titleId'),
  soul: wear('cardid'),
  wardrobe: wear('dragonid'),
  rank: wear('meritorious'),
  vip: wear('viplevel'),
  blend: wear('job_blend'),
  color: wear('color'),
  team: wear('flagteam'),
  guild({ client, role, realm }, number = 1) {
    Object.assign(role.looks, {
      guildid: number,
      faction: number > 0 ? ['雾岭盟', '听雪楼', '铁血堂'][(number - 1) % 3] : '',
    });
    client.tellWholeRole();
    realm.world.tellLooks(client);
  },
  plain({ client, role, realm }) {
    // The looks are told once with their keys set to nothing, and only then emptied and told
    // again. An object emptied at once would no longer name what was taken off.
    for (const key of Object.keys(role.looks))
      Object.assign(role.looks, { [key]: key === 'faction' ? '' : 0 });
    realm.world.tellLooks(client);
    role.looks = {};
    client.tellWholeRole();
    realm.world.tellLooks(client);
  },
};
