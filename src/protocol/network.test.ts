/*
 * Sends requests through a real session and checks the encoded bytes, the outcomes, the effects of
 * the response hooks and the rule for server addresses. A fake network stands in for the server:
 * it records what it gets in `sent` and answers with whatever the test has put into `reply`.
 * `beforeEach` builds the host, the session and its parameters anew, so a test only changes what
 * differs from a signed, successful exchange. Signatures are computed here with Node's own md5, so
 * they don't depend on the code under test.
 */
import { createHash } from 'node:crypto';
import { afterEach, beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest';
import { Logger } from '../core/logger';
import { setupFreshRules } from '../core/setup-rules';
import { TickManager } from '../core/tick-manager';
import { clock, type HttpReply, type HttpRequest, host, NetworkError, setHost } from '../engine';
import { NodeHost } from '../engine/host/node/node-host';
import { fromBase64, toBase64 } from './base64';
import { pbMsg } from './messages';
import { HTTPResult } from './network-defines';
import { NetworkManager } from './network-manager';
import type { NetworkRequest } from './network-request';
import { gameControl, type Tip, tipDialog } from './ports';
import { stateFromReplies } from './state-from-replies';

const { EnCode, EnMid } = pbMsg;
const save = EnMid.MID_NC_USER_SAVE_DATA;
const md5 = (text: string) => createHash('md5').update(text).digest('hex');

let sent: HttpRequest[];
/**
 * Returns the fields of a message, which the fake network completes and encodes, or a raw HTTP
 * reply, which it passes on untouched.
 */
let reply: (head: pbMsg.NcHead) => Partial<pbMsg.NsMessage> | HttpReply | Promise<HttpReply>;
let logged: string;

const readSent = (request = sent.at(-1)) =>
  pbMsg.NcMessage.decode(fromBase64(request?.form?.data ?? ''));
const parameters = () => NetworkManager.session.configuration;

beforeEach(() => {
  sent = [];
  logged = '';
  Logger.divert((_line, parts) => {
    logged += `${parts.map((part) => JSON.stringify(part)).join(' ')}\n`;
  });
  // The 999 milliseconds show that the head's time is rounded down: it must be 1700000000, and
  // rounding to the nearest second would give 1700000001.
  clock.wallTime = () => 1_700_000_000_999;
  setHost(
    new NodeHost({
      network: async (request) => {
        // Must come before `readSent()`, which reads the latest entry.
        sent.push(request);
        const head = readSent().head as pbMsg.NcHead;
        const result = await reply(head);
        if ('status' in result) return result;
        // The fields of `result` come last, so a test can replace the matching `msgId` with a
        // wrong one.
        const message = { msgId: head.msgId, ...result };
        return { status: 200, bytes: Buffer.from(toBase64(pbMsg.NsMessage.encode(message))) };
      },
    }),
  );
  // The new session has no parameters, so they are added again below. Registering the hooks before
  // each test doesn't double them, because a known hook is ignored.
  NetworkManager.setupDefaultBaseURL('/kesto/api/msg');
  NetworkManager.registerInterpolators();
  for (const [key, value] of Object.entries({ uid: '7', token: 'key', vPb: 500, vCode: 3 })) {
    parameters().addParamerter(key, value);
  }
  // The digit after the first 0 in the signed text is `sTime`. A reply without bodies counts as a
  // success, with code 0.
  reply = (head) => ({ sTime: 5, sign: md5(`05${head.uid}${head.msgId}key`) });
});
afterEach(() => {
  vi.restoreAllMocks();
  // `restoreAllMocks` doesn't undo this, because `wallTime` was replaced by a plain assignment.
  clock.wallTime = () => Date.now();
});

describe('a request', () => {
  const hex = (data: Uint8Array | string) => Buffer.from(data).toString('hex');

  test('is encoded byte by byte as the server expects it', async () => {
    parameters().addParamerter('channel', '');
    parameters().addParamerter('inviteUid', undefined);
    await NetworkManager.session.POST(save, { version: 300, validData: [] }).sendAsync();
    const msgId = readSent().head?.msgId as string;
    // `inviteUid` is undefined and must leave no bytes, unlike the empty `channel`. The id and the
    // signature have 32 characters each, hence the length 20 in hex before both.
    const head = [
      '1080e2cfaa06', // the time, in whole seconds
      '1803',
      `4201${hex('7')}`,
      '5200', // a text that is set, but empty
      `6220${hex(msgId)}`,
      `6a20${hex(md5(`17000000007${msgId}key`))}`,
      '70f403',
    ].join('');
    const body = '08bd50120310ac02';
    // Two hex digits make one byte. The head has 168 digits, so its length is 84, written as 54. A
    // length fits into a single byte only up to 127, so a longer head would need another
    // calculation here.
    const expected = `0a${(head.length / 2).toString(16)}${head}12${'08'}${body}`;
    expect(hex(fromBase64(sent[0]?.form?.data ?? ''))).toBe(expected);
    expect(sent[0]).toMatchObject({ url: '/kesto/api/msg', method: 'POST', silenceTimeout: 15 });
    expect(logged).not.toMatch(/key|sign/);
  });

  test.each([
    ['the token is empty', save, ''],
    ['it asks for the configuration', EnMid.MID_NC_GAME_CONFIG, 'key'],
  ])('has no signature when %s', async (_, id, token) => {
    parameters().addParamerter('token', token);
    await NetworkManager.session
      .POST(id)
      .sendAsync()
      .catch(() => {});
    // Whether the request succeeded doesn't matter here, so a rejection is dropped and only the
    // sent message is examined.
    expect(readSent()).toMatchObject({ body: { mid: id } });
    // Looks for a signature set on the head itself. An inherited default value wouldn't count.
    expect(Object.hasOwn(readSent().head as object, 'sign')).toBe(false);
  });

  test.each([
    ['an id that does not exist', 10999, undefined, "Cmd 10999 doesn't exist"],
    ['a body where none can be', EnMid.MID_NC_AUTO_LOGIN, {}, 'Cmd 10100 has no'],
    ['a body of wrong types', save, { version: 'x' }, 'NC_USER_SAVE_DATA verify failed: version'],
  ])('with %s fails without being sent', async (_, id, body, reason) => {
    const request = NetworkManager.session.POST(id, body);
    // All three mistakes lead to the same invalid request and the same error. Only the log tells
    // them apart.
    await expect(request.sendAsync()).rejects.toThrow('Request invalid.');
    expect(logged).toContain(reason);
    expect(sent).toEqual([]);
  });

  test('keeps its head when its body is encoded again, and repeats the same bytes after a failure', async () => {
    const body = pbMsg.NcUserSaveData.create({ version: 1 });
    const request = NetworkManager.session.POST(save, body);
    // A copy, because encoding works on the same head object and could otherwise change both sides
    // of the comparison.
    const framed = { ...request.msgRawData.head };
    body.version = 2;
    NetworkManager.session.reencode(request);
    const works = reply;
    reply = () => Promise.reject(new NetworkError('offline', ''));
    await expect(request.sendAsync()).rejects.toThrow('problem');
    // This change must not be sent. The bytes were made by `reencode` at version 2, and `send`
    // encodes only if there are none yet, so the retry repeats version 2.
    body.version = 3;
    reply = works;
    await request.sendAsync();
    expect(readSent().head).toMatchObject(framed);
    expect(pbMsg.NcUserSaveData.decode(readSent().body?.body as Uint8Array).version).toBe(2);
    expect(sent[1]?.form).toEqual(sent[0]?.form);
  });

  test('can be cancelled, and then ignores its reply', async () => {
    let respond = (_: HttpReply) => {};
    reply = () => new Promise((resolve) => (respond = resolve));
    const request = NetworkManager.session.POST(save);
    const outcome = request.sendAsync();
    // Works at once, because `send` marks the request as running before it first waits for
    // anything.
    request.cancel();
    await expect(outcome).rejects.toThrow('Request cancelled.');
    expect(sent[0]?.signal?.aborted).toBe(true);
    // Without the check for a cancelled run, this status would turn the result into a failure.
    respond({ status: 500, bytes: new Uint8Array() });
    await null;
    expect(request).toMatchObject({ result: HTTPResult.Cancel, error: null });
  });
});

describe('a reply', () => {
  const text = (status: number, body = '') => ({ status, bytes: Buffer.from(body) });
  const body = (mid: number, code = 0, errMsg = '') => pbMsg.NsBody.create({ mid, code, errMsg });
  const wrongSign = { sign: md5('').toUpperCase() };
  const error = '[MID_NC_USER_SAVE_DATA Error]: ';

  // The last column is the code in the kept response. It is undefined if no readable reply
  // arrived, and 0 if the reply was readable but foreign or wrongly signed. Status 199 and 400 lie
  // just outside the accepted range, while 399 is inside it, so that reply fails only when it is
  // decoded. The text of a refusal is the server's reason, else the name of the code, else its
  // number.
  test.each<[string, () => ReturnType<typeof reply>, string, number | undefined]>([
    ['with status 400', () => text(400), 'Response not valid.', undefined],
    ['with status 199', () => text(199), 'Response not valid.', undefined],
    ['that is a web page', () => text(200, '<html>'), 'Response not valid.', undefined],
    ['that is cut off', () => text(399, 'CgU='), 'Response not valid.', undefined],
    ['to another request', () => ({ msgId: 'x' }), error, 0],
    ['that is forged', () => wrongSign, error, 0],
    ['that refuses', () => ({ bodies: [body(save, 301)] }), `${error}CODE_INVALID_USER_DATA`, 301],
    ['that refuses with a reason', () => ({ bodies: [body(save, 97, 'Why')] }), `${error}Why`, 97],
    ['that refuses with an unknown code', () => ({ bodies: [body(save, 5)] }), `${error}Code 5`, 5],
    [
      'that never arrives',
      () => Promise.reject(new NetworkError('timeout', '')),
      'Request timeout.',
      undefined,
    ],
  ])('%s is a failure', async (_, respond, message, code) => {
    reply = respond;
    const request = NetworkManager.session.POST(save);
    await expect(request.sendAsync()).rejects.toThrow(message);
    expect(request.result).toBe(HTTPResult.Failure);
    expect(request.response?.errorCode).toBe(code);
  });

  test('contains parts that are found by class or by id, each with its own code', async () => {
    // Code 99 in the first body doesn't fail the request, because a refusal has a single body with
    // the request's own id. The second body is missing from the parts, as its id has no message
    // class.
    const bodies = [
      body(save, 99),
      body(EnMid.MID_NS_USER_SAVE_DATA),
      body(EnMid.MID_NS_USER_LOGIN),
      body(EnMid.MID_NS_SEARCH_HALLOWEEN, 1402),
    ];
    reply = () => ({ bodies });
    const request = NetworkManager.session.POST(EnMid.MID_NC_AUTO_LOGIN);
    const { response } = await request.sendAsync();
    expect(response?.contents.map(({ cmd }) => cmd)).toEqual([save, 20100, 20562]);
    const login = response?.takeResponsePart(pbMsg.NsUserLogin);
    expect(login?.content.uid).toBe('');
    expect(login).toBe(response?.takeResponsePart(EnMid.MID_NS_USER_LOGIN));
    expect(response?.takeResponseParts(pbMsg.NsUserLogin)).toEqual([login]);
    expect(response?.takeResponsePart(pbMsg.NsSearchFiveGroup)).toBeNull();
    expect(response?.takeResponsePart(pbMsg.NsSearchHalloween)?.isSuccess).toBe(false);
  });

  test('to a request from before a login is still trusted', async () => {
    reply = (head) => {
      // The request has kept the token `key` from its creation, and a reply signed with either the
      // old or the current token is accepted.
      parameters().addParamerter('token', 'new key');
      return { sign: md5(`00${head.uid}${head.msgId}key`) };
    };
    await expect(NetworkManager.session.POST(save).sendAsync()).resolves.toBeTruthy();
  });
});

describe('response hooks', () => {
  beforeEach(() => {
    setupFreshRules([]);
  });
  // Swallows failures, because the hooks also run after a refusal and the tests look at their
  // effects.
  const post = (): Promise<NetworkRequest | undefined> =>
    NetworkManager.session
      .POST(EnMid.MID_NC_AUTO_LOGIN)
      .sendAsync()
      .catch(() => undefined);
  // A single body with the request's own id makes this a refusal. The time 999 would show up in
  // the clock if a failed reply set it.
  const refuse = (code: number) => () => ({
    sTime: 999,
    bodies: [pbMsg.NsBody.create({ mid: EnMid.MID_NC_AUTO_LOGIN, code })],
  });

  test("set the clock and the server's switches before the caller continues, but not after a failure", async () => {
    const body = pbMsg.NsGameVersionConfig.encode({ enableIap: true });
    const switches = pbMsg.NsBody.create({ mid: EnMid.MID_NS_GAME_VERSION_CONFIG, body });
    // Starts as true, so that false below proves that the hook has copied the switch, which the
    // message leaves unset.
    stateFromReplies.hasFirstFree = true;
    reply = () => ({ sTime: 1_800_000_000, bodies: [switches] });
    // The request settles before the hooks run, but in the same synchronous step, so code after
    // `await` already sees their effects. A completion callback would run before them.
    await post();
    expect(TickManager.timestamp).toBe(1_800_000_000);
    expect(stateFromReplies).toMatchObject({ serverPayFlag: true, hasFirstFree: false });
    reply = refuse(EnCode.CODE_FAIL);
    await post();
    expect(TickManager.timestamp).toBe(1_800_000_000);
  });

  test("don't set the clock back if the request was sent before an absence", async () => {
    reply = () => {
      host().events.emit('hide');
      host().events.emit('show');
      // The clock is now 18000 seconds, or five hours, ahead of the time in the reply that is
      // still on its way.
      TickManager.syncTimestamp(1_800_018_000);
      return { sTime: 1_800_000_000 };
    };
    await post();
    expect(TickManager.timestamp).toBe(1_800_018_000);
  });

  test.each([
    [EnCode.CODE_SERVER_CLOSED, 'net_server_closed', 'exitGame'],
    [EnCode.CODE_CLIENT_NEED_HOT_UPDATE, 'net_game_update', 'restartGame'],
    [EnCode.CODE_DATA_VERIFY_FAIL, 'net_login_again', 'restartGame'],
  ] as const)(
    'show one dialog for code %i, even if several replies contain it',
    async (code, text, way) => {
      const tips: Tip[] = [];
      // Returns true, meaning that the dialog is shown. With false, the hook would forget the open
      // dialog and the second reply would show another.
      vi.spyOn(tipDialog, 'show').mockImplementation((tip) => tips.push(tip) > 0);
      const goOn = vi.spyOn(gameControl, way).mockImplementation(() => {});
      reply = refuse(code);
      await Promise.all([post(), post()]);
      expect(tips.map((tip) => tip.text)).toEqual([text]);
      tips[0]?.onPress();
      expect(goOn).toHaveBeenCalledOnce();
    },
  );
});

// An address without a scheme takes that of the page, so the fourth row ends up with plain http to
// another device. In the last row, `localhost:1` is a user name and password, and the real host
// follows the `@`. The pattern doesn't match it, because only a slash or the end may follow the
// port.
test.each([
  ['https://game.example/', '/kesto/api/msg', true],
  ['http://localhost:8080/', '/kesto/api/msg', true],
  ['http://192.168.1.7:8080/', '/kesto/api/msg', false],
  ['http://localhost:8080/', '//game.example/kesto/api/msg', false],
  ['https://game.example/', 'http://localhost:1@game.example/', false],
])('a page at %s may talk to %s: %s', (href, url, isAllowed) => {
  setHost(new NodeHost());
  vi.stubGlobal('location', { href });
  onTestFinished(() => void vi.unstubAllGlobals());
  const setUp = expect(() => NetworkManager.setupDefaultBaseURL(url));
  (isAllowed ? setUp.not : setUp).toThrow('https');
});
