import type { pbMsg } from '../protocol/messages';

/** A copy of the record, by what it says of itself. */
export interface Copy {
  /** The version of the last save that a game made in it. */
  readonly saved: number;
  /**
   * Whose play it holds, as "phone tablet:80": the phone was played last, and had taken over from the
   * tablet at version 80. With a version also for the first one, nobody has played since: the server's own
   * change, or what came by itself in a game that lay open, may have given it a higher one.
   */
  readonly trail: string;
}

export const describeCopy = ({
  playerData,
  xyzData,
}: Partial<Pick<pbMsg.UserData, 'playerData' | 'xyzData'>>): Copy => ({
  saved: playerData?.version ?? 0,
  trail: xyzData?.xyz ?? '',
});

/** Of one device, the last save that a copy holds. */
interface Entry {
  readonly device: string;
  readonly saved: number;
}

/** More devices than a player has. */
const MOST_DEVICES = 8;

/** The device that saved last comes first; without a name in records of early builds. */
function parseTrail({ saved, trail }: Copy): [Entry, ...Entry[]] {
  const entries = trail.split(' ').map((entry) => {
    const [device = '', version = saved] = entry.split(':');
    return { device, saved: Number(version) };
  });
  return entries as [Entry, ...Entry[]];
}

const formatEntries = (entries: readonly Entry[]): string[] =>
  entries.map(({ device, saved }) => `${device}:${saved}`);

/** The trail of that copy when it is taken over, until somebody plays on in it. */
export const closeTrail = (copy: Copy): string => formatEntries(parseTrail(copy)).join(' ');

/** The trail of that copy from the moment that it is played on this device. */
export function continueTrail(copy: Copy, device: string): string {
  const others = parseTrail(copy).filter((one) => one.device && one.device !== device);
  return [device, ...formatEntries(others)].slice(0, MOST_DEVICES).join(' ');
}

/** Whether all that was played in `part` is in `whole` too. */
export function containsPlayOf(whole: Copy, part: Copy): boolean {
  const [last] = parseTrail(part);
  const held = parseTrail(whole).find(({ device }) => device === last.device);
  return (held?.saved ?? 0) >= last.saved;
}
