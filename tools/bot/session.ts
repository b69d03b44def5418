import { setImmediate } from 'node:timers/promises';
import type { ScheduleName } from '../../content/calendar';
import { Logger } from '../../src/core/logger';
import { Scope } from '../../src/core/port';
import { RandomGenerator } from '../../src/core/random-generator';
import { TickManager } from '../../src/core/tick-manager';
import { random } from '../../src/engine';
import { PlayerManager } from '../../src/player/player-manager';
import { ResourceType } from '../../src/player/resource-type';
import { fileFaults } from '../../tests/support/file-faults';
import { Account } from './account';
import { Auditor, TIME_PASSED } from './auditor';
import { BoardSnapshot, balanceOf } from './board-snapshot';
import type { Books } from './books';
import type { Driver } from './driver';
import { FaultInjector } from './fault-injector';
import { type FaultName, touchFaults, usualFaults } from './faults';
import type { Bot, BotFeature, Move } from './feature';
import { rapidTaps } from './features/thumb';
import { resourceName } from './ledger';
import { Operator } from './operator';
import { Phone } from './phone';
import { RulesDriver } from './rules-driver';
import { differences, savedRecord } from './saved-record';
import { DirectServer, ListeningServer, type SessionServer, sourceTables } from './servers';
import type { SettlementBook } from './settlements';
import { Tally } from './tally';
import { type Temperament, temperaments } from './temperaments';
import { World } from './world';

/** Seconds that a person takes for a tap or a drag. */
const SECONDS_PER_TOUCH = 1.2;
/**
 * Only with `hasQuickFinger`: the bot makes several common moves before any time passes. When a
 * person would have needed this many seconds for them, the time passes in one go.
 */
const QUICK_MOVES_SECONDS = 5;
/**
 * Shortest and longest time between two sittings, in hours. Together with the night, this makes
 * five to seven sittings a day.
 */
const HOURS_AWAY = [1.5, 4.5] as const;
const [MORNING, HOUR] = [8, 3600];
/** This machine's time zone, if the environment sets one. */
const HOME = process.env.TZ;
/** Longest break in days. After seven days, the game welcomes the player back. */
const LONGEST_BREAK = 10;
/**
 * How often the player looks for new energy after a rest before giving up. The game may need a
 * moment to add it.
 */
const MAX_LOOKS = 10;
/** Seconds after which a promise of the game counts as one that never settles. */
const MAX_WAIT = 1800;
/**
 * Seconds between two checks for open windows, while the bot waits until the server has accepted
 * the record.
 */
const WINDOW_LOOK_INTERVAL = 60;
/** Number of log lines that are reported when the bot finds a fault of the game. */
const MAX_LOG_LINES = 12;
const faultsAgainstEvents: ReadonlySet<FaultName> = new Set(['events', 'accounts']);
/**
 * Settings for sessions with faults: the smallest share of whims (allowed, but unnecessary moves)
 * among all moves, and the seconds of play after which the player gets a new phone.
 */
const UNDER_FAULTS = { whims: 0.06, newPhoneAfter: 600 };

export type RestReason = 'energy' | 'producers' | 'time';

export interface SessionOptions {
  readonly seed: number;
  /**
   * Faults around the game that the session simulates: none if this is omitted, and the usual ones
   * if it is `true`.
   */
  readonly faults?: boolean | readonly FaultName[];
  /** Makes several moves before any time passes. The game then saves and sends them together. */
  readonly hasQuickFinger?: boolean;
  /**
   * Whether the bot checks that there is a reason for every change of what the player owns. False
   * for runs that only measure the game's pace, and for tests that check the amounts themselves.
   * Logged errors and dead ends still end such a session.
   */
  readonly keepsBooks?: boolean;
  /** Live events that run from the first day on, in place of the regular calendar. */
  readonly events?: readonly ScheduleName[];
  readonly temperament?: Temperament;
  /** Class that plays the game. The default one follows only the game's rules, without a screen. */
  readonly driver?: new (
    session: Session,
  ) => Driver;
  readonly onMove?: (move: Move) => void;
  /** Called when the player puts the phone away to come back later. */
  readonly onRest?: (why: RestReason) => void;
}

/**
 * One player's time with the game, with a server of its own. Any fault of the game ends the
 * session.
 */
