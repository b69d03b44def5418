import { type Copy, containsPlayOf } from './record-trail';

/** The copy on the device. */
export interface OwnCopy extends Copy {
  /** The version that went out with a request whose outcome is not known; 0 when there is none. */
  readonly sent: number;
}

/** The copy that comes with a login. */
export interface ServerCopy extends Copy {
  /** One more than `saved` when the server has changed the record since. */
  readonly version: number;
}

export type Verdict =
  /** The device has all that was played, or else the higher version, or the same. Its copy stays. */
  | 'ahead'
  /** The server has all that was played, or the same and the higher version. Its copy takes the place. */
  | 'behind'
  /**
   * The server has the higher version and takes the place, but without what was played here last, which
   * must not be lost for good.
   */
  | 'parted'
  /** The device's copy stays, and gets what the server changed for a request that had no reply. */
  | 'lost reply';

/** What becomes of the two copies of a record that meet when its player logs in. */
export function compareCopies(own: OwnCopy, server: ServerCopy): Verdict {
  const lacksTheirs = !containsPlayOf(own, server);
  // For a request the server raises the version by exactly one, on top of the save that came along.
  const hasAnswered =
    own.sent > 0 && server.saved === own.sent && server.version === own.sent + 1 && !lacksTheirs;
  if (hasAnswered && own.saved > own.sent) return 'lost reply';
  const lacksOwn = !containsPlayOf(server, own);
  // What came by itself while a game lay open may have raised the version of either.
  if (lacksOwn !== lacksTheirs) return lacksOwn ? 'ahead' : 'behind';
  if (own.saved >= server.version) return 'ahead';
  return lacksOwn ? 'parted' : 'behind';
}
