import type { CardGroupData } from '../../src/cards/model/card-group-data';
import { writeCardGroupRowData } from '../../src/cards/model/group-text';
import { DataKeys } from '../../src/player/record-areas';
import { toBase64 } from '../../src/protocol/base64';
import { type MessageClass, type Plain, pbMsg, pbVersion } from '../../src/protocol/messages';
import { NetworkConfiguration } from '../../src/protocol/network-configuration';
import { DefaultBaseURL } from '../../src/protocol/network-defines';
import { NetworkResponse } from '../../src/protocol/network-response';
import { NetworkSession } from '../../src/protocol/network-session';
import type { SessionServer } from './servers';

const { EnMid } = pbMsg;

/** Another player of the same server, with no game but a record that holds what is to be given. */
export class Friend {
  private readonly session: NetworkSession;

  private constructor(private readonly server: SessionServer) {
    this.session = new NetworkSession(new NetworkConfiguration(server.address + DefaultBaseURL));
  }

  /** A new player, who has followed the link of this one. */
  static async invitedBy(uid: string, server: SessionServer): Promise<Friend> {
    const friend = new Friend(server);
    const { configuration } = friend.session;
    configuration.addParamerter('vPb', pbVersion);
    configuration.addParamerter('inviteUid', uid);
    const login = await friend.ask(EnMid.MID_NC_VISITOR_LOGIN, null, pbMsg.NsUserLogin);
    configuration.addParamerter('uid', login?.uid);
    configuration.addParamerter('token', login?.token);
    return friend;
  }

  /** Returns the id of the gift; none when the server refuses, as after the end of a season. */
  async giveCard(cardId: string, group: CardGroupData): Promise<string | undefined> {
    const data = writeCardGroupRowData({
      cardStateList: group.cardDatas.map(() => 1),
      cardCountList: group.cardDatas.map(() => 2),
    });
    const albums = [{ matchId: group.matchId, cardGroupDatas: [{ groupId: group.id, data }] }];
    const saveData = saveOf('cardData', {
      cardData: group.isMatchGroup() ? { matchDatas: albums } : { mainDatas: albums },
    });
    const request = pbMsg.NcGiveCard.create({ cardId, saveData });
    return (await this.ask(EnMid.MID_NC_GIVE_CARD, request, pbMsg.NsGiveCard))?.recordId;
  }

  async givePiece(point: number, activityId: string): Promise<string | undefined> {
    const jigsawData = { activityId, blocks: [{ point, value: 1 }] };
    const saveData = saveOf('activityData', { activityData: { jigsawData } });
    const gift = { activityId: Number(activityId), jigsawId: point, saveData };
    const request = pbMsg.NcGiveJigsaw.create(gift);
    return (await this.ask(EnMid.MID_NC_GIVE_JIGSAW, request, pbMsg.NsGiveJigsaw))?.recordId;
  }

  /** Not through the player's phone: its faults and its books are none of the friend's. */
  private async ask<Reply extends object>(
    id: pbMsg.EnMid,
    body: object | null,
    replyClass: MessageClass<Reply>,
  ): Promise<Reply | undefined> {
    const request = this.session.POST(id, body);
    request.encode();
    const { bytes } = await this.server.request({
      url: this.session.configuration.baseURL,
      method: 'POST',
      form: { data: toBase64(pbMsg.NcMessage.encode(request.msgRawData)) },
    });
    const message = pbMsg.NsMessage.decode(Buffer.from(Buffer.from(bytes).toString(), 'base64'));
    return NetworkResponse.parseMessage(id, message).takeResponsePart(replyClass)?.content;
  }
}

const saveOf = (area: (typeof DataKeys)[number], data: Plain<pbMsg.UserData>) =>
  pbMsg.NcUserSaveData.fromObject({ data, version: 1, validData: [DataKeys.indexOf(area) + 1] });
