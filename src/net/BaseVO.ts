/**
 * The base class of records that are filled from the server's JSON objects. Give every field a start value other than
 * null: fields that are null or are functions are never filled.
 */
export class BaseVO {
  /** Copies the values whose names are fields of this record. A name may also be written with capital letters. */
  parse(source: Record<string, unknown>): void {
    for (const [key, value] of Object.entries(source)) {
      const field = [key, key.toLowerCase()].find((name) => this.canFill(name));
      // Doesn't throw an error if the field is a getter without a setter.
      if (field) Reflect.set(this, field, value);
    }
  }

  private canFill(name: string): boolean {
    if (name === '__proto__') return false;
    const value = (this as unknown as Record<string, unknown>)[name];
    if (value === undefined) return Object.hasOwn(this, name);
    return value !== null && typeof value !== 'function';
  }
}
