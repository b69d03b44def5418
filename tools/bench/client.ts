import { randomBytes } from 'node:crypto';
import { Agent, type IncomingMessage, request } from 'node:http';
import { text } from 'node:stream/consumers';
import { createGunzip } from 'node:zlib';
import { signRequest } from '../../src/protocol/envelope';
import { pbMsg } from '../../src/protocol/messages';
import { DefaultBaseURL } from '../../src/protocol/network-defines';
import { pbVersion, release } from '../../src/protocol/release';

const { EnMid } = pbMsg;

export type Login = Pick<pbMsg.NsUserLogin, 'uid' | 'token'>;

/**
 * A client that does little more than save. It has to be fast, because it runs while the server is
 * measured.
 */
export class Client {
  constructor(
    private address: string,
    private login: Login = { uid: '', token: '' },
    /** Version of the record on the server. */
    private version = 0,
    private readonly agent = new Agent({ keepAlive: true }),
  ) {}

  /**
   * Sends all further requests to this address, for example to reach the server through a slow
   * connection.
   */
  useAddress(address: string): void {
    this.address = address;
  }

  async logIn(): Promise<this> {
    const id = this.login.uid ? EnMid.MID_NC_AUTO_LOGIN : EnMid.MID_NC_VISITOR_LOGIN;
    const [first] = await this.send(id);
    this.login = pbMsg.NsUserLogin.decode(first!.body);
    return this;
  }

  /** Saves an encoded record. Returns the milliseconds until the server has acknowledged it. */
  async save(record: Uint8Array, areas: number[] = [1, 3]): Promise<number> {
    const rest = pbMsg.NcUserSaveData.encode({ version: ++this.version, validData: areas });
    // The record is encoded already, and belongs in field 1 of the request. So it is written as the
    // bytes in field 2 of another message, and the number of the field is changed afterwards.
    const field = pbMsg.NcBody.encode({ body: record }).fill(0x0a, 0, 1);
    const form = this.encodeRequest(EnMid.MID_NC_USER_SAVE_DATA, Buffer.concat([field, rest]));
    // Clients that save at the same moment all encode their requests before the first one is sent.
    // The server's time must not include this work.
    await null;
    const start = performance.now();
    const reply = await this.post(form);
    const time = performance.now() - start;
    decodeReply(reply);
    return time;
  }

  async send(mid: number, body?: Uint8Array): Promise<pbMsg.NsBody[]> {
    return decodeReply(await this.post(this.encodeRequest(mid, body)));
  }

  private encodeRequest(mid: number, body?: Uint8Array): string {
    const { uid, token } = this.login;
    const cTime = Math.floor(Date.now() / 1000);
    const signed = { uid, cTime, msgId: randomBytes(16).toString('hex') };
    const head = { ...signed, vPb: pbVersion, vCode: release, sign: signRequest(signed, token) };
    const data = Buffer.from(pbMsg.NcMessage.encode({ head, body: { mid, body } }));
    return `data=${encodeURIComponent(data.toString('base64'))}`;
  }

  private post(form: string): Promise<string> {
    return new Promise((resolve, reject) => {
      const headers = { 'Accept-Encoding': 'gzip' };
      const options = { method: 'POST', agent: this.agent, headers };
      request(this.address + DefaultBaseURL, options, (response) => resolve(readText(response)))
        .once('error', reject)
        .end(form);
    });
  }
}

function decodeReply(reply: string): pbMsg.NsBody[] {
  const { bodies } = pbMsg.NsMessage.decode(Buffer.from(reply, 'base64'));
  if (bodies[0]?.code)
    throw new Error(`Refused by the server with code ${bodies[0].code}: ${bodies[0].errMsg}`);
  return bodies;
}

const readText = (response: IncomingMessage): Promise<string> =>
  text(response.headers['content-encoding'] ? response.pipe(createGunzip()) : response);
