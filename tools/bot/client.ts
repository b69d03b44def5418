import { areaNumbersIn } from '../../src/player/record-areas';
import { trailWithDeviceVersions } from '../../src/player/record-trail';
import { parseLogins } from '../../src/player/stored-login';
import { toBase64 } from '../../src/protocol/base64';
import { type MessageClass, pbMsg } from '../../src/protocol/messages';
import { NetworkConfiguration } from '../../src/protocol/network-configuration';
import { DefaultBaseURL } from '../../src/protocol/network-defines';
import { NetworkResponse } from '../../src/protocol/network-response';
import { NetworkSession } from '../../src/protocol/network-session';
import { decodeReply } from './exchange';
import type { SessionServer } from './servers';

const { EnMid } = pbMsg;

/** A player's id and tokens, as the text that a phone stores. */
type StoredLogin = string;

/**
 * Sends requests to the server without a game or a phone. So the faults that the bot causes in a
 * game or on a phone can't affect these requests.
 */
export class Client {
  private readonly session: NetworkSession;

  constructor(
    private readonly server: SessionServer,
    parameters: Readonly<Record<string, string>> = {},
  ) {
    this.session = new NetworkSession(new NetworkConfiguration(server.address + DefaultBaseURL));
    this.setParameters(parameters);
  }

  /** Sends the request that every game sends first. It needs no login. */
  async requestGameVersion(): Promise<void> {
    await this.send(EnMid.MID_NC_GAME_VERSION_CONFIG, null);
  }

  /** Creates a new player, and logs in as that player. */
  async registerPlayer(): Promise<StoredLogin> {
    return this.takeLogin(await this.send(EnMid.MID_NC_VISITOR_LOGIN, null));
  }

  /** Logs in as an existing player. Returns the player's record. */
  async logIn(login: StoredLogin): Promise<pbMsg.NsUserData> {
    const [known] = parseLogins(login);
    this.setParameters({ uid: known?.uid, token: known?.recoveryToken ?? known?.token });
    const reply = await this.send(EnMid.MID_NC_AUTO_LOGIN, null);
    this.takeLogin(reply);
    return reply.takeResponsePart(pbMsg.NsUserData)?.content ?? pbMsg.NsUserData.create();
  }

  /**
   * Uploads the whole record under this version, like a device on which the game is open while
   * nobody plays.
   */
  async save(record: pbMsg.UserData, version: number): Promise<void> {
    const { playerData, xyzData } = record;
    const before = { saved: playerData?.version ?? 0, trail: xyzData?.xyz ?? '' };
    const data = pbMsg.UserData.fromObject({
      ...record,
      playerData: { ...playerData, version },
      xyzData: { ...xyzData, xyz: trailWithDeviceVersions(before) },
      operationData: null,
    });
    const validData = areaNumbersIn(data);
    const save = pbMsg.NcUserSaveData.create({ data, version, validData });
    const reply = await this.send(EnMid.MID_NC_USER_SAVE_DATA, save);
    if (!reply.isSuccess) throw new Error(`The server refuses a save: ${reply.errorMessage()}.`);
  }

  async request<Reply extends object>(
    id: pbMsg.EnMid,
    body: object,
    replyClass: MessageClass<Reply>,
  ): Promise<Reply | undefined> {
    return (await this.send(id, body)).takeResponsePart(replyClass)?.content;
  }

  private takeLogin(reply: NetworkResponse): StoredLogin {
    const user = reply.takeResponsePart(pbMsg.NsUserLogin)?.content;
    if (!user) throw new Error(`The server refuses a login: ${reply.errorMessage()}.`);
    const { uid, token, recoveryToken } = user;
    this.setParameters({ uid, token });
    return JSON.stringify({ uid, token, recoveryToken });
  }

  private async send(id: pbMsg.EnMid, body: object | null): Promise<NetworkResponse> {
    const request = this.session.POST(id, body);
    request.encode();
    const { bytes } = await this.server.request({
      url: this.session.configuration.baseURL,
      method: 'POST',
      form: { data: toBase64(pbMsg.NcMessage.encode(request.msgRawData)) },
    });
    return NetworkResponse.parseMessage(id, decodeReply(bytes));
  }

  private setParameters(parameters: Readonly<Record<string, string | number | undefined>>): void {
    for (const [name, value] of Object.entries(parameters)) {
      this.session.configuration.addParamerter(name, value);
    }
  }
}
