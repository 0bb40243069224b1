/**
 * Replaces the functions of an object such as `notices` or `openFacts`. Lower layers call these functions, but only a
 * higher layer can do what they ask for. All functions are replaced at once, so the compiler reports a missing one.
 */
export function provide<T extends object>(placeholders: T, functions: NoInfer<T>): void {
  Object.assign(placeholders, functions);
}
