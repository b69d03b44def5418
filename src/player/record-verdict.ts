import { type Copy, containsPlayOf } from './record-trail';

/** The copy on the device. */
export interface OwnCopy extends Copy {
  /**
   * Version that was sent with a request whose outcome isn't known. 0 if there is no such request.
   */
  readonly sent: number;
}

/** The copy that the server sends at a login. */
export interface ServerCopy extends Copy {
  /** One more than `saved` if the server has changed the record since. */
  readonly version: number;
}

export type Verdict =
  /**
   * The device's copy stays. Only it contains everything that was played, or else its version isn't
   * lower than the server's.
   */
  | 'ahead'
  /**
   * The server's copy replaces the device's. Only it contains everything that was played, or both
   * do and it has the higher version.
   */
  | 'behind'
  /**
   * The server's copy replaces the device's, because it has the higher version. But it lacks what
   * was played last on the device, so that must be backed up.
   */
  | 'parted'
  /**
   * The device's copy stays. It gets what the server changed for a request whose reply was lost.
   */
  | 'lost reply';

/** Decides what happens to the two copies of a record that meet when its player logs in. */
export function compareCopies(own: OwnCopy, server: ServerCopy): Verdict {
  const lacksTheirs = !containsPlayOf(own, server);
  // For a request, the server raises the version by exactly one, starting from the save in that
  // request.
  const hasAnswered =
    own.sent > 0 && server.saved === own.sent && server.version === own.sent + 1 && !lacksTheirs;
  if (hasAnswered && own.saved > own.sent) return 'lost reply';
  const lacksOwn = !containsPlayOf(server, own);
  // What was played counts before the version, because the version can also rise while a game is
  // only left open.
  if (lacksOwn !== lacksTheirs) return lacksOwn ? 'ahead' : 'behind';
  if (own.saved >= server.version) return 'ahead';
  return lacksOwn ? 'parted' : 'behind';
}
