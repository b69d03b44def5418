import { GameSynchronizeKey } from '../../src/core/game-const';
import type { HttpRequest } from '../../src/engine/host/host';
import { PlayerManager } from '../../src/player/player-manager';
import { BACKUPS_KEY } from '../../src/player/record-backups';
import type { pbMsg } from '../../src/protocol/messages';
import type { Copy } from './copies';
import { readExchange } from './exchange';
import type { Move } from './feature';
import { Ledger } from './ledger';
import type { Phone } from './phone';
import { recordSentAtLogin, savedTexts, savedVersionAndTrail } from './saved-record';
import type { Session } from './session';
import { knownServerVersion } from './settlements';

/** Given to `checkBooks` in place of a move's name if only time has passed. */
export const TIME_PASSED = 'a while';

/**
 * Compares the game with the player's books, which list what the player must own: at each start,
 * and after each move and each wait.
 */
export class Auditor {
  /** The record that the server sent with the login of the latest start. */
  recordFromLogin: pbMsg.UserData | undefined;
  /** The copy of the record with which the app must have started. Undefined for a new player. */
  private expectedCopy: Copy | undefined;
  /**
   * What the first new player owned at the start. All later new players must own exactly the same.
   */
  private newPlayerHoldings: Ledger | undefined;
  /**
   * Texts of this phone's own record if `expectedCopy` replaces it. The phone must keep them as a
   * backup.
   */
  private replacedTexts: readonly string[] = [];
  /** Whether the phone has accepted the latest save that the app made during its start. */
  private isStartSaved = true;

  constructor(private readonly session: Session) {}

  /** Reads all messages between a phone and the server. */
  listenTo(phone: Phone): void {
    phone.onReply = (request, reply) => this.noteExchange(phone, request, reply);
  }

  /**
   * Called before the app starts. Saves that the app makes during its start are noted separately,
   * because they don't show which copy of the record the app has found.
   */
  prepareForStart(): void {
    const { phone, account } = this.session;
    this.recordFromLogin = undefined;
    this.replacedTexts = [];
    this.isStartSaved = true;
    this.session.books.forgetActs();
    this.callAfterEachSave((isStored) => {
      this.isStartSaved = isStored;
      if (!isStored) return;
      this.recordFromLogin ??= recordSentAtLogin();
      const { saved, trail } = savedVersionAndTrail();
      account.copies.noteSaveDuringStart(phone, saved, trail);
    });
  }

  /** Checks that the app has started with `expectedCopy` and nothing else, or as a new player. */
  checkStart(cause: string): void {
    const { expectedCopy, isStartSaved } = this;
    const { phone, account } = this.session;
    if (expectedCopy) {
      this.failUnlessEmpty(
        account.books.auditRestart(expectedCopy.state),
        `After ${cause}, these changes have no reason`,
      );
    } else this.openAndCheckNewBooks();
    this.noteSave(isStartSaved);
    if (isStartSaved && !phone.containsTexts(this.replacedTexts)) {
      this.session.fail("This phone's record was replaced, but the phone has no backup of it.");
    }
    phone.account = account;
    this.callAfterEachSave((isNowStored) => this.noteSave(isNowStored));
  }

  checkBooks(after: string, move: Move | null): void {
    const { books, phone, driver } = this.session;
    this.checkActs(after, move);
    if (phone.refusesWrite || driver.isAtDialog) books.extendSaveDeadline();
    this.failUnlessEmpty(books.audit(move), `After ${after}, these changes have no reason`);
    this.failUnlessEmpty(books.findOverdueChanges(), 'Not saved within a second');
  }

  /**
   * Checks that everything that the player does counts as play, and that nothing else does. This
   * matters because if two devices have different records, the one that was played wins.
   */
  private checkActs(after: string, move: Move | null): void {
    const { books } = this.session;
    const { hasActed } = books;
    books.forgetActs();
    if (move && !hasActed && Ledger.of(move.change ?? []).size > 0) {
      this.session.fail(
        `${after} changes something, but doesn't count as play. Call countAsPlay (src/core/acts.ts).`,
      );
    }
    if (after === TIME_PASSED && hasActed && !this.session.mayActWithoutMove) {
      this.session.fail(
        'Something counts as play although the player has done nothing: see src/core/acts.ts.',
      );
    }
  }

  /** Starts the books of a new player, who must own exactly what the first new player did. */
  private openAndCheckNewBooks(): void {
    const { books } = this.session;
    books.open();
    const has = Ledger.of(books.holdings().flat());
    this.newPlayerHoldings ??= has;
    this.failUnlessEmpty(
      has.changeSince(this.newPlayerHoldings),
      'This new player has not started with the same as the first one',
    );
  }

  /**
   * Calls `action` when the save of a record or of a backup ends: with true when the list of its
   * contents is stored, which is always written last, or with false if the phone refuses any of the
   * texts.
   */
  private callAfterEachSave(action: (isStored: boolean) => void): void {
    this.session.phone.onWrite = (key, isStored) => {
      const isOver = !isStored || key.includes('contents');
      const isOfRecord =
        key.startsWith(GameSynchronizeKey.UserDataKey) || key.startsWith(BACKUPS_KEY);
      if (isOver && isOfRecord) action(isStored);
    };
  }

  private noteSave(isStored: boolean): void {
    const { phone, account } = this.session;
    const { books, copies } = account;
    const state = isStored ? books.noteSave() : books.takeSnapshot();
    if (!isStored) books.extendSaveDeadline();
    const { version, xyzData } = PlayerManager.instance.userData;
    const save = { version, trail: xyzData.xyz, state, knownServerVersion: knownServerVersion() };
    copies.noteSave(phone, save, isStored);
  }

  private noteExchange(phone: Phone, request: HttpRequest, reply: Uint8Array): void {
    const { id, uploadedVersion, isLogin, parts } = readExchange(request, reply);
    const { account } = this.session;
    const { copies, settlements } = account;
    if (isLogin) {
      const expectedCopy = copies.expectCopyAtLogin(phone);
      this.expectedCopy = expectedCopy;
      settlements.noteAppStart(expectedCopy?.gifts ?? []);
      const isOwn = phone.account === account;
      if (isOwn && expectedCopy && copies.isPlayLost(phone, expectedCopy))
        this.replacedTexts = savedTexts();
    }
    const gift = settlements.noteReply(parts);
    if (uploadedVersion !== undefined) copies.noteUpload(phone, id, uploadedVersion, gift);
  }

  private failUnlessEmpty(open: Ledger, complaint: string): void {
    if (open.size > 0) this.session.fail(`${complaint}: ${open}`);
  }
}