export class Session implements Bot {
  secondsPlayed = 0;
  readonly world = new World();
  readonly tally = new Tally();
  readonly scope = new Scope();
  readonly temperament: Temperament;
  readonly driver: Driver;
  readonly operator: Operator;
  readonly accounts: Account[] = [];
  readonly isPlaying = true;
  /** The phone in the player's hand, and the account that is played on it. */
  phone: Phone;
  account: Account;
  private readonly errors: string[] = [];
  /** The latest lines of the game's log. */
  private lastLines: readonly string[] = [];
  private readonly auditor: Auditor | null;
  private readonly random: RandomGenerator;
  private readonly faults: FaultInjector | null;
  /** Seconds that the latest moves have taken, but that haven't passed in the game yet. */
  private pendingSeconds = 0;
  /** The selected cell. Another tap would use its item. */
  private selected: object | undefined;
  private playedOnEarlierPhones = 0;
  private playedInEarlierSittings = 0;
  private readonly server: SessionServer;

  constructor(private readonly options: SessionOptions) {
    const {
      seed,
      faults,
      events,
      keepsBooks = true,
      temperament = temperaments.frugal,
      driver = RulesDriver,
    } = options;
    this.temperament = temperament;
    this.auditor = keepsBooks ? new Auditor(this) : null;
    this.random = new RandomGenerator(seed);
    this.server = serverFor(driver);
    this.operator = new Operator(this.server, this.world, seed, events);
    this.phone = this.createPhone();
    this.account = this.addAccount();
    this.driver = new driver(this);
    const usual = this.hasScreens ? touchFaults : usualFaults;
    const asked = faults === true ? usual : faults || null;
    // If the session should play certain live events, faults that would keep the player from them
    // are left out.
    const names = asked?.filter((name) => !events || !faultsAgainstEvents.has(name));
    this.faults = names
      ? new FaultInjector(this, names, new RandomGenerator(seed + 3_000_000))
      : null;
    const luck = new RandomGenerator(seed + 1_000_000);
    random.next = () => luck.random();
    Logger.divert((level, parts) => {
      const text = parts.map(String).join(' ');
      this.lastLines = [...this.lastLines.slice(1 - MAX_LOG_LINES), `  ${level}: ${text}`];
      if (level !== 'error' || this.driver.isDead) return;
      if (!this.faults?.isExpectedError(text)) this.errors.push(text);
    });
  }

  /**
   * Whether something may count as play although the player has made no move: a video or a purchase
   * can end late, and on a screen, some rewards are paid after an animation.
   */
  get mayActWithoutMove(): boolean {
    return this.faults !== null || this.hasScreens;
  }
  get settlements(): SettlementBook {
    return this.account.settlements;
  }
  get features(): readonly BotFeature[] {
    return this.account.features;
  }
  get books(): Books {
    return this.account.books;
  }

  /** Lets the game see the clock and the time zone of the phone in the player's hand. */
  applyPhoneClock(): void {
    const { clockError, timeZone } = this.phone;
    this.world.phoneClockError = clockError;
    if (timeZone ?? HOME) process.env.TZ = timeZone ?? HOME;
    else delete process.env.TZ;
  }

  createPhone(): Phone {
    const phone = new Phone(this.server, this.world);
    this.auditor?.listenTo(phone);
    return phone;
  }

  addAccount(): Account {
    const { temperament, options } = this;
    const whims = Math.max(temperament.whimShare, options.faults ? UNDER_FAULTS.whims : 0);
    const account = new Account(this, () => this.random.random() < whims);
    this.accounts.push(account);
    return account;
  }

  readonly pick = <T>(choices: readonly T[]): T | undefined =>
    choices[Math.floor(this.random.random() * choices.length)];

  async begin(): Promise<void> {
    await this.operator.restart();
    await this.faults?.runDueEvents();
    await this.startAndCheck('the first start');
  }

  async end(): Promise<void> {
    await this.driver.kill();
    this.scope.dispose();
    fileFaults.clear();
    this.world.stopFollowingClock();
    await this.server.stop();
  }

