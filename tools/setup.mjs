// Prepares a new machine for all other commands: installs the packages and, with `--browser`, a browser. This file is
// plain JavaScript, because no compiler is installed yet. It avoids new syntax, so that an old Node can run it and say
// that a newer one is needed.
import { spawnSync } from 'node:child_process';
import { existsSync, readFileSync } from 'node:fs';

/** Runs a command and shows its output. Returns whether it succeeded. */
const run = (command, args) =>
  spawnSync(command, args, { stdio: 'inherit', shell: process.platform === 'win32' }).status === 0;

/** Runs a command and returns its output; '' if it failed. */
const outputOf = (command, args) => (spawnSync(command, args, { encoding: 'utf8' }).stdout || '').trim();

function isNodeSupported() {
  const [major, minor] = process.versions.node.split('.').map(Number);
  if (major === 20) return minor >= 19;
  if (major === 22) return minor >= 12;
  return major > 22;
}

/** Whether a package of the lock file is meant for this operating system and processor. */
function isForThisMachine({ os = [], cpu = [], libc }) {
  const ownLibc = process.report.getReport().header.glibcVersionRuntime ? 'glibc' : 'musl';
  const fitsLibc = libc === undefined || libc.includes(ownLibc);
  return os.includes(process.platform) && cpu.includes(process.arch) && fitsLibc;
}

/** Whether all packages of the lock file are installed in the right version. Binaries for other machines may be missing. */
function arePackagesInstalled() {
  if (!existsSync('node_modules/.package-lock.json')) return false;
  const readPackages = (path) => JSON.parse(readFileSync(path, 'utf8')).packages;
  const installed = readPackages('node_modules/.package-lock.json');
  return Object.entries(readPackages('package-lock.json')).every(([path, wanted]) => {
    const isProjectItself = path === '';
    if (isProjectItself) return true;
    if (path in installed && installed[path].version === wanted.version) return true;
    return wanted.optional && !isForThisMachine(wanted);
  });
}

function installPackages() {
  // Without these options, npm leaves out needed packages on machines that are set up for production.
  const options = ['--include=dev', '--include=optional', '--no-audit', '--no-fund'];
  return run('npm', ['ci', ...options]);
}

function hasBrowser() {
  if (process.env.CHROMIUM) return existsSync(process.env.CHROMIUM);
  const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];
  return names.some((name) => outputOf('which', [name]) !== '');
}

/** Installs Chromium if no browser is there and the user may install programs. Returns whether there is a browser now. */
function installBrowser() {
  if (hasBrowser()) return true;
  const isRoot = outputOf('id', ['-u']) === '0';
  if (isRoot && outputOf('which', ['apt-get'])) {
    console.log('Installing chromium');
    const options = ['-o', 'DPkg::Lock::Timeout=300', '-qq'];
    process.env.DEBIAN_FRONTEND = 'noninteractive';
    run('apt-get', ['update', ...options]);
    run('apt-get', ['install', '-y', '--no-install-recommends', ...options, 'chromium']);
  }
  if (hasBrowser()) return true;
  console.error(
    'No Chromium is installed. On Debian: apt-get install chromium. ' +
      'Elsewhere install Chromium or Chrome and name the program in the variable CHROMIUM.',
  );
  return false;
}

if (!isNodeSupported()) {
  console.error(`Node 22.12 or later is needed, or 20.19 or a later 20; this is ${process.version}.`);
  process.exit(1);
}
if (!arePackagesInstalled() && !installPackages()) process.exit(1);
if (process.argv.includes('--browser') && !installBrowser()) process.exit(1);
