import {
  cpSync,
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  statSync,
} from 'node:fs';
import { setTimeout as sleep } from 'node:timers/promises';
import { strToU8, zipSync } from 'fflate';
import { writeIfChanged } from '../../tools/layout/files';
import { painters } from '../../tools/painting/painters';
import { hashWithImports } from '../../tools/sources';
import { releaseLock, takeLock } from './buildLock';
import { mapPlans } from './maps/plan';
import type { JobName } from './paint';
import { buildTables, interfaceTexts } from './tables';

const ROOT = 'res';
/** For each step, a file with the hash of the sources from which its present results were painted. */
const HASH_FOLDER = `${ROOT}/.built`;
/** Keeps the results of earlier builds, by the hash of their sources. */
const CACHE_FOLDER = 'node_modules/.cache/painted';
/** Number of earlier results that are kept of each step. */
const MAX_CACHED = 4;
const PAINT_MODULE = `${import.meta.dirname}/paint.ts`;

/** The server list for sites on which the practice server runs by itself. `npm start` sends another one. */
const SERVERS = [['练习服 · 雾岭', ',8600,s1']];

/** The text of the login window. */
const NOTICE = [
  "<font color='#f0c674' size='16'>欢迎来到雾岭</font><br/>",
  '这里是练习之地：输入任意账号即可开始。',
  '选择战士、法师或道士，走进城外的山林，和往来的旅人一起冒险。<br/>',
  '点击地面行走，用 W A S D 或手机上的摇杆奔跑，点击怪物将其锁定。<br/>',
  '祝你旅途愉快！',
].join('<br/>');

/** A part of the build that paints pictures or makes sounds. */
interface Step {
  name: string;
  /** A folder of the resource tree that gets results of this step. If it is missing, the step runs again. */
  folder: string;
  /** Files in `realm/content` on which the results depend, together with everything that they import. */
  sources: readonly string[];
  jobs: readonly Job[];
}

interface Job {
  name: JobName;
  /** Number of parts that can be painted at the same time. */
  parts?: number;
}

/** The steps with the longest jobs come first, so that no painter is idle at the end. */
const listSteps = (): Step[] => [
  {
    name: 'brought',
    folder: 'image/item',
    sources: ['icons/brought.ts'],
    jobs: [{ name: 'brought' }],
  },
  {
    name: 'scene',
    folder: 'scene',
    sources: ['maps/write.ts'],
    jobs: [{ name: 'maps', parts: mapPlans().length }],
  },
  {
    name: 'effects',
    folder: 'atlas/effect',
    sources: ['effects/index.ts', 'effects/shadow.ts', 'sheets.ts'],
    jobs: [{ name: 'effects', parts: 8 }, { name: 'shadow' }],
  },
  {
    name: 'figures',
    folder: 'atlas/body',
    sources: ['figures/catalog.ts', 'sheets.ts'],
    jobs: [{ name: 'figures', parts: 32 }],
  },
  {
    name: 'image',
    folder: 'image',
    sources: ['icons/index.ts'],
    jobs: [{ name: 'icons' }],
  },
  {
    name: 'activities',
    folder: 'image/ui/main_icon',
    sources: ['icons/activities.ts'],
    jobs: [{ name: 'activities' }],
  },
  {
    name: 'sound',
    folder: 'sound',
    sources: ['sounds/index.ts'],
    jobs: [{ name: 'sounds' }],
  },
];

/** Builds the resources of the practice server. Paints only pictures whose sources have changed. */
export async function buildContent(): Promise<void> {
  const started = performance.now();
  writeTexts();
  await Promise.all(listSteps().map(runStep));
  console.log(`realm content built in ${Math.round(performance.now() - started)} ms`);
}

function writeTexts(): void {
  // With a fixed date, the same tables always give the same file.
  const tables = strToU8(JSON.stringify(buildTables()));
  const archive = zipSync({ 'GlobalConfig.json': [tables, { mtime: '2026-01-01' }] });
  writeIfChanged(`${ROOT}/config/GlobalConfig.cfg`, Buffer.from(archive));
  writeIfChanged(`${ROOT}/config/lang.json`, JSON.stringify(interfaceTexts()));
  writeIfChanged(`${ROOT}/servers.json`, JSON.stringify(SERVERS));
  writeIfChanged(`${ROOT}/ver.json`, '{"_":1}');
  writeIfChanged(`${ROOT}/notice.txt`, NOTICE);
}

/**
 * Copies the results of a step into the resource tree, unless they are there. Paints only if the cache doesn't have them:
 * after a change of branches, it often does.
 */
async function runStep(step: Step): Promise<void> {
  const { name, folder, sources } = step;
  const hashFile = `${HASH_FOLDER}/${name}`;
  const hash = hashWithImports(sources.map((source) => `${import.meta.dirname}/${source}`));
  const isUpToDate =
    existsSync(hashFile) && readFileSync(hashFile, 'utf8') === hash && existsSync(`${ROOT}/${folder}`);
  if (isUpToDate) return;
  const cached = `${CACHE_FOLDER}/${name}-${hash}`;
  await fillCache(step, cached);
  cpSync(cached, ROOT, { recursive: true });
  writeIfChanged(hashFile, hash);
}

/** Paints the results of a step into a folder of the cache, or waits until another build has done it. */
async function fillCache({ name, jobs }: Step, cached: string): Promise<void> {
  const lock = `${cached}.lock`;
  mkdirSync(CACHE_FOLDER, { recursive: true });
  while (!existsSync(cached)) {
    if (!takeLock(lock)) {
      await sleep(200);
      continue;
    }
    try {
      // If a build was killed, its painters may still write into the same folder. They write the same files.
      const draft = `${cached}.draft`;
      await Promise.all(jobs.flatMap((job) => paintParts(job, draft)));
      renameSync(draft, cached);
      removeOldResults(name);
    } finally {
      releaseLock(lock);
    }
  }
}

const paintParts = ({ name, parts = 1 }: Job, folder: string): Promise<void>[] =>
  Array.from({ length: parts }, (_, part) => painters.paint(PAINT_MODULE, folder, name, part, parts));

/** Deletes all results of a step but the newest ones from the cache. */
function removeOldResults(stepName: string): void {
  const modifiedAt = (folder: string) => statSync(`${CACHE_FOLDER}/${folder}`).mtimeMs;
  // Names with a dot are locks and drafts.
  const folders = readdirSync(CACHE_FOLDER).filter(
    (folder) => folder.startsWith(`${stepName}-`) && !folder.includes('.'),
  );
  const newestFirst = folders.sort((a, b) => modifiedAt(b) - modifiedAt(a));
  for (const folder of newestFirst.slice(MAX_CACHED))
    rmSync(`${CACHE_FOLDER}/${folder}`, { recursive: true, force: true });
}
