import type { Layout, Values } from './layout';
import { getUnknownFields } from './unknown-fields';

/**
 * Marks the end of a message, so that its last field can't be mistaken for a field of the next
 * message.
 */
const END = Symbol();

/**
 * Detects whether a message differs from the previous one, in a fraction of the time that encoding
 * takes. It notices every change, but it may also report one when only the order of the fields has
 * changed.
 */
export class ChangeDetector {
  /**
   * The names, values and lengths in the previous message, in the order in which they were visited.
   */
  private readonly trail: unknown[] = [];
  private position = 0;
  private differs = false;

  constructor(private readonly layout: Layout) {}

  hasChanged(message: object): boolean {
    this.position = 0;
    this.differs = false;
    this.compareMessage(this.layout, message as Values);
    return this.differs;
  }

  private compareMessage(layout: Layout, message: Values): void {
    for (const name in message) {
      const value = message[name];
      this.compareNext(name);
      if (typeof value !== 'object' || value === null) {
        this.compareNext(value);
        continue;
      }
      // A model may contain objects that aren't fields of its message. Their contents are ignored.
      const field = layout.fields.byName.get(name);
      if (!field) {
        this.compareNext(null);
        continue;
      }
      if (!field.list) {
        this.compareDeeply(field.type, value);
        continue;
      }
      const list = value as unknown[];
      this.compareNext(field);
      this.compareNext(list.length);
      for (let index = 0; index < list.length; index++) this.compareDeeply(field.type, list[index]);
    }
    this.compareNext(getUnknownFields(message));
    this.compareNext(END);
  }

  private compareDeeply(type: Layout | string, value: unknown): void {
    if (typeof value !== 'object' || value === null) {
      this.compareNext(value);
    } else if (typeof type === 'object') {
      this.compareNext(type);
      this.compareMessage(type, value as Values);
    } else if (value instanceof Uint8Array) {
      this.compareNext(type);
      for (let index = 0; index < value.length; index++) this.compareNext(value[index]);
      this.compareNext(END);
    } else {
      this.compareNext(value);
    }
  }

  private compareNext(value: unknown): void {
    const position = this.position++;
    if (this.trail[position] === value && position < this.trail.length) return;
    this.trail[position] = value;
    this.differs = true;
  }
}
