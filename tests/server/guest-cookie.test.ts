/*
 * Checks when the cookie alone may identify a guest. `sendFromPage` plays the browser: it posts a
 * message with the headers that describe the page, and keeps or drops the cookie according to the
 * reply. The game's session only builds the request here, except for the last login, which it
 * sends itself. The tests then compare the uids of logins that differ only in their page or their
 * cookie.
 */
import { expect, test } from 'vitest';
import { pbMsg } from '../../src/protocol/messages';
import { DefaultBaseURL } from '../../src/protocol/network-defines';
import type { NetworkRequest } from '../../src/protocol/network-request';
import { openSession, restart, sendAndGetErrorCode, server } from './harness';

const { EnCode, EnMid } = pbMsg;

/** How a browser describes the page that sends a request, and the cookie that it keeps. */
interface Browser {
  page: Readonly<Record<string, string>>;
  cookie?: string;
}

const ownPage = { 'Sec-Fetch-Site': 'same-origin' };

/** Sends a request as the browser's page does, and returns the first message of the reply. */
async function sendFromPage(browser: Browser, { msgRawData }: NetworkRequest): Promise<Uint8Array> {
  const data = Buffer.from(pbMsg.NcMessage.encode(msgRawData)).toString('base64');
  const headers = { ...browser.page, ...(browser.cookie && { Cookie: browser.cookie }) };
  const body = new URLSearchParams({ data });
  const url = server.address + DefaultBaseURL;
  const response = await fetch(url, { method: 'POST', headers, body });
  const [cookie] = response.headers.getSetCookie();
  // A reply without a cookie leaves the stored one alone, and `Max-Age=0` deletes it. Otherwise
  // only the part before the first semicolon is kept: `a=b; Path=/` becomes `a=b`, which is what a
  // browser sends back.
  if (cookie) browser.cookie = cookie.includes('Max-Age=0') ? undefined : cookie.split(';')[0];
  const text = Buffer.from(await response.text(), 'base64');
  return pbMsg.NsMessage.decode(text).bodies[0]!.body;
}

/** Logs in like a page that has stored nothing, so that only the cookie can identify the player. */
const logIn = async (browser: Browser): Promise<pbMsg.NsUserLogin> =>
  pbMsg.NsUserLogin.decode(
    await sendFromPage(browser, openSession().POST(EnMid.MID_NC_VISITOR_LOGIN)),
  );

test.each([
  ['browser', () => ownPage],
  ['older browser', () => ({ Origin: server.address })],
])(
  'the guest stays the same player after the %s has deleted everything but its cookies',
  async (_, pageOf) => {
    const page = pageOf();
    const browser: Browser = { page };
    const { uid } = await logIn(browser);
    await restart();
    expect(await logIn(browser)).toMatchObject({ uid, isNew: false });
    // The control: the same page without the cookie gets another player, so it was the cookie that
    // identified the guest above.
    expect((await logIn({ page })).uid).not.toBe(uid);
  },
);

test.each<Browser['page']>([
  { 'Sec-Fetch-Site': 'cross-site' },
  { 'Sec-Fetch-Site': 'same-site' },
  { Origin: 'https://elsewhere.example' },
  {},
])('a page of another site can neither use nor replace the cookie: %o', async (page) => {
  const browser: Browser = { page: ownPage };
  const { uid } = await logIn(browser);
  const { cookie } = browser;
  browser.page = page;
  // The cookie is sent along here, yet the login yields a different player.
  expect((await logIn(browser)).uid).not.toBe(uid);
  expect(browser.cookie).toBe(cookie);
});

test('neither the cookie nor the recovery token brings a deleted account back', async () => {
  const browser: Browser = { page: ownPage };
  const { uid, token, recoveryToken } = await logIn(browser);
  const { cookie } = browser;
  const device = openSession();
  device.configuration.addParamerter('uid', uid);
  device.configuration.addParamerter('token', token);
  // Sent through the browser rather than the session, so that the reply can delete the browser's
  // cookie.
  await sendFromPage(browser, device.POST(EnMid.MID_NC_ACCOUNT_UNREGISTER));
  expect(browser.cookie).toBeUndefined();
  // Uses the copy made before the deletion, as if the browser had ignored it. The old cookie leads
  // to a new account.
  expect(await logIn({ page: ownPage, cookie })).toMatchObject({ isNew: true });
  device.configuration.addParamerter('token', recoveryToken);
  expect(await sendAndGetErrorCode(device.POST(EnMid.MID_NC_AUTO_LOGIN))).toBe(
    EnCode.CODE_INVALID_USER,
  );
});
