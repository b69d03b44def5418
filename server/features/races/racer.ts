import { raceMail } from '../../../content/mails-and-codes';
import { type MessageClass, pbMsg } from '../../../src/protocol/messages';
import type { Run } from '../../calendar';
import { type Context, type PlayerContext, playerRoute, type Route } from '../../messages/feature';
import type { Player, SavedAreas } from '../../messages/player';
import { Refusal } from '../../messages/refusal';
import { Documents } from '../../store/documents';
import { giveRewards } from '../give';
import { sendMail } from '../mailboxes';
import { rewardsOfProps } from '../props';
import { botFace } from '../ranks/bots';
import { competitors } from '../ranks/competitor';
import { storeUpload } from '../save';
import {
  createMatchState,
  MATCHMAKING_SECONDS,
  Match,
  type MatchState,
  PLAYER_SEAT,
} from './match';
import type { Progress, Race } from './race';

const { EnCode } = pbMsg;

/**
 * A player's latest match in one race. It stays stored, marked as paid, until the player joins the
 * next match.
 */
interface Entry {
  /**
   * The run of the live event, that is, the period in which it was open. It is stored here as well,
   * because the player may return when the run book has forgotten it.
   */
  readonly run: Run;
  /** The player's level when the match was created. The rivals have similar levels. */
  readonly level: number;
  readonly match: MatchState;
}

const entries = new Documents<Entry>('race');

/** A player in one run of a race. It exists only while a request is handled. */
export class Racer {
  private entry: Entry | null = null;
  private latest: Match | null = null;
  private stored = '';

  private constructor(
    private readonly race: Race,
    private readonly context: Context,
    private readonly player: Player,
    readonly run: Run,
  ) {}

  /**
   * Calls `work` with the player's racer in this run, and stores what it has changed. Unclaimed
   * prizes of an earlier run are mailed first.
   */
  static async withRacer<T>(
    race: Race,
    context: Context,
    player: Player,
    runId: number,
    work: (racer: Racer) => T | Promise<T>,
  ): Promise<T> {
    const run = context.calendar.runById(runId);
    if (run?.type !== race.type) throw new Refusal(EnCode.CODE_ACTIVITY_NOT_FOUND);
    if (context.now < run.startTime) throw new Refusal(EnCode.CODE_ACTIVITY_NOT_OPEN);
    if (context.now >= run.endShowTime) throw new Refusal(EnCode.CODE_ACTIVITY_END);
    const racer = new Racer(race, context, player, run);
    const entry = await Racer.settleEarlierRun(race, context, player, { later: run });
    racer.initFrom(entry?.run.activityId === runId ? entry : null);
    const result = await work(racer);
    racer.storeIfChanged();
    return result;
  }

  static erase(race: Race, { transaction }: Context, uid: string): void {
    entries.remove(transaction, entryId(race, { uid }));
  }

  /**
   * Ends the stored match if its run is no longer shown, or if the run `later` replaces it: mails
   * the unclaimed prizes, and returns null. Otherwise returns the stored entry. An ended match
   * stays stored until a later run replaces it, because a save from a second phone may show weeks
   * later that the player has won more. The missing prizes are then mailed as well.
   */
  static async settleEarlierRun(
    race: Race,
    context: Context,
    player: Player,
    { later, save }: { readonly later?: Run; readonly save?: SavedAreas } = {},
  ): Promise<Entry | null> {
    const { transaction, calendar, now } = context;
    const entry = await entries.getIfIntact(transaction, entryId(race, player));
    if (!entry) return null;
    // If the calendar no longer knows the run, the run is over. `entry.run` may still have a later
    // end, because the run may have been closed early.
    const run = calendar.runById(entry.run.activityId);
    const isFollowed = later !== undefined && later.activityId > entry.run.activityId;
    if (run && now < run.endShowTime && !isFollowed) return entry;
    const { isPaid, mailed } = entry.match;
    const isNews = save && race.readProgress(save)?.runId === entry.run.activityId;
    // Stops here if nothing is left to do, because this code runs for every save.
    if (!isFollowed && (isPaid || (mailed && !isNews))) return null;
    const racer = new Racer(race, context, player, run ?? entry.run);
    racer.initFrom(entry);
    if (save) racer.updateMatchFromRecord(save);
    await racer.mailPrizes();
    if (isFollowed) entries.remove(transaction, entryId(race, player));
    else racer.storeIfChanged();
    return null;
  }

  /** The match that the player has joined and that isn't paid yet. It may not have started. */
  get currentMatch(): Match | null {
    return this.latest?.state.isPaid ? null : this.latest;
  }

