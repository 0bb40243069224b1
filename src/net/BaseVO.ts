/** Base of records that the server's objects fill by field name. Fields start with a value that isn't null. */
export class BaseVO {
  parse(source: Record<string, unknown>): void {
    for (const [key, value] of Object.entries(source)) {
      const field = [key, key.toLowerCase()].find((name) => this.takes(name));
      // A value that is only worked out can't be set, and stays.
      if (field) Reflect.set(this, field, value);
    }
  }

  /** Own values and properties can be filled, never the object's workings. */
  private takes(name: string): boolean {
    if (name === '__proto__') return false;
    const value = (this as unknown as Record<string, unknown>)[name];
    if (value === undefined) return Object.hasOwn(this, name);
    return value !== null && typeof value !== 'function';
  }
}
