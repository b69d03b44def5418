import { onTestFinished } from 'vitest';
import { type Hook, overrideSlot, type Slot } from './port';

/** For tests: sets members of a slot until the test ends, even if they have an owner. */
export function stubSlot<T extends object>(port: Slot<T>, values: Partial<NoInfer<T>>): void {
  onTestFinished(overrideSlot(port, values));
}

export function attachDuringTest<T>(port: Hook<T>, listener: NoInfer<T>): void {
  onTestFinished(port.attach(listener));
}