  /** The latest match that the player has joined, paid or not. */
  get lastMatch(): Match | null {
    return this.latest;
  }

  /**
   * Only matches of this run count. They are numbered from 0, so this is also the number of the
   * match that the player is in, or else of the next one.
   */
  get settledMatchCount(): number {
    const state = this.latest?.state;
    return state ? state.round + Number(state.isPaid ?? false) : 0;
  }

  get rating(): number {
    const { latest, race } = this;
    if (!latest) return 0;
    return latest.state.isPaid && race.nextRating ? race.nextRating(latest) : latest.state.rating;
  }

  get isRunClosed(): boolean {
    return this.context.now >= this.run.endTime;
  }

  async joinMatch(): Promise<Match> {
    if (this.currentMatch) return this.currentMatch;
    if (this.isRunClosed) throw new Refusal(EnCode.CODE_ACTIVITY_END);
    return this.enterNewMatch(this.settledMatchCount, this.context.now);
  }

  requireStarted(match = this.currentMatch): Match {
    if (!match) throw new Refusal(EnCode.CODE_ACTIVITY_NOT_JOIN);
    if (!match.hasStarted) throw new Refusal(EnCode.CODE_ACTIVITY_MATCH);
    return match;
  }

  /**
   * Takes over the player's score from a record if it belongs to the joined match. If the record
   * shows the match as won or lost, that result counts: a store that was restored from a backup may
   * have other rivals in this match.
   */
  updateMatchFromRecord(areas: SavedAreas): void {
    const progress = this.race.readProgress(areas);
    if (progress?.runId !== this.run.activityId || progress.round !== this.settledMatchCount)
      return;
    const { currentMatch: match } = this;
    match?.raiseScoreAndCheckEnd(progress.score, progress.scoredAt);
    if (progress.isWon !== undefined && !match?.isOver) match?.end(progress.isWon);
  }

  /**
   * Creates the match that is in the record if the server doesn't know it, because the store was
   * restored from an older backup. The player continues this match against other rivals.
   */
  async restoreLostMatch(areas: SavedAreas): Promise<void> {
    const progress = this.race.readProgress(areas);
    if (progress?.runId !== this.run.activityId || !this.isUnknownMatch(progress)) return;
    const { round, score, isUnderWay } = progress;
    const begun = Math.min(this.context.now, this.run.endTime) - MATCHMAKING_SECONDS.most;
    const match = await this.enterNewMatch(isUnderWay ? round : round - 1, begun);
    match.raiseScoreAndCheckEnd(isUnderWay ? score : match.state.goal);
    match.state.isPaid = !isUnderWay;
  }

  /** Stores the save that came with the request, and returns the whole record. */
  async storeSave(
    context: PlayerContext,
    save: pbMsg.NcUserSaveData | null,
  ): Promise<pbMsg.UserData> {
    storeUpload(context, save);
    const record = await this.player.readRecord();
    this.updateMatchFromRecord(record);
    return record;
  }

  /**
   * Adds the prizes of the joined match to the record, but only once. The match or its run must be
   * over.
   */
  async claimPrizes(
    context: PlayerContext,
    save: pbMsg.NcUserSaveData | null,
  ): Promise<{ match: Match; change: pbMsg.UserDataChange }> {
    const saved = this.race.readProgress(await this.storeSave(context, save));
    // If the reply to a claim was lost, the game still names the match of that claim, whose prizes
    // were already paid.
    const isBehind = saved?.runId === this.run.activityId && saved.round < this.settledMatchCount;
    if (isBehind || this.latest?.state.isPaid) throw new Refusal(EnCode.CODE_GOT_REWARD);
    const match = this.requireStarted();
    const rewards = match.isOver || this.isRunClosed ? this.unmailedRewards(match) : null;
    if (!rewards || (!match.isOver && rewards.length === 0)) {
      throw new Refusal(EnCode.CODE_INVALID_REWARD);
    }
    match.state.isPaid = true;
    return { match, change: await giveRewards(context, rewards) };
  }

  async mailPrizesAndLeaveMatch(): Promise<void> {
    await this.mailPrizes();
    if (this.currentMatch) this.currentMatch.state.isPaid = true;
  }

  userIdOf(match: Match, seat: number): string {
    const rival = match.state.rivals[seat - 1];
    return rival ? botFace(rival.seed, 1).userId : this.player.uid;
  }

