import {
  cpSync,
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  statSync,
  writeFileSync,
} from 'node:fs';
import { setTimeout as sleep } from 'node:timers/promises';
import { strToU8, zipSync } from 'fflate';
import { writeIfChanged } from '../../tools/layout/files';
import { painters } from '../../tools/painting/painters';
import { hashWithImports } from '../../tools/sources';
import { mapPlans } from './maps/plan';
import type { JobName } from './paint';
import { buildTables, interfaceTexts } from './tables';

const ROOT = 'res';
/** Notes from which sources the folders beside it were made. */
const MARKS = `${ROOT}/.built`;
/** What was painted, by the state of its sources, and how much of each step. */
const STORE = 'node_modules/.cache/painted';
const KEPT = 4;
const PAINT = `${import.meta.dirname}/paint.ts`;

/** For a site on the same machine as the realm by itself; `npm start` names its own. */
const SERVERS = [['练习服 · 雾岭', ',8600,s1']];

/** What the login window says here. */
const NOTICE = [
  "<font color='#f0c674' size='16'>欢迎来到雾岭</font><br/>",
  '这里是练习之地：输入任意账号即可开始。',
  '选择战士、法师或道士，走进城外的山林，和往来的旅人一起冒险。<br/>',
  '点击地面行走，按住 W A S D 奔跑，点击怪物将其锁定。<br/>',
  '祝你旅途愉快！',
].join('<br/>');

/** Builds the practice realm's part of the resource tree. Pictures are drawn anew only when their painters changed. */
export async function buildContent(): Promise<void> {
  const started = performance.now();
  const archive = zipSync({
    'GlobalConfig.json': [strToU8(JSON.stringify(buildTables())), { mtime: '2026-01-01' }],
  });
  writeIfChanged(`${ROOT}/config/GlobalConfig.cfg`, Buffer.from(archive));
  writeIfChanged(`${ROOT}/config/lang.json`, JSON.stringify(interfaceTexts()));
  writeIfChanged(`${ROOT}/servers.json`, JSON.stringify(SERVERS));
  writeIfChanged(`${ROOT}/ver.json`, '{"_":1}');
  writeIfChanged(`${ROOT}/notice.txt`, NOTICE);
  // The longest tasks first: at the end all painters have something to do.
  await Promise.all([
    once('brought', 'image/item', ['icons/brought.ts'], ['brought']),
    once('scene', 'scene', ['maps/write.ts'], ['maps', mapPlans().length]),
    once(
      'effects',
      'atlas/effect',
      ['effects/index.ts', 'effects/shadow.ts', 'sheets.ts'],
      ['effects', 8],
      ['shadow'],
    ),
    once('figures', 'atlas/body', ['figures/catalog.ts', 'sheets.ts'], ['figures', 32]),
    once('image', 'image', ['icons/index.ts'], ['icons']),
    once('activities', 'image/ui/main_icon', ['icons/activities.ts'], ['activities']),
    once('sound', 'sound', ['sounds/index.ts'], ['sounds']),
  ]);
  console.log(`realm content built in ${Math.round(performance.now() - started)} ms`);
}

/**
 * Brings what a step paints into the resource tree, unless it came from the same sources before. All that was painted
 * is kept for a while: turning to another branch and back paints nothing anew.
 */
async function once(
  name: string,
  folder: string,
  sources: readonly string[],
  ...jobs: [job: JobName, parts?: number][]
): Promise<void> {
  const mark = `${MARKS}/${name}`;
  const state = hashWithImports(sources.map((source) => `${import.meta.dirname}/${source}`));
  if (existsSync(mark) && readFileSync(mark, 'utf8') === state && existsSync(`${ROOT}/${folder}`)) return;
  const kept = `${STORE}/${name}-${state}`;
  const draft = `${kept}.draft`;
  const lock = `${kept}.lock`;
  mkdirSync(STORE, { recursive: true });
  while (!existsSync(kept)) {
    // Another build may be at it already.
    if (!takeLock(lock)) {
      await sleep(200);
      continue;
    }
    try {
      // Painters of a killed build may still be at it for a moment: they paint the same.
      const parts = jobs.flatMap(([job, count = 1]) =>
        Array.from({ length: count }, (_, part) => painters.paint(PAINT, draft, job, part, count)),
      );
      await Promise.all(parts);
      renameSync(draft, kept);
      forgetOld(name);
    } finally {
      rmSync(lock, { force: true });
    }
  }
  cpSync(kept, ROOT, { recursive: true });
  writeIfChanged(mark, state);
}

function forgetOld(name: string): void {
  const ageOf = (one: string) => statSync(`${STORE}/${one}`).mtimeMs;
  const kept = readdirSync(STORE).filter((one) => one.startsWith(`${name}-`) && !one.includes('.'));
  for (const one of kept.sort((a, b) => ageOf(b) - ageOf(a)).slice(KEPT))
    rmSync(`${STORE}/${one}`, { recursive: true, force: true });
}

/** False while another living process holds it. */
function takeLock(path: string): boolean {
  try {
    writeFileSync(path, nameOf(process.pid), { flag: 'wx' });
    return true;
  } catch (error) {
    // On a full disk, or in somebody else's folder, waiting would never end.
    if ((error as NodeJS.ErrnoException).code !== 'EEXIST') throw error;
  }
  if (!isHeld(path)) rmSync(path, { force: true });
  return false;
}

function isHeld(path: string): boolean {
  try {
    const name = readFileSync(path, 'utf8');
    // Whoever takes a lock in this moment has not written his name yet.
    return name ? isAlive(name) : Date.now() - statSync(path).mtimeMs < 1000;
  } catch {
    // It has just been given back.
    return true;
  }
}

/** Number and start of a process: in containers the number alone is soon another's. */
function nameOf(pid: number): string {
  const facts = `/proc/${pid}/stat`;
  const start = existsSync(facts) ? readFileSync(facts, 'utf8').replace(/.*\) /s, '').split(' ')[19] : '';
  return `${pid} ${start}`;
}

function isAlive(name: string): boolean {
  const pid = Number.parseInt(name, 10);
  try {
    process.kill(pid, 0);
  } catch {
    return false;
  }
  return name === nameOf(pid);
}
