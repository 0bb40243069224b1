import { existsSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';

// A lock is a file that names the process that holds it. With it, two builds at the same time don't paint the same
// pictures.

/** Time within which a process writes its name into a new lock, in milliseconds. */
const WRITING_MS = 1000;

/**
 * Tries to take a lock. Returns false while another process holds it. If that process has ended, removes its lock, so
 * that the next try succeeds.
 */
export function takeLock(path: string): boolean {
  try {
    writeFileSync(path, describeProcess(process.pid), { flag: 'wx' });
    return true;
  } catch (error) {
    // Other errors, such as a full disk, don't go away by waiting.
    if ((error as NodeJS.ErrnoException).code !== 'EEXIST') throw error;
  }
  if (!isHeld(path)) releaseLock(path);
  return false;
}

export function releaseLock(path: string): void {
  rmSync(path, { force: true });
}

function isHeld(path: string): boolean {
  try {
    const holder = readFileSync(path, 'utf8');
    if (holder) return isRunning(holder);
    // The file is empty for a moment before the process writes its name.
    return Date.now() - statSync(path).mtimeMs < WRITING_MS;
  } catch {
    // The lock has just been released. The next try will find out who has it.
    return true;
  }
}

/**
 * Id and start time of a process. The id alone isn't enough: in containers, another process soon gets the same. The start
 * time is empty on systems without `/proc`.
 */
function describeProcess(pid: number): string {
  const statFile = `/proc/${pid}/stat`;
  if (!existsSync(statFile)) return `${pid} `;
  // The fields follow the program's name, which is in brackets and may contain spaces.
  const fields = readFileSync(statFile, 'utf8').replace(/.*\) /s, '').split(' ');
  return `${pid} ${fields[19]}`;
}

/** Whether a process with this id and start time exists. */
function isRunning(description: string): boolean {
  const pid = Number.parseInt(description, 10);
  try {
    // Signal 0 only tests whether the process exists.
    process.kill(pid, 0);
  } catch {
    return false;
  }
  return description === describeProcess(pid);
}
