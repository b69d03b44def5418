import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { type GameServer, startServer } from '../../server/start-server';
import type { Game } from '../../src/app/game';
import { launch } from '../../src/app/launch';
import { Entry } from '../../src/core/entry';
import { Logger } from '../../src/core/logger';
import { type Node, stage } from '../../src/engine';
import { fetchNetwork } from '../../src/engine/host/fetch';
import { Finger } from '../../src/engine/host/node/finger';
import { NodeHost } from '../../src/engine/host/node/node-host';
import { Screen } from '../../src/engine/host/node/open-screen';
import { type AnyViewController, MainUI } from '../../src/ui';

/**
 * The whole game on a screen without a browser, against the real server on its own port. Time stands
 * still until the test lets it pass.
 */
export class GameRun {
  /** What the game wrote into its log as warnings and errors. */
  readonly logged: string[] = [];
  readonly finger: Finger;
  game!: Game;

  private constructor(
    public server: GameServer,
    private readonly dataDir: string,
    readonly screen: Screen,
  ) {
    this.finger = new Finger(screen);
    Logger.divert((line, parts) => {
      if (line === 'warn' || line === 'error') this.logged.push(parts.map(String).join(' '));
    });
  }

  /** A device on which nobody has played yet, before the game is opened. */
  static async prepare(): Promise<GameRun> {
    const dataDir = await mkdtemp(join(tmpdir(), 'players-'));
    const server = await startServer({ port: 0, dataDir, testing: true });
    const { address } = server;
    const host = new NodeHost({
      network: (request) =>
        fetchNetwork.request({ ...request, url: new URL(request.url, address).href }),
    });
    return new GameRun(server, dataDir, new Screen(host));
  }

  /** Opens the game, also again on the same device. */
  async open(): Promise<this> {
    this.closeGame();
    this.game = await this.screen.until(launch(this.screen.host));
    return this;
  }

  controller<T extends AnyViewController>(type: new () => T): T {
    return Entry.getController(type) as T;
  }

  /** The first node of that name, or path, that can be seen. */
  find(path: string): Node | null {
    for (const node of stage.root.walk()) {
      const found = node.find(path);
      if (found?.activeInHierarchy) return found;
    }
    return null;
  }

  async stopServer(): Promise<void> {
    await this.server.close();
  }

  async startServer(): Promise<void> {
    const port = Number(new URL(this.server.address).port);
    this.server = await startServer({ port, dataDir: this.dataDir, testing: true });
  }

  async close(): Promise<void> {
    this.closeGame();
    await this.server.close();
    await rm(this.dataDir, { recursive: true, force: true });
  }

  private closeGame(): void {
    Entry.instance?.destroy();
    stage.root.getComponent(MainUI)?.destroy();
    stage.root.destroyAllChildren();
  }
}
