import { raceMail } from '../../../content/inbox';
import { type MessageClass, pbMsg } from '../../../src/protocol/messages';
import type { Run } from '../../calendar';
import { type Context, forPlayer, type PlayerContext, type Route } from '../../messages/feature';
import type { Player, SavedAreas } from '../../messages/player';
import { Refusal } from '../../messages/refusal';
import { Documents } from '../../store/documents';
import { addRewards } from '../give';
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

/** A player's latest match in one race. It stays, marked as paid, until the next one is joined. */
interface Entry {
  /** As it was then: the player may come back when nobody else remembers it. */
  readonly run: Run;
  /** The player's when it formed; the rivals' levels lie around it. */
  readonly level: number;
  readonly match: MatchState;
}

const entries = new Documents<Entry>('race');

/** One player in one run of a race, for the time of a request. */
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

  /** Stores what `work` changed. What an earlier run still owes the player is mailed first. */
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
    racer.setEntry(entry?.run.activityId === runId ? entry : null);
    const result = await work(racer);
    racer.storeIfChanged();
    return result;
  }

  static erase(race: Race, { transaction }: Context, uid: string): void {
    entries.remove(transaction, entryId(race, { uid }));
  }

  /**
   * Mails the unclaimed prizes of a run that is no longer shown, or makes room for a later one. Returns
   * the entry of a run that goes on. Only a save may tell how the last match has ended, and that of a
   * second phone may come weeks late: the match is kept until a later run, and what is missing is mailed.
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
    // One that the calendar has forgotten is over, though it may have been closed before its time.
    const run = calendar.runById(entry.run.activityId);
    const isFollowed = later !== undefined && later.activityId > entry.run.activityId;
    if (run && now < run.endShowTime && !isFollowed) return entry;
    const { isPaid, mailed } = entry.match;
    const isNews = save && race.readProgress(save)?.runId === entry.run.activityId;
    // Every save comes by here.
    if (!isFollowed && (isPaid || (mailed && !isNews))) return null;
    const racer = new Racer(race, context, player, run ?? entry.run);
    racer.setEntry(entry);
    if (save) racer.takeScore(save);
    await racer.mailPrizes();
    if (isFollowed) entries.remove(transaction, entryId(race, player));
    else racer.storeIfChanged();
    return null;
  }

  /** The match that is joined and not paid yet; it may still be forming. */
  get unpaidMatch(): Match | null {
    return this.latest?.state.isPaid ? null : this.latest;
  }

  /** The last one that was joined, paid or not. */
  get lastMatch(): Match | null {
    return this.latest;
  }

  /** Matches paid in this run, which is also the number of the joined or the next one. */
  get round(): number {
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

  /** The joined match, or else a new one. */
  async joinMatch(): Promise<Match> {
    if (this.unpaidMatch) return this.unpaidMatch;
    if (this.isRunClosed) throw new Refusal(EnCode.CODE_ACTIVITY_END);
    return this.createMatch(this.round, this.context.now);
  }

  /** Refuses unless the player is in a match that has started. */
  requireStarted(match = this.unpaidMatch): Match {
    if (!match) throw new Refusal(EnCode.CODE_ACTIVITY_NOT_JOIN);
    if (!match.hasStarted) throw new Refusal(EnCode.CODE_ACTIVITY_MATCH);
    return match;
  }

  /**
   * Takes the player's score from a record, if that is about the joined match. What it shows as won or
   * lost stays so: a store that was restored from a backup may have other rivals in that match.
   */
  takeScore(areas: SavedAreas): void {
    const progress = this.race.readProgress(areas);
    if (progress?.runId !== this.run.activityId || progress.round !== this.round) return;
    const { unpaidMatch: match } = this;
    match?.raiseScore(progress.score, progress.scoredAt);
    if (progress.isWon !== undefined && !match?.isOver) match?.end(progress.isWon);
  }

  /**
   * A store that was restored from a backup lacks the matches since then. The player goes on with the
   * one that the record is in, among other rivals.
   */
  async restoreLostMatch(areas: SavedAreas): Promise<void> {
    const progress = this.race.readProgress(areas);
    if (progress?.runId !== this.run.activityId || !this.lacksMatch(progress)) return;
    const { round, score, isUnderWay } = progress;
    const begun = Math.min(this.context.now, this.run.endTime) - MATCHMAKING_SECONDS.most;
    const match = await this.createMatch(isUnderWay ? round : round - 1, begun);
    match.raiseScore(isUnderWay ? score : match.state.goal);
    match.state.isPaid = !isUnderWay;
  }

  /** Takes over the save that a request brings, and returns the whole record. */
  async storeSave(
    context: PlayerContext,
    save: pbMsg.NcUserSaveData | null,
  ): Promise<pbMsg.UserData> {
    storeUpload(context, save);
    const record = await this.player.readRecord();
    this.takeScore(record);
    return record;
  }

  /** Pays the joined match into the record, once: when it is over, or the run has closed. */
  async claimPrizes(
    context: PlayerContext,
    save: pbMsg.NcUserSaveData | null,
  ): Promise<{ match: Match; change: pbMsg.UserDataChange }> {
    const saved = this.race.readProgress(await this.storeSave(context, save));
    // A game that missed the reply to its claim still has the number of the paid match.
    const isBehind = saved?.runId === this.run.activityId && saved.round < this.round;
    if (isBehind || this.latest?.state.isPaid) throw new Refusal(EnCode.CODE_GOT_REWARD);
    const match = this.requireStarted();
    const rewards = match.isOver || this.isRunClosed ? this.unmailedRewards(match) : null;
    if (!rewards || (!match.isOver && rewards.length === 0)) {
      throw new Refusal(EnCode.CODE_INVALID_REWARD);
    }
    match.state.isPaid = true;
    return { match, change: await addRewards(context, rewards) };
  }

  /** Ends the joined match without a claim. */
  async leaveMatch(): Promise<void> {
    await this.mailPrizes();
    if (this.unpaidMatch) this.unpaidMatch.state.isPaid = true;
  }

  userIdOf(match: Match, seat: number): string {
    const rival = match.state.rivals[seat - 1];
    return rival ? botFace(rival.seed, 1).userId : this.player.uid;
  }

  /** These seats with their faces and scores, best first. */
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

  /** A race as the ranking request returns it. */
  async ranking(match: Match): Promise<pbMsg.NsGetActivityRank> {
    const rankList = await this.listRanks(match);
    const selfRank = match.playerPlace();
    return pbMsg.NsGetActivityRank.create({ rankList, selfRank, selfValue: match.state.score });
  }

  private async createMatch(round: number, time: number): Promise<Match> {
    const { tables, random } = this.context;
    const match = createMatchState(this.race, { tables, random, round, rating: this.rating }, time);
    const level = (await this.loadFace())?.level ?? 1;
    this.entry = { run: this.run, level, match };
    this.latest = this.matchOf(match);
    return this.latest;
  }

  private lacksMatch({ round, isUnderWay }: Progress): boolean {
    if (isUnderWay) return round > this.round || (round === this.round && !this.unpaidMatch);
    return round > this.round + Number(this.race.canBeLeft ?? false);
  }

  private async mailPrizes(): Promise<void> {
    const match = this.unpaidMatch;
    if (!match) return;
    const rewards = this.unmailedRewards(match);
    const { round, mailed = [] } = match.state;
    const id = `${this.run.activityId}-${round}${mailed.length > 0 ? `-${mailed.length}` : ''}`;
    if (rewards.length > 0) {
      await sendMail(this.context, this.player.uid, { ...raceMail, id, rewards });
    }
    match.state.mailed = [...mailed, ...rewards];
  }

  /** Without what was mailed for the match already. */
  private unmailedRewards(match: Match): pbMsg.RewardItem[] {
    const { tables } = this.context;
    const earned = this.race.prizes(match).flatMap((id) => rewardsOfProps(tables, id));
    return subtractRewards(earned, match.state.mailed ?? []);
  }

  private async loadFace() {
    return (await competitors.getIfIntact(this.context.transaction, this.player.uid))?.face;
  }

  private setEntry(entry: Entry | null): void {
    this.entry = entry;
    this.stored = JSON.stringify(entry);
    this.latest = entry && this.matchOf(entry.match);
  }

  /** The rivals stop at the close. What the player scored before it may be saved later. */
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

/** Handles a request that names a run of the race. */
export function racerRoute<T extends { activityId: number }>(
  race: Race,
  type: MessageClass<T>,
  handle: (racer: Racer, request: T, context: PlayerContext) => Promise<readonly object[]>,
): Route {
  return forPlayer(type, (context, request) =>
    Racer.withRacer(race, context, context.player, request.activityId, (racer) =>
      handle(racer, request, context),
    ),
  );
}
