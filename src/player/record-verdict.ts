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
  /**
   * Version of the server's copy. It is `saved`, or one more if the server has changed the record
   * since that save.
   */
  readonly version: number;
}

export type Verdict =
  /**
   * The device's copy stays. Either only this copy contains everything that was played, or
   * comparing what was played gives no winner and this copy's version isn't lower than the
   * server's.
   */
  | 'ahead'
  /**
   * The server's copy replaces the device's. Either only the server's copy contains everything that
   * was played, or both copies do and the server's has the higher version.
   */
  | 'behind'
  /**
   * The server's copy replaces the device's, because it has the higher version. The device's copy
   * must be backed up, because the server's copy lacks what was last played on the device.
   */
  | 'parted'
  /**
   * The device's copy stays. The server has handled its last request, but the reply was lost, so
   * the copy still gets the changes from that request.
   */
  | 'lost reply';

/** Decides what happens to the two copies of a record that meet when its player logs in. */
export function compareCopies(own: OwnCopy, server: ServerCopy): Verdict {
  const lacksTheirs = !containsPlayOf(own, server);
  // If the server has handled a request, its version is exactly one higher than that of the save in
  // the request.
  const hasAnswered =
    own.sent > 0 && server.saved === own.sent && server.version === own.sent + 1 && !lacksTheirs;
  if (hasAnswered && own.saved > own.sent) return 'lost reply';
  const lacksOwn = !containsPlayOf(server, own);
  // What was played is compared before the versions, because a version can also rise while a game
  // is merely left open.
  if (lacksOwn !== lacksTheirs) return lacksOwn ? 'ahead' : 'behind';
  if (own.saved >= server.version) return 'ahead';
  return lacksOwn ? 'parted' : 'behind';
}
