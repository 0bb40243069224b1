let counter = 0;

/** Makes names that nobody else has; each read is a new one. */
export class UNIQUEID {
  static readonly NOTY = 'global_noty_';

  static get EventMyself(): string {
    return `myself${++counter}`;
  }

  static get SCENE_NOTIFY_NEXT(): string {
    return `scene${++counter}`;
  }

  static get SKILL_NOTIFY_NEXT(): string {
    return `skill${++counter}`;
  }

  static get TASK_NOTIFY_NEXT(): string {
    return `task${++counter}`;
  }

  static get SettingNext(): string {
    return `SettingEvent${++counter}`;
  }

  static get NOTY_NEXT(): string {
    return `${UNIQUEID.NOTY}${++counter}`;
  }
}
