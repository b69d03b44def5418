import { randomBytes } from 'node:crypto';
import { DAY } from '../../src/core/calendar-time';
import { pbMsg } from '../../src/protocol/messages';
import { limits } from '../limits';
import type { Context, PlayerContext } from '../messages/feature';
import { Refusal } from '../messages/refusal';
import { Documents } from '../store/documents';
import { competitors } from './ranks/competitor';

const { EnCode, EnJigsawExchangeType } = pbMsg;

/** So many gifts of each direction are listed for a player, and more of those that still wait. */
const LISTED = limits.giftsPerDay;
/** Given and taken. */
const DIRECTIONS = 2;
const RECORD_ID = /^[\w|]{1,64}$/;

/** A player as they were when they gave or took. */
export interface Party {
  readonly uid: string;
  readonly nickName: string;
  readonly level: number;
  readonly time: number;
}

export interface GiftRecord {
  readonly recordId: string;
  /** The card, or the piece. */
  readonly itemId: string;
  /** The run in which it can be taken; 0 for any time. */
  readonly activityId: number;
  readonly giver: Party;
  readonly taker?: Party;
}

/** Gifts that travel by link. Each is taken once, and never by its giver. */
export class GiftBook {
  private readonly gifts: Documents<GiftRecord>;
  /** Record ids by player and direction, the newest first. */
  private readonly lists: Documents<string[]>;

  /** A record id is 16 random characters, the separator, and the id of the run. */
  constructor(
    kind: string,
    private readonly separator = '',
  ) {
    this.gifts = new Documents(kind);
    this.lists = new Documents(`${kind}-lists`);
  }

  /** The caller takes the item from the giver, in the same transaction. Returns the record id. */
  async offer(context: PlayerContext, itemId: string, activityId: number): Promise<string> {
    const direction = EnJigsawExchangeType.JIGSAW_EXCHANGE_GIVE;
    // The game has a limit too, but counts in the record, which is the player's word.
    const firstOfDay = (await this.listedGifts(context, direction))[limits.giftsPerDay - 1];
    if (firstOfDay && firstOfDay.giver.time > context.now - DAY)
      throw new Refusal(EnCode.CODE_FAIL);
    const recordId = `${randomBytes(8).toString('hex')}${this.separator}${activityId}`;
    const giver = await createParty(context);
    this.gifts.put(context.transaction, recordId, { recordId, itemId, activityId, giver });
    await this.addToList(context, direction, recordId);
    return recordId;
  }

  /** The caller gives the item to the player, or refuses and so leaves the gift where it was. */
  async take(context: PlayerContext, recordId: string): Promise<GiftRecord> {
    const gift = await this.requireGift(context, recordId);
    if (gift.taker) throw new Refusal(EnCode.CODE_GOT_REWARD);
    if (gift.giver.uid === context.player.uid) throw new Refusal(EnCode.CODE_INVALID_REWARD);
    this.gifts.put(context.transaction, recordId, { ...gift, taker: await createParty(context) });
    await this.addToList(context, EnJigsawExchangeType.JIGSAW_EXCHANGE_RECEIVE, recordId);
    return gift;
  }

  /** Refuses an id that no gift has. */
  async requireGift({ transaction }: PlayerContext, recordId: string): Promise<GiftRecord> {
    // The id comes from a link and becomes a part of a key.
    const gift = RECORD_ID.test(recordId) ? await this.gifts.get(transaction, recordId) : null;
    if (!gift) throw new Refusal(EnCode.CODE_INVALID_PARAM);
    return gift;
  }

  /** What the player gave, or took, the newest first: each with who is on its other side. */
  async list(context: PlayerContext, direction: number) {
    const isGiver = direction === EnJigsawExchangeType.JIGSAW_EXCHANGE_GIVE;
    const gifts = await this.listedGifts(context, direction);
    return gifts.map(({ recordId, itemId, activityId, giver, taker }) => {
      const { uid = '', nickName = '', level = 0 } = (isGiver ? taker : giver) ?? {};
      const recordTime = (taker ?? giver).time;
      const row = { recordId, exchangeType: direction, uid, nickName, level, recordTime };
      return { itemId, activityId, row };
    });
  }

  private async listedGifts(context: PlayerContext, direction: number): Promise<GiftRecord[]> {
    const ids = await this.lists.get(context.transaction, `${context.player.uid}-${direction}`);
    return Promise.all((ids ?? []).map((id) => this.requireGift(context, id)));
  }

  /** The gifts stay, for those on their other side; the player's name goes. */
  async erase({ transaction }: Context, uid: string): Promise<void> {
    const unnamed = (party: Party) => (party.uid === uid ? { ...party, nickName: '' } : party);
    for (const recordId of (await this.lists.list(transaction, `${uid}-`, DIRECTIONS)).flat()) {
      const gift = (await this.gifts.get(transaction, recordId)) as GiftRecord;
      const [giver, taker] = [unnamed(gift.giver), gift.taker && unnamed(gift.taker)];
      this.gifts.put(transaction, recordId, { ...gift, giver, taker });
    }
    await this.lists.removeAll(transaction, `${uid}-`);
  }

  private async addToList(context: PlayerContext, direction: number, recordId: string) {
    const earlier = await this.listedGifts(context, direction);
    // The list is the only way to send a link again, so a gift that waits stays on it.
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
