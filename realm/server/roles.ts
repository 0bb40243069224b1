/*
 * Keeps the roles in an array and, if a path is given, in one JSON file. The file is read once
 * when the object is created, and each save writes it anew as a whole. Attack, defence, power and
 * the like are worked out from level and job when a record is built, so they aren't stored.
 */
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { TOWN } from '../content/tables';

/** A role as it is kept; the keys are those of the client's role record. */
export interface Role {
  id: number;
  account: string;
  name: string;
  job: number;
  sex: number;
  level: number;
  exp: number;
  gold: number;
  ingot: number;
  diamond: number;
  sceneid: number;
  x: number;
  y: number;
  hp: number;
  /** The first entry is greeted. */
  greeted: boolean;
  items: { id: number; configId: number; index: number; num: number }[];
}

const START = { sceneid: TOWN, x: 88, y: 109 };

/** The realm's roles, in memory or in one file. */
export class Roles {
  private roles: Role[] = [];
  private nextId = 1001;

  constructor(private readonly file: string | null) {
    if (file && existsSync(file)) {
      this.roles = JSON.parse(readFileSync(file, 'utf8'));
      // Continues after the highest loaded id, so 1007 leads to 1008. An empty list leaves 1001.
      this.nextId = Math.max(this.nextId, ...this.roles.map((role) => role.id + 1));
    }
  }

  of(account: string): Role[] {
    return this.roles.filter((role) => role.account === account);
  }

  isTaken(name: string): boolean {
    return this.roles.some((role) => role.name === name);
  }

  /**
   * Doesn't check the name, so callers ask isTaken first. The new role is saved at once.
   */
  create(account: string, name: string, job: number, sex: number): Role {
    const role: Role = {
      id: this.nextId++,
      account,
      name,
      job,
      sex,
      level: 1,
      exp: 0,
      gold: 1000,
      ingot: 0,
      diamond: 0,
      hp: 300,
      greeted: false,
      items: [{ id: 1, configId: 10001, index: 0, num: 20 }],
      ...START,
    };
    this.roles.push(role);
    this.save();
    return role;
  }

  save(): void {
    // Without a file the roles live in memory only.
    if (!this.file) return;
    // Cuts off the file name to get the folder: realm/server/data/roles.json gives
    // realm/server/data/.
    mkdirSync(this.file.replace(/[^/]+$/, ''), { recursive: true });
    writeFileSync(this.file, JSON.stringify(this.roles));
  }
}

/**
 * Level 1 gives 300, the hp with which create starts a role.
 */
export const maxHpOf = (role: Role): number => 280 + role.level * 20;

/** The role's record as the client reads it, keys spelled as its reactions expect. */
export function recordOf(role: Role): Record<string, unknown> {
  const { id, name, job, sex, level, exp, gold, ingot, diamond, sceneid, x, y, hp } = role;
  const attack = 10 + level * 3;
  // Jobs count from 1, so the first entry only fills index 0. Job 2 at level 10 gets
  // minMagicAttack 40 and maxMagicAttack 80.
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
    hp,
    bind_ingot: 0,
    clothtid: 1000 + job,
    swordid: 310_010 + job,
    maxHp: maxHpOf(role),
    mp: 100 + level * 10,
    maxMp: 100 + level * 10,
    [`min${own}`]: attack,
    [`max${own}`]: attack * 2,
    minDefence: level,
    maxDefence: level * 2,
    power: level * 120,
    movespeed: 450,
  };
}
