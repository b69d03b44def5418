import { PlayerManager } from '../../player/player-manager';
import { PlayerPrefs } from '../../player/player-prefs';
import { pbMsg } from '../../protocol/messages';
import { isOwnPlayer, isOwnUserId } from '../common/match/own-racer';

const LAST_SHOWN = 'candy_match_data';

export type CandyRoom = pbMsg.CandyAdventureRoom;

export interface CandyRacer
  extends Pick<pbMsg.Rank, 'userId' | 'systemAvatar' | 'avatarUrl' | 'avatarBox'> {
  readonly userName: string;
  /** Number of the racer's colour, from 1. It stays the same for the whole race. */
  readonly color: number;
  rankId: number;
  /** Number of the room that the racer has reached. */
  value: number;
  /** Number of rooms whose big reward the racer has got. */
  flag: number;
}

export interface Snapshot {
  readonly list: CandyRoom[];
  readonly rankList: CandyRacer[];
}

interface Shown extends Snapshot {
  readonly race: string;
}

/** The rooms and the four racers, as the server last reported them. */
export class MatchRoomData implements Snapshot {
  /** Sorted by room number. */
  list: CandyRoom[] = [];
  /** Sorted by place, best first. */
  rankList: CandyRacer[] = [];

  /** `race` returns a text that is different for each race. */
  constructor(private readonly race: () => string) {}

  get ownRacer(): CandyRacer | undefined {
    return this.rankList.find(isOwnPlayer);
  }

  get heldRooms(): CandyRoom[] {
    return this.list.filter(({ occupyUser }) => isOwnUserId(occupyUser));
  }

  /**
   * The rooms and racers that the map showed last, so that the racers can walk on from there. Empty
   * if the saved data is damaged, or belongs to an earlier race that the player has finished on
   * another device.
   */
  get lastMatchData(): Snapshot {
    try {
      const { race, list, rankList } = JSON.parse(PlayerPrefs.getString(LAST_SHOWN, '')) as Shown;
      const rooms = list.map((room) => pbMsg.CandyAdventureRoom.create(room));
      if (race === this.race()) return { list: rooms, rankList: rankList.filter(Boolean) };
    } catch {}
    return { list: [], rankList: [] };
  }

  saveLastShown(): void {
    const { list, rankList } = this;
    PlayerPrefs.setString(LAST_SHOWN, JSON.stringify({ race: this.race(), list, rankList }));
  }

  clearRoomsAndRacers(): void {
    this.list = [];
    this.rankList = [];
  }

  /** Continues with the data that the map showed last, until the server is reached. */
  restoreLastShown(): void {
    ({ list: this.list, rankList: this.rankList } = this.lastMatchData);
  }

  room(roomId: number): CandyRoom | undefined {
    return this.list.find((room) => room.roomId === roomId);
  }

  racer(userId: string): CandyRacer | undefined {
    return this.rankList.find((racer) => racer.userId === userId);
  }

  setRooms(rooms: readonly CandyRoom[]): void {
    this.list = rooms.toSorted((a, b) => a.roomId - b.roomId);
    this.countRoomsPerRacer();
  }

  setRanks(ranks: readonly pbMsg.Rank[]): void {
    // If the server was restored from a backup, the player may have other opponents now. In that
    // case, all racers get new colours.
    const isSameField = ranks.every(({ userId }) => this.racer(userId));
    this.rankList = ranks
      .map(({ rankId, userId, value, nickName, systemAvatar, avatarUrl, avatarBox }, index) => ({
        userId,
        userName: nickName,
        systemAvatar,
        avatarUrl,
        avatarBox,
        color: (isSameField && this.racer(userId)?.color) || index + 1,
        rankId,
        value,
        flag: 0,
      }))
      .sort((a, b) => a.rankId - b.rankId);
    this.countRoomsPerRacer();
  }

  markRoomAsOwn(roomId: number): void {
    const room = this.room(roomId);
    if (room) room.occupyUser = PlayerManager.instance.userData.userId;
    this.countRoomsPerRacer();
  }

  /**
   * Moves the player to this room and updates all places. Racers in the same room keep their order.
   */
  moveOwnRacerTo(roomId: number): void {
    const { ownRacer, rankList } = this;
    if (!ownRacer) return;
    ownRacer.value = roomId;
    rankList.sort((a, b) => b.value - a.value);
    for (const [index, racer] of rankList.entries()) racer.rankId = index + 1;
  }

  private countRoomsPerRacer(): void {
    for (const racer of this.rankList) {
      racer.flag = this.list.filter(({ occupyUser }) => occupyUser === racer.userId).length;
    }
  }
}
