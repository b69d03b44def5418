/** A copy of the record, by what it says of itself. */
export interface Copy {
  /** The version of the last save that a game made in it. */
  readonly saved: number;
  /**
   * Whose play it holds, as "phone tablet:80": the phone saved last, and had taken over from the
   * tablet at version 80.
   */
  readonly trail: string;
}

/** More devices than a player has. */
const MOST_DEVICES = 8;

const split = (trail: string): string[] => trail.split(' ').filter(Boolean);

export const lastDevice = ({ trail }: Copy): string => split(trail)[0] ?? '';

/** The trail of that copy from the moment that this device saves into it. */
export function continueTrail(copy: Copy, device: string): string {
  const [last, ...earlier] = split(copy.trail);
  if (last === device) return copy.trail;
  const before = last ? [`${last}:${copy.saved}`, ...earlier] : [];
  const others = before.filter((one) => !one.startsWith(`${device}:`));
  return [device, ...others].slice(0, MOST_DEVICES).join(' ');
}

/**
 * Whether `includes` may deny that `part` is there because its device has dropped out of a long trail.
 * What drops out was taken over before all that is left.
 */
export function mayHaveForgotten({ trail }: Copy, part: Copy): boolean {
  const devices = split(trail);
  const [, oldest] = devices.at(-1)?.split(':') ?? [];
  return devices.length >= MOST_DEVICES && part.saved <= Number(oldest);
}

/** Whether all that was played in `part` is in `whole` too. */
export function includes(whole: Copy, part: Copy): boolean {
  const device = lastDevice(part);
  if (device === lastDevice(whole)) return whole.saved >= part.saved;
  const entry = split(whole.trail).find((one) => one.startsWith(`${device}:`));
  return Number(entry?.slice(device.length + 1) ?? 0) >= part.saved;
}
