import type { pbMsg } from '../protocol/messages';

/**
 * Describes one copy of a player's record, such as the one on this device or the one on the server.
 * The copies are compared to find out which one contains more play.
 */
export interface Copy {
  /**
   * The copy's version when a device last saved it. If the server has changed the copy since then,
   * the copy's present version is higher.
   */
  readonly saved: number;
  /**
   * The devices on which this copy was played, the last one first. "phone tablet:80" means that the
   * phone took over from the tablet at version 80. If the first device has a version, too, as in
   * "phone:95 tablet:80", nobody has played since then. The copy may still have a higher version,
   * because of a change by the server or a game that was only left open.
   */
  readonly trail: string;
}

export const versionAndTrailOf = ({
  playerData,
  xyzData,
}: Partial<Pick<pbMsg.UserData, 'playerData' | 'xyzData'>>): Copy => ({
  saved: playerData?.version ?? 0,
  trail: xyzData?.xyz ?? '',
});

/** One device in a copy's trail, and the version of its last save that the copy contains. */
interface Entry {
  readonly device: string;
  readonly saved: number;
}

/** Maximum number of devices in a trail. No player has more. */
const MAX_DEVICES = 8;

/**
 * Splits a copy's trail into its devices. The device that saved last comes first. Its name is empty
 * in records from early builds.
 */
function parseTrail({ saved, trail }: Copy): [Entry, ...Entry[]] {
  const entries = trail.split(' ').map((entry) => {
    const [device = '', version = saved] = entry.split(':');
    return { device, saved: Number(version) };
  });
  return entries as [Entry, ...Entry[]];
}

const formatEntries = (entries: readonly Entry[]): string[] =>
  entries.map(({ device, saved }) => `${device}:${saved}`);

/**
 * Returns the trail (see `Copy`) to save if the player has done nothing new since the last save.
 * Every device in it gets a version: "phone tablet:80" becomes "phone:95 tablet:80" if the last
 * save was version 95.
 */
export const trailWithDeviceVersions = (copy: Copy): string =>
  formatEntries(parseTrail(copy)).join(' ');

/**
 * Returns the trail (see `Copy`) to save after somebody has played on in this copy on `device`.
 * That device comes first: "phone tablet:80" becomes "tablet phone:95" if the last save was version
 * 95.
 */
export function trailWithDevice(copy: Copy, device: string): string {
  const others = parseTrail(copy).filter((one) => one.device && one.device !== device);
  return [device, ...formatEntries(others)].slice(0, MAX_DEVICES).join(' ');
}

/** Whether `whole` contains everything that was played in `part`. */
export function containsPlayOf(whole: Copy, part: Copy): boolean {
  const [last] = parseTrail(part);
  const held = parseTrail(whole).find(({ device }) => device === last.device);
  return (held?.saved ?? 0) >= last.saved;
}
