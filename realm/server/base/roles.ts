import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { attributes, powerFrom } from '../../content/tables/attributes';
import type { Entry } from '../../content/tables/entries';
import { mounts } from '../../content/tables/equipment';
import { expOf } from '../../content/tables/rules';
import { arrivals, TOWN } from '../../content/tables/world';
import { bonusOf, rowOf } from './bag';
import { startClock, today } from './clock';
import { type Appearance, Container, type Looks, type RealmData, type Role } from './records';
import { gather } from './roleParts';
import { Kind, STEP_MS } from './things';

const isRecord = (value: unknown) => typeof value === 'object' && value !== null && !Array.isArray(value);

/** Returns the fields in `known`, with defaults for the missing ones. Nested records are merged, too. */
function fillGaps(known: Partial<Role>, defaults: object): Role {
  const role: Record<string, unknown> = { ...defaults, ...known };
  for (const [key, value] of Object.entries(defaults)) {
    if (isRecord(value) && isRecord(role[key])) role[key] = { ...value, ...(role[key] as object) };
  }
  return role as unknown as Role;
}

/** Makes a role from some of its fields. All other fields get their first values. */
export function makeRole(known: Partial<Role>): Role {
  const { id = 0, items = [] } = known;
  const defaults = {
    id: 0,
    account: '',
    name: '',
    job: 1,
    sex: 1,
    level: 1,
    exp: 0,
    gold: 0,
    ingot: 0,
    diamond: 0,
    sceneid: TOWN,
    x: 0,
    y: 0,
    hp: 0,
    items: [],
    looks: {},
    day: today(),
    lastId: Math.max(id * 1000, ...items.map((item) => item.id)),
  };
  // The features add their defaults: first for the fields that stay, then for the daily ones. A default may depend on
  // the fields before it.
  for (const part of ['fields', 'daily'] as const) {
    const roleSoFar = fillGaps(known, defaults);
    Object.assign(defaults, gather(roleSoFar, part));
  }
  return fillGaps(known, defaults);
}

/** Resets the daily fields of a role if its day is over. Returns whether a new day has begun for it. */
export function beginDay(role: Role): boolean {
  if (role.day === today()) return false;
  Object.assign(role, gather(role, 'daily'), { day: today() });
  return true;
}

/** Equipment of new players besides weapon and dress. The last two digits of an id are the slot. */
const FIRST_WORN = [22_105, 22_106, 22_109];
/** Items in the bag of new players. */
const FIRST_THINGS: readonly (readonly [item: number, count: number])[] = [
  [10_038, 20],
  [14_101, 3],
  [1_010_056, 5],
  [1_010_055, 5],
  [12_101, 10],
  [10_037, 20],
  [10_202, 1],
  [10_201, 1],
  [14_008, 40],
];
/** Extra attributes of some of the first items, by the item's id. */
const FIRST_ENTRIES: Record<number, Entry[]> = {
  22103: [
    [1, 2],
    [2, 1],
  ],
  22403: [
    [1, 1],
    [3, 3],
    [5, 2],
  ],
  20005: [
    [2, 4],
    [3, 2],
  ],
  20006: [[5, 5]],
};
/** Items in the storage of new players. */
const FIRST_STORED: readonly (readonly [item: number, count: number])[] = [
  [10_203, 1],
  [15_200, 30],
  [14_002, 5],
  [13_001, 2],
  [13_024, 9],
  [15_201, 12],
  [20_104, 1],
  [11_001, 30],
  [20_004, 1],
  [20_005, 1],
  [20_006, 1],
  [20_007, 1],
  [22_103, 1],
  [22_403, 1],
  [22_509, 1],
  [22_607, 1],
  [23_122, 1],
  [23_225, 1],
  [10_301, 3],
  [10_039, 10],
];

const TOP_LEVEL = 150;
const WEAPON_SLOT = 1;
const DRESS_SLOT = 2;
const MOUNT_SLOT = 17;
/** Number of roles that an account can have. */
export const MOST_ROLES = 6;
/** Number of characters that a player's name can have. */
export const LONGEST_NAME = 12;

/** The content of the file. */
interface Saved {
  /** The data of the server itself. */
  annals: Partial<RealmData>;
  roles: Role[];
}

