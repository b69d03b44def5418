import type { IncomingMessage, OutgoingHttpHeaders } from 'node:http';
import { DAY } from '../../src/core/calendar-time';
import { pbMsg } from '../../src/protocol/messages';
import { DefaultBaseURL } from '../../src/protocol/network-defines';

const { EnMid } = pbMsg;

/**
 * A guest's login in a cookie. Some browsers delete everything that a page has stored if it wasn't
 * visited for a week, but they keep the cookies of its server.
 */
export interface GuestCookie {
  readonly uid: string;
  /** The recovery token of the player. */
  readonly token: string;
}

const YEAR = 365 * DAY;

export function readGuestCookie(request: IncomingMessage): GuestCookie | null {
  if (!isFromOwnPage(request)) return null;
  const [, uid, token] = /\bguest=(\d+)\.(\w+)/.exec(request.headers.cookie ?? '') ?? [];
  return uid && token ? { uid, token } : null;
}

/**
 * Returns the header that lets the browser remember the guest who logs in with this reply, or
 * forget a guest whose account was deleted.
 */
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

/**
 * Returns the new value of the cookie after this part of a reply: empty if the account was deleted,
 * null if nothing changes.
 */
function cookieValueAfter({ mid, body }: pbMsg.NsBody): string | null {
  if (mid === EnMid.MID_NS_ACCOUNT_UNREGISTER) return '';
  if (mid !== EnMid.MID_NS_USER_LOGIN) return null;
  const { uid, openId, recoveryToken } = pbMsg.NsUserLogin.decode(body);
  // Players with an account at a channel don't need the cookie to log in again.
  return openId ? null : `${uid}.${recoveryToken}`;
}

/**
 * Whether the request comes from the game's own page. Other pages can send messages too, but they
 * must neither log a player in with the cookie, nor replace the cookie with that of another player.
 */
function isFromOwnPage({ headers }: IncomingMessage): boolean {
  const site = headers['sec-fetch-site'];
  if (site) return site === 'same-origin';
  // Older browsers send only the origin of the page.
  return headers.origin?.replace(/^https?:\/\//, '') === headers.host;
}
