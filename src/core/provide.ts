/**
 * Puts the real answers in the place of stand-ins: all of them at once, so that the compiler names the one that is
 * missing. Lower floors ask the stand-ins' object; whoever stands above provides what he knows.
 */
export function provide<T extends object>(standIns: T, answers: NoInfer<T>): void {
  Object.assign(standIns, answers);
}