function read(file: string | null): Saved {
  if (!file || !existsSync(file)) return { annals: {}, roles: [] };
  const saved: Saved | Role[] = JSON.parse(readFileSync(file, 'utf8'));
  // Old files contain only the list of roles.
  return Array.isArray(saved) ? { annals: {}, roles: saved } : saved;
}

/** All roles, and the data of the server itself. They are saved in one file, or kept only in memory. */
export class Roles {
  readonly realmData: Partial<RealmData>;
  private readonly roles: Role[];
  private nextId = 1001;

  constructor(private readonly file: string | null) {
    const { annals, roles } = read(file);
    // The clock must run before the roles are made, because they contain the present date.
    this.realmData = { ...annals, clock: startClock(annals.clock) };
    this.roles = roles.map((role) => makeRole({ ...role, day: role.day ?? '' }));
    this.nextId = Math.max(this.nextId, ...this.roles.map((role) => role.id + 1));
  }

  /** The roles of an account. */
  of(account: string): Role[] {
    return this.roles.filter((role) => role.account === account);
  }

  get all(): readonly Role[] {
    return this.roles;
  }

  find(id: number): Role | undefined {
    return this.roles.find((role) => role.id === id);
  }

  isTaken(name: string): boolean {
    return this.roles.some((role) => role.name === name);
  }

  create(account: string, name: string, job: number, sex: number): Role {
    const item = (id: number, configId: number, container: Container, slot: number, num = 1) => ({
      id: this.nextId * 1000 + id,
      configId,
      container,
      slot,
      num,
      entries: FIRST_ENTRIES[configId],
    });
    const role = makeRole({
      id: this.nextId,
      account,
      name,
      job,
      sex,
      gold: 1000,
      sceneid: TOWN,
      ...arrivals[TOWN],
      items: [
        item(1, 20_000 + job, Container.Worn, 1),
        item(2, 20_100 + job, Container.Worn, 2),
        ...FIRST_WORN.map((configId, i) => item(3 + i, configId, Container.Worn, configId % 100)),
        ...FIRST_THINGS.map(([configId, num], i) => item(20 + i, configId, Container.Pack, i + 1, num)),
        ...FIRST_STORED.map(([configId, num], i) => item(80 + i, configId, Container.Storage, i + 1, num)),
      ],
    });
    role.hp = maxHpOf(role);
    this.nextId++;
    this.roles.push(role);
    return role;
  }

  /**
   * Saves everything. It writes a new file first and then renames it: if that fails, or the server is stopped meanwhile, the
   * old file stays complete.
   */
  save(): void {
    const { file } = this;
    if (!file) return;
    const saved: Saved = { annals: this.realmData, roles: this.roles };
    mkdirSync(file.replace(/[^/]+$/, ''), { recursive: true });
    writeFileSync(`${file}.new`, JSON.stringify(saved), { flush: true });
    renameSync(`${file}.new`, file);
  }
}

export const maxMpOf = (role: { level: number }): number => 100 + role.level * 10;

/** An attribute that is a share, such as a chance: 1 for 100 %. Tables give it in hundredths of a percent. */
export const shareOf = (role: Role, column: string): number => bonusOf(role, column) / 10_000;

export const maxHpOf = (role: Role): number =>
  Math.round((280 + role.level * 20 + bonusOf(role, 'hp')) * (1 + shareOf(role, 'hpAdd')));

/** Current health, capped at the maximum, which may have dropped. */
export const healthOf = (role: Role): number => Math.min(role.hp, maxHpOf(role));

/** The piece of equipment that a role wears in a slot. */
const wornAt = (role: Role, slot: number) =>
  role.items.find((one) => one.container === Container.Worn && one.slot === slot);

