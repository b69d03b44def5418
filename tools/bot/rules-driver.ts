import { gameConfig } from '../../content/tables/game-config';
import { features } from '../../src/app/features';
import { configureNetworkParams } from '../../src/app/network-parameters';
import { BoardController } from '../../src/board/model/board-controller';
import { BoardType } from '../../src/board/model/game-board-define';
import { ClientConfigManager } from '../../src/config/client-config-manager';
import { defineFeature, type Feature } from '../../src/core/define-feature';
import { Entry } from '../../src/core/entry';
import { coreFeature } from '../../src/core/feature';
import { setHost, stage, timers } from '../../src/engine';
import { LoginTask } from '../../src/platform/login/login-task';
import { SDKManager } from '../../src/platform/sdk-manager';
import { provideLoginResult } from '../../src/player/feature';
import type { LoginResult } from '../../src/player/login-result';
import { pbMsg } from '../../src/protocol/messages';
import { tipDialog } from '../../src/protocol/ports';
import type { Driver } from './driver';
import { endKilledGame } from './end-killed-game';
import type { Move } from './feature';
import { automaticPaymentsAndVideos } from './paying';
import { AppHost } from './phone';
import type { Session } from './session';

/** Seconds that a player needs to read a dialog. */
const DIALOG_SECONDS = 2;

/**
 * Runs the rules of the whole game, with its record and its server, but without a screen. So it
 * plays hours in seconds.
 */
export class RulesDriver implements Driver {
  readonly frameSeconds = Number.POSITIVE_INFINITY;
  private host: AppHost | null = null;
  private hasTables = false;
  private dialogs = 0;

  constructor(protected readonly session: Session) {}

  get isDead(): boolean {
    return this.host?.isDead ?? true;
  }
  get hasPendingRequests(): boolean {
    return this.host?.isBusy ?? false;
  }
  get isAtDialog(): boolean {
    return this.dialogs > 0;
  }

  async open(): Promise<void> {
    await this.kill();
    this.dialogs = 0;
    this.host = new AppHost(this.session.phone, { width: 1, height: 1 });
    setHost(this.host);
    const build = this.featuresOfBuild();
    SDKManager.setup();
    configureNetworkParams();
    let login: LoginResult | null = null;
    const parts = [
      coreFeature,
      ...build,
      automaticPaymentsAndVideos,
      this.dialogPresser,
      provideLoginResult(() => login),
    ];
    const entry = stage.root.addComponent(Entry);
    entry.installAndCreateFramework(parts);
    entry.createServicesForLogin(parts);
    login = await logIn();
    if (this.isDead) return;
    // The tables are only read once: no rule changes them, and reading them takes longer than the
    // rest of a start.
    if (!this.hasTables) ClientConfigManager.loadBytes(tables);
    this.hasTables = true;
    entry.createServices(parts);
    // Waits, so that the first upload goes out before the game starts. In a game with a screen, the
    // upload goes out while the windows are loading.
    await null;
    entry.startServices();
    BoardController.enterBoard(BoardType.MAIN);
  }

  /**
   * Returns the features of the build that is played. Subclasses override this if they don't play
   * the browser's build.
   */
  protected featuresOfBuild(): readonly Feature[] {
    return features;
  }

  kill(): Promise<void> {
    this.endApp();
    return endKilledGame();
  }

  protected endApp(): void {
    this.host?.kill();
  }

  hide(): void {
    this.host?.events.emit('hide');
  }
  show(): void {
    this.host?.events.emit('show');
  }

  async handleOpenWindows(): Promise<void> {
    while (this.isAtDialog) await timers.sleep(DIALOG_SECONDS);
  }

  async changePageIfNeeded(): Promise<boolean> {
    return false;
  }

  async perform(move: Move): Promise<boolean> {
    await move.byRules();
    return true;
  }

  /** Reads every dialog, then presses its button. */
  private readonly dialogPresser = defineFeature({
    install: (scope) =>
      scope.provide(tipDialog, {
        show: ({ onPress }) => {
          this.dialogs++;
          timers.delay(DIALOG_SECONDS, () => {
            this.dialogs--;
            onPress();
          });
          return true;
        },
      }),
  });
}

const tables = pbMsg.ClientConfig.encode(gameConfig);

/** Logs in as the game does when it starts. Repeats that until the server can be reached. */
async function logIn(): Promise<LoginResult> {
  const task = new LoginTask();
  for (;;) {
    const result = await task.run().catch(() => null);
    if (result) return result;
    await timers.sleep(1);
  }
}