  async playUntil(isOver: () => boolean): Promise<void> {
    for (;;) {
      // `isOver` may look at the game, so the app must be running.
      if (this.driver.isDead) await this.restart('a restart');
      if (isOver()) return;
      await this.faults?.runDueEvents('playing');
      if (
        this.faults &&
        this.secondsPlayed - this.playedOnEarlierPhones > UNDER_FAULTS.newPhoneAfter
      ) {
        await this.checkMoveToNewPhone();
      }
      await this.passTimeUntilDone(this.driver.handleOpenWindows());
      // Without a screen, no audit is needed here, because nothing has happened since the previous
      // one.
      const mayDiffer = this.hasScreens || this.driver.isDead;
      if (mayDiffer && !(await this.auditOrRestart('a window'))) continue;
      const move = this.account.strategy.decide();
      // After the phone has slept, the game's clock may be late. Until the clock is right again,
      // the game refuses most purchases with diamonds, so the player waits for a second.
      if (move && TickManager.mayClockBeLate && costsDiamonds(move)) await this.passTimeAndAudit(1);
      else if (!move) await this.rest(this.requireReasonToRest());
      else if (this.hasSittingTimeLeft) await this.makeMove(move);
      else await this.rest('time');
    }
  }

  /** Continues on a new phone. The server must give it exactly the record that the old one had. */
  async checkMoveToNewPhone(): Promise<void> {
    this.playedOnEarlierPhones = this.secondsPlayed;
    this.phone.clearFaults();
    await this.uploadRecord();
    const before = savedRecord();
    await this.driver.kill();
    // The new phone keeps the old phone's id, because a record can only distinguish eight devices,
    // and no real player changes the phone as often as the bot.
    this.phone.resetToNewPhone({ keepsId: true });
    for (const { copies } of this.accounts) copies.forgetPhone(this.phone);
    await this.restart('a move to a new phone');
    const lost = differences(before, this.auditor?.recordFromLogin);
    if (lost.length > 0)
      this.fail(`The server has sent a different record to the new phone:\n${lost.join('\n')}`);
  }

  /** Puts the phone down, and continues on another one or with another account. */
  async switchTo(phone: Phone, account: Account, cause: string): Promise<void> {
    await this.closeApp();
    this.account.login = this.phone.login ?? this.account.login;
    this.phone = phone;
    this.account = account;
    if (account.login && !account.isLoggedInOn(phone)) phone.login = account.login;
    if (account.copies.wouldReuseVersion(phone)) phone.forgetDeviceId();
    this.applyPhoneClock();
    await this.restart(cause);
  }

  private async closeApp(): Promise<void> {
    this.driver.hide();
    await this.awaitRequests();
    await this.driver.kill();
  }

  /** Taps quickly at one point. `features/thumb.ts` says what these taps may change. */
  async tapRapidlyAndAudit(): Promise<void> {
    await this.driver.tapRapidly?.();
    this.tally.countMove(rapidTaps.name);
    await this.auditOrRestart('quick taps', rapidTaps);
    this.settlements.forgetUnexpected();
  }

  /** Closes the game, and opens it again after `seconds`. */
  async closeAndReopenAfter(seconds: number): Promise<void> {
    await this.uploadRecord();
    await this.driver.kill();
    await this.skipTime(seconds);
    await this.restart('a long absence');
  }

  /**
   * Ends the session, because the bot has found a fault of the game. The error also contains what
   * happened before.
   */
  fail(reason: string): never {
    const place = `Seed ${this.options.seed}, ${Math.round(this.secondsPlayed)} s played`;
    const story = this.faults ? [String(this.faults)] : [];
    const log = ['The end of the log:', ...this.lastLines];
    throw new Error([`${place}. ${reason}`, ...this.errors, ...story, ...log].join('\n'));
  }

  // ---- what the player does ----

  private async makeMove(move: Move): Promise<void> {
    // If the move needs another page, the player only goes there now, and then chooses a move
    // again, because much can happen on the way.
    if (await this.driver.changePageIfNeeded(move)) return;
    const fault = await this.faults?.maybeStrike(move);
    this.tally.countMove(move.name, fault);
    const loop = this.tally.findLoop();
    if (loop) this.fail(`The bot repeats "${loop}" without end.`);
    const isDone = await this.passTimeUntilDone(this.driver.perform(move));
    if (!(await this.auditOrRestart(`"${move.name}"`, isDone ? move : null)) || !isDone) return;
    const touches = move.grid && !move.to && move.grid !== this.selected ? 2 : 1;
    this.selected = move.to ?? move.grid;
    this.pendingSeconds += SECONDS_PER_TOUCH * touches + (move.watchSeconds ?? 0);
    const mayGoOn = this.options.hasQuickFinger && !fault && !this.tally.isRareMove(move.name);
    if (!mayGoOn || this.pendingSeconds >= QUICK_MOVES_SECONDS) await this.passPendingTime();
    this.options.onMove?.(move);
  }

