import { randomBytes } from 'node:crypto';
import { DAY } from '../../src/core/calendar-time';
import { pbMsg } from '../../src/protocol/messages';
import { limits } from '../limits';
import type { Context, PlayerContext } from '../messages/feature';
import { Refusal } from '../messages/refusal';
import { Documents } from '../store/documents';
import { competitors } from './ranks/competitor';

const { EnCode, EnJigsawExchangeType } = pbMsg;

/**
 * Length of a player's list of given gifts, and of the list of taken ones. Gifts that nobody has
 * taken yet stay on the list even beyond this length.
 */
const LISTED = limits.giftsPerDay;
/** Selects one of a player's two lists: the gifts that they gave, or the gifts that they took. */
type Direction = pbMsg.EnJigsawExchangeType;
const DIRECTIONS = 2;
const RECORD_ID = /^[\w|]{1,64}$/;

/** The giver or taker of a gift, with the data that they had at that time. */
export interface Party {
  readonly uid: string;
  readonly nickName: string;
  readonly level: number;
  readonly time: number;
}

export interface GiftRecord {
  readonly recordId: string;
  /** Id of the card or puzzle piece. */
  readonly itemId: string;
  /**
   * Id of the live event's run (the period in which it is open) in which the gift can be taken; 0
   * if it can be taken at any time.
   */
  readonly activityId: number;
  readonly giver: Party;
  readonly taker?: Party;
}

/** Gifts that players send to others by link. Each gift can be taken once, but not by its giver. */
export class GiftBook {
  private readonly gifts: Documents<GiftRecord>;
  /** Record ids of the gifts that each player has given or taken, the newest first. */
  private readonly lists: Documents<string[]>;

  /** A record id consists of 16 random characters, the separator, and the gift's `activityId`. */
  constructor(
    kind: string,
    private readonly separator = '',
  ) {
    this.gifts = new Documents(kind);
    this.lists = new Documents(`${kind}-lists`);
  }

  /**
   * Creates a gift and returns its record id. The caller must take the item from the giver in the
   * same transaction.
   */
  async createGift(context: PlayerContext, itemId: string, activityId: number): Promise<string> {
    const direction = EnJigsawExchangeType.JIGSAW_EXCHANGE_GIVE;
    // The game itself has a limit as well, but it counts the gifts in the player's record, which a
    // player can manipulate.
    const firstOfDay = (await this.listedGifts(context, direction))[limits.giftsPerDay - 1];
    if (firstOfDay && firstOfDay.giver.time > context.now - DAY)
      throw new Refusal(EnCode.CODE_FAIL);
    const recordId = `${randomBytes(8).toString('hex')}${this.separator}${activityId}`;
    const giver = await createParty(context);
    this.gifts.put(context.transaction, recordId, { recordId, itemId, activityId, giver });
    await this.addToRecentGifts(context, direction, recordId);
    return recordId;
  }

  /**
   * Marks a gift as taken by the player. The caller must give the item to the player in the same
   * transaction. If it refuses the request instead, the gift can still be taken.
   */
  async markTaken(context: PlayerContext, recordId: string): Promise<GiftRecord> {
    const gift = await this.requireGift(context, recordId);
    if (gift.taker) throw new Refusal(EnCode.CODE_GOT_REWARD);
    if (gift.giver.uid === context.player.uid) throw new Refusal(EnCode.CODE_INVALID_REWARD);
    this.gifts.put(context.transaction, recordId, { ...gift, taker: await createParty(context) });
    await this.addToRecentGifts(context, EnJigsawExchangeType.JIGSAW_EXCHANGE_RECEIVE, recordId);
    return gift;
  }

  /** Returns the gift with this id, and refuses the request if there is none. */
  async requireGift({ transaction }: PlayerContext, recordId: string): Promise<GiftRecord> {
    // Checked first, because the id comes from a link and becomes part of a stored key.
    const gift = RECORD_ID.test(recordId) ? await this.gifts.get(transaction, recordId) : null;
    if (!gift) throw new Refusal(EnCode.CODE_INVALID_PARAM);
    return gift;
  }

  /**
   * Returns the gifts that the player has given or taken, the newest first, each with the other
   * player's data.
   */
  async list(context: PlayerContext, direction: Direction) {
    const isGiver = direction === EnJigsawExchangeType.JIGSAW_EXCHANGE_GIVE;
    const gifts = await this.listedGifts(context, direction);
    return gifts.map(({ recordId, itemId, activityId, giver, taker }) => {
      const { uid = '', nickName = '', level = 0 } = (isGiver ? taker : giver) ?? {};
      const recordTime = (taker ?? giver).time;
      const row = { recordId, exchangeType: direction, uid, nickName, level, recordTime };
      return { itemId, activityId, row };
    });
  }

  private async listedGifts(context: PlayerContext, direction: Direction): Promise<GiftRecord[]> {
    const ids = await this.lists.get(context.transaction, `${context.player.uid}-${direction}`);
    return Promise.all((ids ?? []).map((id) => this.requireGift(context, id)));
  }

  /**
   * Removes the player's own lists, and the player's name from all gifts in them. The gifts stay,
   * because they also belong to the lists of the other players.
   */
  async eraseNameAndLists({ transaction }: Context, uid: string): Promise<void> {
    const unnamed = (party: Party) => (party.uid === uid ? { ...party, nickName: '' } : party);
    for (const recordId of (await this.lists.list(transaction, `${uid}-`, DIRECTIONS)).flat()) {
      const gift = (await this.gifts.get(transaction, recordId)) as GiftRecord;
      const [giver, taker] = [unnamed(gift.giver), gift.taker && unnamed(gift.taker)];
      this.gifts.put(transaction, recordId, { ...gift, giver, taker });
    }
    await this.lists.removeAll(transaction, `${uid}-`);
  }

  private async addToRecentGifts(context: PlayerContext, direction: Direction, recordId: string) {
    const earlier = await this.listedGifts(context, direction);
    // Gifts that nobody has taken yet stay on the list, because it is the only place where the
    // player can send a gift's link again.
    const kept = earlier.filter(({ taker }, index) => index < LISTED - 1 || !taker);
    const ids = [recordId, ...kept.map((gift) => gift.recordId)].slice(0, limits.listedGifts);
    this.lists.put(context.transaction, `${context.player.uid}-${direction}`, ids);
  }
}

async function createParty({ player, transaction, now }: PlayerContext): Promise<Party> {
  const level = (await player.readRecord()).playerData?.level ?? 1;
  const nickName = (await competitors.getIfIntact(transaction, player.uid))?.face.nickName ?? '';
  return { uid: player.uid, nickName, level, time: now };
}
