import { pbMsg } from '../../protocol/messages';
import type { CardMatchType, CopyCount, TextKey } from './card-define';
import type { CardGroupData } from './card-group-data';
import { compareIds, parseCardGroupRowData } from './group-text';

/** A part of the collection that contains groups: a chapter of the main album, or a season. */
export class CardMatchData {
  readonly groupDatas: CardGroupData[] = [];
  hadJoin = false;
  isSettled = false;
  /** The run of the season in which the cards were collected; empty in older records. */
  activityId = '';
  /** Saved groups that the current tables lack. They are kept as they were saved. */
  private unknownGroups: readonly pbMsg.CardGroupData[] = [];

  constructor(
    readonly matchId: string,
    readonly matchType: CardMatchType,
  ) {}

  /** Text key of the season's name. Only seasons have one, not the chapters of the main album. */
  get name(): TextKey {
    return `card_season_${this.matchId}`;
  }
  getSortCardDatas(): CardGroupData[] {
    return sortGroups(this.groupDatas);
  }
  /** Returns how many cards the player has, including spare copies. */
  getCollectedCardCount(): CopyCount {
    return this.groupDatas.reduce((sum, group) => sum + group.getCollectedCardCount(), 0);
  }
  collectedGroupCount(): number {
    return this.groupDatas.filter((group) => group.isComplete()).length;
  }
  countRedundantCardSalePrice(): number {
    return this.groupDatas.reduce((sum, group) => sum + group.countRedundantCardSalePrice(), 0);
  }
  /** Returns the energy of new cards that the player hasn't claimed. */
  unclaimedEnergy(): number {
    const cards = this.groupDatas.flatMap(({ cardDatas }) => cardDatas);
    return cards.reduce((sum, card) => sum + (card.canReward() ? card.powerReward : 0), 0);
  }

  setJoin(activityId = this.activityId): void {
    this.hadJoin = true;
    this.activityId = activityId;
  }
  setSettled(): void {
    this.isSettled = true;
  }
  /** Settles all groups at the end of the season. One copy of each card stays. */
  reduceRedundantCard(): void {
    for (const group of this.groupDatas) group.reduceRedundantCard();
  }
  /** Resets the season as if the player had never taken part. */
  clean(): void {
    this.deserialization();
  }

  serialization(): pbMsg.CardMatchData {
    return pbMsg.CardMatchData.create({
      matchId: this.matchId,
      cardGroupDatas: [
        ...this.groupDatas.map((group) => group.serialization()),
        ...this.unknownGroups,
      ],
      isSettle: this.isSettled,
      hadJoin: this.hadJoin,
      activityId: this.activityId,
    });
  }

  deserialization(saved?: pbMsg.CardMatchData): void {
    this.hadJoin = saved?.hadJoin ?? false;
    this.isSettled = saved?.isSettle ?? false;
    this.activityId = saved?.activityId ?? '';
    const texts = new Map(saved?.cardGroupDatas.map((group) => [group.groupId, group]));
    for (const group of this.groupDatas) {
      group.deserialization(parseCardGroupRowData(texts.get(group.id)?.data));
      texts.delete(group.id);
    }
    this.unknownGroups = [...texts.values()];
  }
}

export const sortGroups = (groups: readonly CardGroupData[]): CardGroupData[] =>
  [...groups].sort((a, b) => a.sortWeight() - b.sortWeight() || compareIds(a, b));
