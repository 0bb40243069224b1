/** Passed to listeners of 'keydown' and 'keyup' on `Stage.root`. */
export class KeyInfo {
  constructor(
    readonly keyCode: number,
    readonly key: string,
    private readonly event?: KeyboardEvent,
  ) {}

  /** Whether the Command or Windows key is held. */
  get meta(): boolean {
    return this.event?.metaKey ?? false;
  }

  /** Keeps the browser from handling the key itself. */
  preventDefault(): void {
    this.event?.preventDefault();
  }
}