  /** Returns these seats with their names, pictures and scores, best first. */
  async listRanks(match: Match, seats = match.seats): Promise<pbMsg.Rank[]> {
    const { scores } = match;
    const own = seats.includes(PLAYER_SEAT) ? await this.loadFace() : null;
    return match.seatsByRank(seats).map((seat, index) => {
      const rival = match.state.rivals[seat - 1];
      const rank = rival
        ? botFace(rival.seed, (this.entry?.level ?? 1) - 2)
        : pbMsg.Rank.create({ ...own, userId: this.player.uid });
      return Object.assign(rank, { rankId: index + 1, value: scores[seat] ?? 0 });
    });
  }

  /**
   * Returns the standings of a match, in the type of message that the game also receives for other
   * rankings.
   */
  async ranking(match: Match): Promise<pbMsg.NsGetActivityRank> {
    const rankList = await this.listRanks(match);
    const selfRank = match.playerPlace();
    return pbMsg.NsGetActivityRank.create({ rankList, selfRank, selfValue: match.state.score });
  }

  private async enterNewMatch(round: number, time: number): Promise<Match> {
    const { tables, random } = this.context;
    const match = createMatchState(this.race, { tables, random, round, rating: this.rating }, time);
    const level = (await this.loadFace())?.level ?? 1;
    this.entry = { run: this.run, level, match };
    this.latest = this.matchOf(match);
    return this.latest;
  }

  private isUnknownMatch({ round, isUnderWay }: Progress): boolean {
    if (isUnderWay)
      return (
        round > this.settledMatchCount || (round === this.settledMatchCount && !this.currentMatch)
      );
    return round > this.settledMatchCount + Number(this.race.canBeLeft ?? false);
  }

  private async mailPrizes(): Promise<void> {
    const match = this.currentMatch;
    if (!match) return;
    const rewards = this.unmailedRewards(match);
    const { round, mailed = [] } = match.state;
    const id = `${this.run.activityId}-${round}${mailed.length > 0 ? `-${mailed.length}` : ''}`;
    if (rewards.length > 0) {
      await sendMail(this.context, this.player.uid, { ...raceMail, id, rewards });
    }
    match.state.mailed = [...mailed, ...rewards];
  }

  /**
   * Returns the rewards that the player has earned in the match, without those that were already
   * mailed.
   */
  private unmailedRewards(match: Match): pbMsg.RewardItem[] {
    const { tables } = this.context;
    const earned = this.race.earnedPrizePropsIds(match).flatMap((id) => rewardsOfProps(tables, id));
    return subtractRewards(earned, match.state.mailed ?? []);
  }

  private async loadFace() {
    return (await competitors.getIfIntact(this.context.transaction, this.player.uid))?.face;
  }

  private initFrom(storedEntry: Entry | null): void {
    this.entry = storedEntry;
    this.stored = JSON.stringify(storedEntry);
    this.latest = storedEntry && this.matchOf(storedEntry.match);
  }

  /**
   * Returns the match as it is now. After the end of the run, returns the match as it was at that
   * moment, because the rivals stop then. Points that the player scored before the end may still be
   * saved later.
   */
  private matchOf(state: MatchState): Match {
    const { tables, now } = this.context;
    return new Match(this.race, state, tables, Math.min(now, this.run.endTime));
  }

  private storeIfChanged(): void {
    if (!this.entry || JSON.stringify(this.entry) === this.stored) return;
    entries.put(this.context.transaction, entryId(this.race, this.player), this.entry);
  }
}

function subtractRewards(
  rewards: readonly pbMsg.RewardItem[],
  paid: readonly pbMsg.RewardItem[],
): pbMsg.RewardItem[] {
  const rest = paid.map((one) => ({ ...one }));
  return rewards.flatMap((reward) => {
    let { amount } = reward;
    for (const one of rest) {
      if (one.type !== reward.type || one.itemId !== reward.itemId) continue;
      const share = Math.min(one.amount, amount);
      one.amount -= share;
      amount -= share;
    }
    return amount > 0 ? [pbMsg.RewardItem.create({ ...reward, amount })] : [];
  });
}

const entryId = (race: Race, { uid }: Pick<Player, 'uid'>): string => `${uid}!${race.type}`;

/** Returns a route for requests that name a run of this race. */
export function racerRoute<T extends { activityId: number }>(
  race: Race,
  type: MessageClass<T>,
  handle: (racer: Racer, request: T, context: PlayerContext) => Promise<readonly object[]>,
): Route {
  return playerRoute(type, (context, request) =>
    Racer.withRacer(race, context, context.player, request.activityId, (racer) =>
      handle(racer, request, context),
    ),
  );
}
