// Brings a fresh machine to where all other commands can run. Plain JavaScript, since nothing is installed yet, and of
// a kind that an old Node can read, too: it is to be told that it is old.
import { spawnSync } from 'node:child_process';
import { existsSync, readFileSync } from 'node:fs';

const run = (command, args) =>
  spawnSync(command, args, { stdio: 'inherit', shell: process.platform === 'win32' }).status === 0;
const answer = (command, args) => (spawnSync(command, args, { encoding: 'utf8' }).stdout || '').trim();

/** Whether everything that the lock file names is there in its version, binaries only for this machine. */
function isInstalled() {
  if (!existsSync('node_modules/.package-lock.json')) return false;
  const read = (path) => JSON.parse(readFileSync(path, 'utf8')).packages;
  const installed = read('node_modules/.package-lock.json');
  const ownLibc = process.report.getReport().header.glibcVersionRuntime ? 'glibc' : 'musl';
  const isForHere = ({ os = [], cpu = [], libc = [ownLibc] }) =>
    os.includes(process.platform) && cpu.includes(process.arch) && libc.includes(ownLibc);
  return Object.entries(read('package-lock.json')).every(
    ([path, one]) =>
      path === '' ||
      (path in installed && installed[path].version === one.version) ||
      (one.optional && !isForHere(one)),
  );
}

function hasBrowser() {
  if (process.env.CHROMIUM) return existsSync(process.env.CHROMIUM);
  return ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'].some((name) =>
    answer('which', [name]),
  );
}

/** The browser that tests, screenshots and benchmarks run in. */
function prepareBrowser() {
  if (hasBrowser()) return true;
  if (answer('id', ['-u']) === '0' && answer('which', ['apt-get'])) {
    console.log('Installing chromium');
    const wait = ['-o', 'DPkg::Lock::Timeout=300', '-qq'];
    process.env.DEBIAN_FRONTEND = 'noninteractive';
    run('apt-get', ['update', ...wait]);
    run('apt-get', ['install', '-y', '--no-install-recommends', ...wait, 'chromium']);
  }
  if (hasBrowser()) return true;
  console.error(
    'No Chromium is installed. On Debian: apt-get install chromium. ' +
      'Elsewhere install Chromium or Chrome and name the program in the variable CHROMIUM.',
  );
  return false;
}

const [major, minor] = process.versions.node.split('.').map(Number);
if (!(major > 22 || (major === 22 && minor >= 12) || (major === 20 && minor >= 19))) {
  console.error(`Node 22.12 or later is needed, or 20.19 or a later 20; this is ${process.version}.`);
  process.exit(1);
}
// The tools and their binaries are needed also where the machine is set to leave them out.
const install = ['ci', '--include=dev', '--include=optional', '--no-audit', '--no-fund'];
if (!isInstalled() && !run('npm', install)) process.exit(1);
if (process.argv.includes('--browser') && !prepareBrowser()) process.exit(1);
