import type { CardGroupData } from '../../src/cards/model/card-group-data';
import { writeCardGroupRowData } from '../../src/cards/model/group-text';
import { areaNumbersIn } from '../../src/player/record-areas';
import { type Plain, pbMsg } from '../../src/protocol/messages';
import { Client } from './client';
import type { SessionServer } from './servers';

const { EnMid } = pbMsg;

/** Identifies the gift in the link that the player opens to receive it. */
type GiftId = string;

/**
 * Another player on the same server, who sends gifts to the bot's player. No game runs for a
 * friend. Its record only contains what it gives away.
 */
export class Friend {
  private constructor(private readonly client: Client) {}

  /** Creates a new player who joins through the link of the player `uid`. */
  static async invitedBy(uid: string, server: SessionServer): Promise<Friend> {
    const client = new Client(server, { inviteUid: uid });
    await client.registerPlayer();
    return new Friend(client);
  }

  /** Returns undefined if the server refuses the gift, for example after the end of the season. */
  async giveCard(cardId: string, group: CardGroupData): Promise<GiftId | undefined> {
    const data = writeCardGroupRowData({
      cardStateList: group.cardDatas.map(() => 1),
      cardCountList: group.cardDatas.map(() => 2),
    });
    const albums = [{ matchId: group.matchId, cardGroupDatas: [{ groupId: group.id, data }] }];
    const saveData = saveOf({
      cardData: group.isMatchGroup() ? { matchDatas: albums } : { mainDatas: albums },
    });
    const request = pbMsg.NcGiveCard.create({ cardId, saveData });
    return (await this.client.request(EnMid.MID_NC_GIVE_CARD, request, pbMsg.NsGiveCard))?.recordId;
  }

  async giveJigsawPiece(point: number, activityId: string): Promise<GiftId | undefined> {
    const jigsawData = { activityId, blocks: [{ point, value: 1 }] };
    const saveData = saveOf({ activityData: { jigsawData } });
    const gift = { activityId: Number(activityId), jigsawId: point, saveData };
    const request = pbMsg.NcGiveJigsaw.create(gift);
    return (await this.client.request(EnMid.MID_NC_GIVE_JIGSAW, request, pbMsg.NsGiveJigsaw))
      ?.recordId;
  }
}

const saveOf = (data: Plain<pbMsg.UserData>) =>
  pbMsg.NcUserSaveData.fromObject({ data, version: 1, validData: areaNumbersIn(data) });
