import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { attributes } from '../../content/tables/attributes';
import type { Entry } from '../../content/tables/entries';
import { mounts } from '../../content/tables/equipment';
import { expOf } from '../../content/tables/rules';
import { arrivals, TOWN } from '../../content/tables/world';
import { bonusOf, rowOf } from './bag';
import { startClock, today } from './clock';
import { type Appearance, Container, type Looks, type RealmData, type Role } from './records';
import { gather } from './roleParts';
import { Kind, STEP_MS } from './things';

const isBook = (value: unknown) => typeof value === 'object' && value !== null && !Array.isArray(value);

/** What is known, and all else as it begins; books get the entries that they lack. */
function complete(known: Partial<Role>, begun: object): Role {
  const role: Record<string, unknown> = { ...begun, ...known };
  for (const [key, book] of Object.entries(begun))
    if (isBook(book) && isBook(role[key])) role[key] = { ...book, ...(role[key] as object) };
  return role as unknown as Role;
}

/** A role of which only these are known; all else is as it begins today. */
export function makeRole(known: Partial<Role>): Role {
  const { id = 0, items = [] } = known;
  const plain = complete(known, {
    ...{ id: 0, account: '', name: '', job: 1, sex: 1, level: 1, exp: 0, gold: 0, ingot: 0, diamond: 0 },
    ...{ sceneid: TOWN, x: 0, y: 0, hp: 0, items: [], looks: {}, day: today() },
    lastId: Math.max(id * 1000, ...items.map((item) => item.id)),
  });
  const role = complete(plain, gather(plain, 'fields'));
  return complete(known, { ...role, ...gather(role, 'daily') });
}

/** Begins the day for a role that hasn't had it yet. */
export function beginDay(role: Role): boolean {
  if (role.day === today()) return false;
  Object.assign(role, gather(role, 'daily'), { day: today() });
  return true;
}

/** What new players wear besides weapon and dress: pieces whose number ends with their slot. */
const FIRST_WORN = [22_105, 22_106, 22_109];
/** What they carry: little that isn't of use at once, as letters and tasks soon bring more. */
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
/** Extra attributes that some of it has. */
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

export const MOST_ROLES = 6;
export const LONGEST_NAME = 12;

interface Saved {
  annals: Partial<RealmData>;
  roles: Role[];
}

function read(file: string | null): Saved {
  if (!file || !existsSync(file)) return { annals: {}, roles: [] };
  const saved: Saved | Role[] = JSON.parse(readFileSync(file, 'utf8'));
  // At first only roles were kept.
  return Array.isArray(saved) ? { annals: {}, roles: saved } : saved;
}

/** The realm's roles and annals, in memory or in one file. */
export class Roles {
  readonly realmData: Partial<RealmData>;
  private readonly roles: Role[];
  private nextId = 1001;

  constructor(private readonly file: string | null) {
    const { annals, roles } = read(file);
    // Before the roles, whose days it counts.
    this.realmData = { ...annals, clock: startClock(annals.clock) };
    this.roles = roles.map((role) => makeRole({ ...role, day: role.day ?? '' }));
    this.nextId = Math.max(this.nextId, ...this.roles.map((role) => role.id + 1));
  }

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
      ...{ id: this.nextId, account, name, job, sex, gold: 1000, sceneid: TOWN, ...arrivals[TOWN] },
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
    this.save();
    return role;
  }

  /** Whoever is stopped while he writes leaves the file as it was. */
  save(): void {
    if (!this.file) return;
    const { realmData: annals, roles } = this;
    mkdirSync(this.file.replace(/[^/]+$/, ''), { recursive: true });
    writeFileSync(`${this.file}.new`, JSON.stringify({ annals, roles }), { flush: true });
    renameSync(`${this.file}.new`, this.file);
  }
}

export const maxMpOf = (role: { level: number }): number => 100 + role.level * 10;

/** Shares count in hundredths of a percent. */
export const shareOf = (role: Role, column: string): number => bonusOf(role, column) / 10_000;

