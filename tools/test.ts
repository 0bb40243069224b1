import { type ChildProcess, spawn } from 'node:child_process';
import { build } from './build';

/** A check is stopped after so many minutes. */
const MAX_MINUTES = 25;
const running = new Set<ChildProcess>();

/**
 * Runs one of the installed programs. Its output is printed when it has ended, because several checks run at once and
 * their lines would mix. Returns whether the check has passed.
 */
function check(program: string, ...args: string[]): Promise<boolean> {
  const started = performance.now();
  // `detached` gives the program a process group, so that `killGroup` also ends the processes that it starts.
  const child = spawn(`node_modules/.bin/${program}`, args, {
    detached: true,
    stdio: ['ignore', 'pipe', 'pipe'],
  });
  running.add(child);
  const output: Buffer[] = [];
  child.stdout.on('data', (data: Buffer) => output.push(data));
  child.stderr.on('data', (data: Buffer) => output.push(data));
  const timer = setTimeout(() => {
    output.push(Buffer.from(`\n${program} took longer than ${MAX_MINUTES} minutes and was ended\n`));
    killGroup(child);
  }, MAX_MINUTES * 60_000);
  return new Promise((resolve) => {
    const finish = (hasPassed: boolean) => {
      clearTimeout(timer);
      running.delete(child);
      const seconds = ((performance.now() - started) / 1000).toFixed(1);
      const title = `${hasPassed ? 'passed' : 'FAILED'}: ${program} ${args.join(' ')} (${seconds} s)`;
      console.log(`\n${title}`);
      process.stdout.write(Buffer.concat(output));
      resolve(hasPassed);
    };
    child.on('error', (error) => {
      output.push(Buffer.from(`${error.message}\n`));
      finish(false);
    });
    child.on('close', (code) => finish(code === 0));
  });
}

/** Ends a program and all processes that it has started. */
function killGroup(child: ChildProcess): void {
  try {
    if (child.pid) process.kill(-child.pid, 'SIGKILL');
  } catch {
    // The program has ended already.
  }
}

/** Runs all checks: types, style, unit tests and browser tests. Returns whether all have passed. */
async function checkAll(): Promise<boolean> {
  if (!(await build())) return false;
  const results = await Promise.all([
    check('tsc', '-p', '.'),
    check('tsc', '-p', 'src'),
    check('biome', 'check', '.'),
    check('vitest', 'run', '--project', 'node'),
  ]);
  if (results.includes(false)) {
    console.log('\nThe browser tests start only when everything else has passed.');
    return false;
  }
  // The browser tests run alone: without a graphics card, drawing needs the whole processor.
  return check('vitest', 'run', '--project', 'browser');
}

for (const signal of ['SIGINT', 'SIGTERM'] as const) {
  process.on(signal, () => {
    for (const child of running) killGroup(child);
    process.exit(1);
  });
}
process.exit((await checkAll()) ? 0 : 1);
