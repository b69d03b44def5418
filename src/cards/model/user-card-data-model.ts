import { MaincardModel, SeasoncardModel } from '../../config/models';
import { RandomGenerator } from '../../core/random-generator';
import { createAreaClass } from '../../player/record-model';
import { pbMsg } from '../../protocol/messages';
import { CardData } from './card-data';
import { CardGroupData } from './card-group-data';
import { CardHelper, type CardRow } from './card-helper';
import { CardMatchData } from './card-match-data';
import { compareIds } from './group-text';

/**
 * The player's cards. It contains every card in the tables, but the save has only counts and
 * states. Use the maps: the inherited `mainDatas` and `matchDatas` contain what was loaded, and
 * only serve to keep chapters and seasons that the current tables lack.
 */
export class UserCardDataModel extends createAreaClass(pbMsg.UserCardData) {
  readonly cardDataMap = new Map<string, CardData>();
  readonly groupDataMap = new Map<string, CardGroupData>();
  readonly mainDataMap = new Map<string, CardMatchData>();
  readonly matchDataMap = new Map<string, CardMatchData>();
  readonly areaDataMap = new Map<string, CardMatchData>();

  /** The player's luck in wish merges, from 0 to 100. */
  get luckNumber(): number {
    return this.luckNum;
  }
  set luckNumber(luck: number) {
    this.luckNum = luck;
  }

  updateCardBoxSeed(): void {
    this.cardBoxSeed = RandomGenerator.updateSeed(this.cardBoxSeed) || 1;
  }

  /** Resets these seasons as if the player had never taken part. */
  cleanCardMatchDatas(seasonIdsToReset: readonly string[]): void {
    for (const id of seasonIdsToReset) this.matchDataMap.get(id)?.clean();
  }

  /**
   * Adds settled seasons that the server knows and this record lacks. Returns how many there were.
   */
  addMissingSeasons(seasonsFromServer: readonly pbMsg.CardMatchData[]): number {
    const unknown = seasonsFromServer.filter(
      ({ matchId, isSettle }) => isSettle && this.matchDataMap.get(matchId)?.hadJoin === false,
    );
    for (const season of unknown) this.matchDataMap.get(season.matchId)?.deserialization(season);
    return unknown.length;
  }

  /**
   * Applies gifts of cards that the server has processed although their replies were lost: adds or
   * removes the copies of each card, and counts the gifts towards today's limits.
   */
  override repeatServerChanges(
    sent: pbMsg.UserCardData | null,
    theirs: pbMsg.UserCardData | null,
  ): void {
    for (const counter of ['shareNumber', 'receiveNumber'] as const) {
      this[counter] += Math.max(0, (theirs?.[counter] ?? 0) - (sent?.[counter] ?? 0));
    }
    const before = new UserCardDataModel().deserialization(sent).cardDataMap;
    for (const [id, { count }] of new UserCardDataModel().deserialization(theirs).cardDataMap) {
      const change = count - (before.get(id)?.count ?? 0);
      if (change > 0) this.cardDataMap.get(id)?.addCount(change);
      else this.cardDataMap.get(id)?.reduceCount(-change);
    }
  }

  override serialization(): pbMsg.UserCardData {
    const seasons = [...this.matchDataMap.values()].filter((one) => one.hadJoin || one.isSettled);
    return pbMsg.UserCardData.create({
      mainDatas: [
        ...[...this.mainDataMap.values()].map((area) => area.serialization()),
        ...this.mainDatas.filter(({ matchId }) => !this.mainDataMap.has(matchId)),
      ],
      matchDatas: [
        ...seasons.map((area) => area.serialization()),
        ...this.matchDatas.filter(({ matchId }) => !this.matchDataMap.has(matchId)),
      ],
      matchId: this.matchId,
      cardCollect: this.cardCollect,
      cardBoxSeed: this.cardBoxSeed,
      hadGuide: this.hadGuide,
      shareNumber: this.shareNumber,
      receiveNumber: this.receiveNumber,
      videoChestBuyNumber: this.videoChestBuyNumber,
      videoChestByDiamondNumber: this.videoChestByDiamondNumber,
      mergeRecords: this.mergeRecords,
      luckNum: this.luckNum,
    });
  }

  override deserialization(saved: pbMsg.UserCardData | null | undefined): this {
    super.deserialization(saved);
    this.cardBoxSeed ||= RandomGenerator.generateSeed() || 1;
    this.buildAlbum(MaincardModel.modelsArray, this.mainDataMap);
    this.mainDatas = moveToCurrentChapters(this.mainDatas, this.mainDataMap);
    this.buildAlbum(SeasoncardModel.modelsArray, this.matchDataMap);
    readAreas(this.mainDatas, this.mainDataMap);
    readAreas(this.matchDatas, this.matchDataMap);
    for (const { matchId } of this.matchDatas) this.matchDataMap.get(matchId)?.setJoin();
    return this;
  }

  private buildAlbum(rows: readonly CardRow[], areas: Map<string, CardMatchData>): void {
    for (const { id, groupId } of [...rows].sort(compareIds)) {
      const group = this.groupDataMap.get(groupId) ?? this.addGroup(groupId, areas);
      if (!group) continue;
      const card = new CardData(id);
      group.cardDatas.push(card);
      this.cardDataMap.set(id, card);
    }
  }

  /**
   * Creates a group and adds it to its chapter or season. Returns undefined for a group without a
   * table row. Its cards are left out, because they have no album.
   */
  private addGroup(groupId: string, areas: Map<string, CardMatchData>): CardGroupData | undefined {
    const row = CardHelper.getCardGroupConfigData(groupId);
    if (!row) return undefined;
    const area = areas.get(row.matchId) ?? new CardMatchData(row.matchId, row.groupType);
    areas.set(area.matchId, area);
    this.areaDataMap.set(area.matchId, area);
    const group = new CardGroupData(groupId);
    group.index = area.groupDatas.push(group) - 1;
    this.groupDataMap.set(groupId, group);
    return group;
  }
}

function readAreas(saved: readonly pbMsg.CardMatchData[], areas: Map<string, CardMatchData>): void {
  for (const [id, area] of areas) area.deserialization(saved.find(({ matchId }) => matchId === id));
}

/**
 * Moves each saved group to the chapter that contains it in the current tables, because a release
 * may divide the groups differently.
 */
function moveToCurrentChapters(
  saved: readonly pbMsg.CardMatchData[],
  chapters: ReadonlyMap<string, CardMatchData>,
): pbMsg.CardMatchData[] {
  const present = new Map(
    [...chapters].flatMap(([id, { groupDatas }]) => groupDatas.map((group) => [group.id, id])),
  );
  const groups = saved.flatMap(({ matchId, cardGroupDatas }) =>
    cardGroupDatas.map((group) => ({ group, matchId: present.get(group.groupId) ?? matchId })),
  );
  const ids = new Set([...saved, ...groups].map(({ matchId }) => matchId));
  return [...ids].map((matchId) => {
    const cardGroupDatas = groups
      .filter((one) => one.matchId === matchId)
      .map(({ group }) => group);
    const chapter = saved.find((one) => one.matchId === matchId);
    return pbMsg.CardMatchData.create({ ...chapter, matchId, cardGroupDatas });
  });
}