export const maxHpOf = (role: Role): number =>
  Math.round((280 + role.level * 20 + bonusOf(role, 'hp')) * (1 + shareOf(role, 'hpAdd')));

/** Who has grown weaker has no room for all his life. */
export const healthOf = (role: Role): number => Math.min(role.hp, maxHpOf(role));

const wornAt = (role: Role, slot: number) =>
  role.items.find((one) => one.container === Container.Worn && one.slot === slot);

/** What others see a role in; the looks of women are ten higher. */
export function looksOf(role: Role): Partial<Looks> {
  const worn = (slot: number) => {
    return Number(rowOf(wornAt(role, slot)?.configId ?? 0)?.displayId2 ?? 0);
  };
  const looks: Partial<Looks> = {
    ...{ clothtid: worn(2), swordid: worn(1), titleId: 0, dragonid: 0, meritorious: 0 },
    mount: mounts.find(({ id }) => id === wornAt(role, 17)?.configId)?.look ?? 0,
    movespeed: Math.round(STEP_MS / (1 + shareOf(role, 'speedAdd'))),
    attackSpeed: bonusOf(role, 'attackSpeed'),
    ...gather(role, 'looks'),
  };
  const { clothtid: dress = 0 } = looks;
  const hasOwnCut = dress === 0 || (dress >= 1001 && dress <= 1003);
  if (role.sex === 2 && hasOwnCut) looks.clothtid = (dress || 1000) + 10;
  return { ...looks, ...role.looks };
}

/** The role as it stands on the map. */
export function figureOf(role: Role): Appearance {
  const { id, name, x, y, level, job, sex } = role;
  const hp = healthOf(role);
  const state = hp > 0 ? 0 : 2;
  return {
    ...{ id, name, x, y, level, hp, job, sex, state, kind: Kind.Player, dir: 4, maxhp: maxHpOf(role) },
    ...looksOf(role),
  };
}

/** Levels rise as long as the experience lasts. */
export function addExperience(role: Role, gained: number): boolean {
  const before = role.level;
  role.exp += gained;
  while (role.level < 150 && role.exp >= expOf(role.level)) {
    role.exp -= expOf(role.level);
    role.level++;
  }
  if (role.level > before) role.hp = maxHpOf(role);
  return role.level > before;
}

/** What somebody's strength is worth: level and attacks most of all. */
const powerOf = (role: Role, attack: string): number =>
  role.level * 120 +
  bonusOf(role, attack) * 20 +
  bonusOf(role, 'power') +
  Math.round(
    attributes
      .filter(([column]) => !/Attack$|Tao$/.test(column))
      .reduce((sum, [column, , , , worth]) => sum + bonusOf(role, column) * worth, 0),
  );

/** A range of defence, which grows with the level, and by a share of itself. */
function defenceOf(role: Role, column: string, add: string): Record<string, number> {
  const grown = (own: number, end: string) =>
    Math.round((own + bonusOf(role, `${end}${column}`)) * (1 + shareOf(role, add)));
  return { [`min${column}`]: grown(role.level, 'min'), [`max${column}`]: grown(role.level * 2, 'max') };
}

/** Attributes that aren't of a job. */
const COMMON = attributes.filter(([column]) => !/^(min|max|hp$)/.test(column));

/** The role's record as the client reads it, keys spelled as its reactions expect. */
export function recordOf(role: Role): Record<string, unknown> {
  const { id, name, job, sex, level, exp, gold, ingot, diamond, sceneid, x, y } = role;
  const attack = 10 + level * 3;
  const own = ['', 'Attack', 'MagicAttack', 'Tao'][job];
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
    [`min${own}`]: attack + bonusOf(role, `min${own}`),
    [`max${own}`]: attack * 2 + bonusOf(role, `max${own}`),
    ...defenceOf(role, 'Defence', 'defenceAdd'),
    ...defenceOf(role, 'MagicDefence', 'magicDefenceAdd'),
    ...Object.fromEntries(COMMON.map(([column]) => [column, bonusOf(role, column)])),
    power: powerOf(role, `max${own}`),
    ...gather(role, 'record'),
  };
}