  /** Puts the phone away for some hours, for the night, or for a break of several days. */
  private async rest(why: RestReason): Promise<void> {
    await this.passPendingTime();
    this.playedInEarlierSittings = this.secondsPlayed;
    this.tally.events.add(`a rest for ${why}`, 1);
    this.options.onRest?.(why);
    const [least, most] = HOURS_AWAY;
    let seconds = (least + (most - least) * this.random.random()) * HOUR;
    const hour = (this.world.hourOfDay + seconds / HOUR) % 24;
    if (hour < MORNING) seconds += (MORNING - hour) * HOUR;
    const isNight = this.world.hourOfDay + seconds / HOUR > 24;
    const { breakShare } = this.temperament;
    const isBreak = isNight && breakShare > 0 && this.random.random() < breakShare;
    if (isBreak) seconds += Math.ceil(this.random.random() * LONGEST_BREAK) * 24 * HOUR;
    // Every second night the phone closes the app.
    const isClosed = isBreak || (isNight && Math.floor(this.world.days) % 2 === 1);
    await (isClosed ? this.closeAndReopenAfter(seconds) : this.putAway(seconds));
    await this.passTimeAndAudit(SECONDS_PER_TOUCH);
    // The game may have to ask the server for the time before it can add the energy.
    for (let looks = 0; looks < MAX_LOOKS && !hasEnergy(); looks++)
      await this.passTimeAndAudit(SECONDS_PER_TOUCH);
    if (!hasEnergy() && !this.faults)
      this.fail('After hours of rest, the player still has no energy.');
  }

  private get hasSittingTimeLeft(): boolean {
    return this.secondsPlayed - this.playedInEarlierSittings < this.temperament.longestSitting;
  }

  private async putAway(seconds: number): Promise<void> {
    this.driver.hide();
    await this.awaitRequests();
    await this.skipTime(seconds);
    this.driver.show();
  }

  /** Lets time pass while the player does something else. */
  private async skipTime(seconds: number): Promise<void> {
    for (let left = seconds; left > 0; left -= HOUR) {
      this.world.skipTime(Math.min(left, HOUR));
      await this.faults?.runDueEvents();
    }
    await this.faults?.runDueEvents('waking');
  }

  /**
   * Returns why the player has to wait. If waiting can't help, the player is stuck, and the session
   * ends with an error.
   */
  private requireReasonToRest(): RestReason {
    if (!hasEnergy()) return 'energy';
    const { free, orders, emptyCells } = new BoardSnapshot();
    if (free.some(({ item }) => item.secondsLeft > 0)) return 'producers';
    return this.fail(
      `The player is stuck, and waiting can't help: ${emptyCells} empty cells, orders ${orders.map((one) => one.taskId)}.`,
    );
  }

  // ---- time ----

  /** Lets time pass while the player looks at the game. */
  private async passTimeAndAudit(seconds: number): Promise<void> {
    this.secondsPlayed += seconds;
    await this.awaitRequestsIfAny();
    this.world.stepGame(seconds, this.driver.frameSeconds);
    await this.awaitRequestsIfAny();
    await this.auditOrRestart(TIME_PASSED);
  }

  private async passPendingTime(): Promise<void> {
    const { pendingSeconds } = this;
    this.pendingSeconds = 0;
    if (pendingSeconds > 0) await this.passTimeAndAudit(pendingSeconds);
  }

  /**
   * Waits until all files and replies that the game has asked for have arrived. This takes real
   * time, not the game's time.
   */
  private async awaitRequests(): Promise<void> {
    do await setImmediate();
    while (this.driver.hasPendingRequests);
  }