/** How a role looks: its equipment, what its features add, and at last the looks that game masters have set. */
export function looksOf(role: Role): Partial<Looks> {
  const lookAt = (slot: number) => Number(rowOf(wornAt(role, slot)?.configId ?? 0)?.displayId2 ?? 0);
  const looks: Partial<Looks> = {
    clothtid: lookAt(DRESS_SLOT),
    swordid: lookAt(WEAPON_SLOT),
    titleId: 0,
    dragonid: 0,
    meritorious: 0,
    mount: mounts.find(({ id }) => id === wornAt(role, MOUNT_SLOT)?.configId)?.look ?? 0,
    movespeed: Math.round(STEP_MS / (1 + shareOf(role, 'speedAdd'))),
    attackSpeed: bonusOf(role, 'attackSpeed'),
    ...gather(role, 'looks'),
  };
  // For women, the plain body and the dresses of the three professions have numbers that are ten higher.
  const dress = looks.clothtid ?? 0;
  const hasWomensVersion = dress === 0 || (dress >= 1001 && dress <= 1003);
  if (role.sex === 2 && hasWomensVersion) looks.clothtid = (dress || 1000) + 10;
  return { ...looks, ...role.looks };
}

/** The record with which other players see a role on the map. */
export function figureOf(role: Role): Appearance {
  const { id, name, x, y, level, job, sex } = role;
  const hp = healthOf(role);
  const state = hp > 0 ? 0 : 2;
  return {
    id,
    name,
    x,
    y,
    level,
    hp,
    job,
    sex,
    state,
    kind: Kind.Player,
    dir: 4,
    maxhp: maxHpOf(role),
    ...looksOf(role),
  };
}

/** The experience that a role needs to reach the highest level; 0 at that level. */
export function experienceToTop({ level, exp }: Role): number {
  if (level >= TOP_LEVEL) return 0;
  let needed = -exp;
  for (let one = level; one < TOP_LEVEL; one++) needed += expOf(one);
  return needed;
}

/**
 * Adds experience, and the levels for which it is enough. A new level heals the role, but doesn't revive it. Returns whether
 * it has a higher level now.
 */
export function addExperience(role: Role, gained: number): boolean {
  const before = role.level;
  role.exp += gained;
  while (role.level < TOP_LEVEL && role.exp >= expOf(role.level)) {
    role.exp -= expOf(role.level);
    role.level++;
  }
  if (role.level > before && role.hp > 0) role.hp = maxHpOf(role);
  return role.level > before;
}

/** The number that stands for a role's whole strength. */
function powerOf(role: Role): number {
  const gained = powerFrom(role.job, (column) => bonusOf(role, column));
  return role.level * 120 + bonusOf(role, 'power') + Math.round(gained);
}

/** The least and the most defence of a role. `increase` is the attribute that adds a share to both. */
function defenceOf(role: Role, column: string, increase: string): Record<string, number> {
  const total = (base: number, key: string) =>
    Math.round((base + bonusOf(role, key)) * (1 + shareOf(role, increase)));
  const least = `min${column}`;
  const most = `max${column}`;
  return { [least]: total(role.level, least), [most]: total(role.level * 2, most) };
}

/** Attributes without a range, which every profession has. */
const COMMON = attributes.filter(([column]) => !/^(min|max|hp$)/.test(column));

/** The record that a client gets of its own role. Some fields differ in spelling from those that other players get. */
export function recordOf(role: Role): Record<string, unknown> {
  const { id, name, job, sex, level, exp, gold, ingot, diamond, sceneid, x, y } = role;
  const baseAttack = 10 + level * 3;
  const attack = ['', 'Attack', 'MagicAttack', 'Tao'][job];
  return {
    id,
    name,
    job,
    sex,
    level,
    exp,
    gold,
    ingot,
    diamond,
    sceneid,
    x,
    y,
    hp: healthOf(role),
    bind_ingot: 0,
    ...looksOf(role),
    maxHp: maxHpOf(role),
    mp: maxMpOf(role),
    maxMp: maxMpOf(role),
    [`min${attack}`]: baseAttack + bonusOf(role, `min${attack}`),
    [`max${attack}`]: baseAttack * 2 + bonusOf(role, `max${attack}`),
    ...defenceOf(role, 'Defence', 'defenceAdd'),
    ...defenceOf(role, 'MagicDefence', 'magicDefenceAdd'),
    ...Object.fromEntries(COMMON.map(([column]) => [column, bonusOf(role, column)])),
    power: powerOf(role),
    ...gather(role, 'record'),
  };
}
