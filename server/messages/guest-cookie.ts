import type { IncomingMessage, OutgoingHttpHeaders } from 'node:http';
import { DAY } from '../../src/core/calendar-time';
import { pbMsg } from '../../src/protocol/messages';
import { DefaultBaseURL } from '../../src/protocol/network-defines';

const { EnMid } = pbMsg;

/**
 * A browser's own copy of a guest's login. Some browsers delete all that a page has stored when it
 * was not visited for a week, but not the cookies of its server.
 */
export interface GuestCookie {
  readonly uid: string;
  /** The recovery token. */
  readonly token: string;
}

const YEAR = 365 * DAY;

export function readGuestCookie(request: IncomingMessage): GuestCookie | null {
  if (!isFromOwnPage(request)) return null;
  const [, uid, token] = /\bguest=(\d+)\.(\w+)/.exec(request.headers.cookie ?? '') ?? [];
  return uid && token ? { uid, token } : null;
}

/** The header with which the browser remembers the guest of this reply, or forgets him. */
export function guestCookieHeader(
  request: IncomingMessage,
  { bodies }: pbMsg.NsMessage,
): OutgoingHttpHeaders {
  const value = bodies.map(cookieValueAfter).find((one) => one !== null) ?? null;
  if (value === null || !isFromOwnPage(request)) return {};
  const age = value ? YEAR : 0;
  const secure = request.headers.origin?.startsWith('https:') ? '; Secure' : '';
  return {
    'Set-Cookie': `guest=${value}; Path=${DefaultBaseURL}; Max-Age=${age}; HttpOnly; SameSite=Strict${secure}`,
  };
}

/** Empty once the account is deleted; null for a body that changes nothing. */
function cookieValueAfter({ mid, body }: pbMsg.NsBody): string | null {
  if (mid === EnMid.MID_NS_ACCOUNT_UNREGISTER) return '';
  if (mid !== EnMid.MID_NS_USER_LOGIN) return null;
  const { uid, openId, recoveryToken } = pbMsg.NsUserLogin.decode(body);
  // Who has an account at a channel comes back by that.
  return openId ? null : `${uid}.${recoveryToken}`;
}

/**
 * Other pages may send messages too. They must neither log a player in by his cookie nor leave him
 * that of another.
 */
function isFromOwnPage({ headers }: IncomingMessage): boolean {
  const site = headers['sec-fetch-site'];
  if (site) return site === 'same-origin';
  // Older browsers tell only where the page is from.
  return headers.origin?.replace(/^https?:\/\//, '') === headers.host;
}