  /**
   * Waits like `awaitRequests`, but only if the game has asked for something or the app is dead.
   * Otherwise it returns without waiting for the event loop, which is faster.
   */
  private async awaitRequestsIfAny(): Promise<void> {
    await new Promise<void>((resolve) => process.nextTick(resolve));
    if (this.driver.hasPendingRequests || this.driver.isDead) await this.awaitRequests();
  }

  /** Lets time pass until the work is done. Returns undefined if the app is killed before that. */
  private async passTimeUntilDone<T>(work: Promise<T>): Promise<T | undefined> {
    // With a screen, the driver itself lets the time pass.
    if (this.hasScreens) return work;
    let isSettled = false;
    const mark = () => {
      isSettled = true;
    };
    work.then(mark, mark);
    await this.awaitRequestsIfAny();
    for (let waited = 0; !isSettled; waited += 0.1) {
      if (this.driver.isDead) return undefined;
      if (waited > MAX_WAIT)
        this.fail(`A promise of the game has not settled after ${MAX_WAIT} s.`);
      this.world.stepGame(0.1);
      await this.awaitRequests();
    }
    return work;
  }

  // ---- the app and the server ----

  private async startApp(): Promise<void> {
    // The app can also be killed while it starts.
    do await this.passTimeUntilDone(this.driver.open());
    while (this.driver.isDead);
  }

  private async restart(cause: string): Promise<void> {
    this.tally.events.add(cause, 1);
    await this.startAndCheck(cause);
  }

  private async startAndCheck(cause: string): Promise<void> {
    this.auditor?.prepareForStart();
    await this.startApp();
    this.auditor?.checkStart(cause);
  }

  private async uploadRecord(): Promise<void> {
    let energy = 0;
    const isUploaded = () => {
      const { store, version } = PlayerManager.instance.userData;
      // Energy that has recovered doesn't raise the version, so it is compared separately.
      return store.facts.base === version && balanceOf(ResourceType.Power) === energy;
    };
    // If the app was killed meanwhile, the restarted one has already made a new save, which must be
    // uploaded, too.
    let run: PlayerManager | undefined;
    for (let waited = 0; run !== PlayerManager.instance || !isUploaded(); waited++) {
      if (waited > MAX_WAIT)
        this.fail(
          `The server has not accepted the record after ${MAX_WAIT} s: ${describeUpload()}.`,
        );
      run = PlayerManager.instance;
      // The server may want the player to log in again, and the game says so only after the player
      // has closed an open chest. So the bot looks for open windows from time to time.
      const looksUp = waited % WINDOW_LOOK_INTERVAL === WINDOW_LOOK_INTERVAL - 1;
      if (this.driver.isAtDialog || looksUp)
        await this.passTimeUntilDone(this.driver.handleOpenWindows());
      PlayerManager.forceSync();
      energy = balanceOf(ResourceType.Power);
      await this.passTimeAndAudit(1);
      await this.awaitRequests();
    }
  }

  private get hasScreens(): boolean {
    return Number.isFinite(this.driver.frameSeconds);
  }

  /**
   * Compares the game with the bot's books. If the app was killed, restarts it instead and returns
   * false.
   */
  private async auditOrRestart(after: string, move: Move | null = null): Promise<boolean> {
    if (this.driver.isDead) {
      await this.restart('a restart');
      return false;
    }
    this.auditor?.checkBooks(after, move);
    if (this.errors.length > 0) this.fail('The game logged an error:');
    return true;
  }
}

function describeUpload(): string {
  const { store, version } = PlayerManager.instance.userData;
  const { base, sent } = store.facts;
  return `it has version ${base}, the game has version ${version}, and the last unanswered request had version ${sent}`;
}

const hasEnergy = (): boolean => balanceOf(ResourceType.Power) >= 1;

/**
 * Returns a server that fits the driver. It needs a port if hosts report payments to it, or if
 * screens load their content from it. Only the rules of the browser's build need neither.
 */
function serverFor(driver: NonNullable<SessionOptions['driver']>): SessionServer {
  if (driver === RulesDriver) return new DirectServer();
  return new ListeningServer(driver.prototype instanceof RulesDriver ? sourceTables : undefined);
}

const costsDiamonds = ({ change = [] }: Move): boolean =>
  [...change].some(([name, amount]) => name === resourceName(ResourceType.Diamond) && amount < 0);
