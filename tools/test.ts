import { type ChildProcess, spawn } from 'node:child_process';
import { build } from './build';

/** The whole check: types, lint with the layers' directions, and the tests under Node and in the browser. */
const LONGEST = 25 * 60_000;
const running = new Set<ChildProcess>();

/** Runs one of the installed programs; what it says is shown in one piece, when it ends. */
function check(name: string, ...args: string[]): Promise<{ passed: boolean; print(): void }> {
  const started = performance.now();
  // A process group of its own, so that it can be ended with all that it started.
  const child = spawn(`node_modules/.bin/${name}`, args, {
    detached: true,
    stdio: ['ignore', 'pipe', 'pipe'],
  });
  running.add(child);
  const said: Buffer[] = [];
  child.stdout.on('data', (data: Buffer) => said.push(data));
  child.stderr.on('data', (data: Buffer) => said.push(data));
  const timer = setTimeout(() => {
    said.push(Buffer.from(`\n${name} took longer than ${LONGEST / 60_000} minutes and was ended\n`));
    end(child);
  }, LONGEST);
  return new Promise((done) => {
    const finish = (passed: boolean) => {
      clearTimeout(timer);
      running.delete(child);
      const seconds = ((performance.now() - started) / 1000).toFixed(1);
      const print = () => {
        console.log(`\n${passed ? 'passed' : 'FAILED'}: ${name} ${args.join(' ')} (${seconds} s)`);
        process.stdout.write(Buffer.concat(said));
      };
      done({ passed, print });
    };
    child.on('error', (error) => {
      said.push(Buffer.from(`${error.message}\n`));
      finish(false);
    });
    child.on('close', (code) => finish(code === 0));
  });
}

function end(child: ChildProcess): void {
  try {
    if (child.pid) process.kill(-child.pid, 'SIGKILL');
  } catch {
    // Already gone.
  }
}

for (const signal of ['SIGINT', 'SIGTERM'] as const) {
  process.on(signal, () => {
    for (const child of running) end(child);
    process.exit(1);
  });
}

if (!(await build())) process.exit(1);
const results = await Promise.all([
  check('tsc', '-p', '.'),
  check('biome', 'check', '.'),
  check('vitest', 'run', '--project', 'node'),
]);
// The browser draws without a graphics card: it wants the machine for itself.
results.push(await check('vitest', 'run', '--project', 'browser'));
for (const { print } of results) print();
process.exit(results.every(({ passed }) => passed) ? 0 : 1);
