// One release of the game and its server, for tests that play two releases against each other. `npm
// run release` bundles this file, and later releases use that bundle. So exports and public members
// may be added here, but never renamed or removed.
import '../../src/engine/host/node/environment';
import { setImmediate } from 'node:timers/promises';
import { gameConfig } from '../../content/tables/game-config';
import { Calendar } from '../../server/calendar';
import { startServerWithStore } from '../../server/start-server';
import { Store } from '../../server/store/store';
import { Mailbox } from '../../src/activities/mail/mailbox';
import { Logger } from '../../src/core/logger';
import { fetchNetwork } from '../../src/engine/host/fetch';
import { PlayerManager } from '../../src/player/player-manager';
import { GetType, ResourceType } from '../../src/player/resource-type';
import { pbMsg } from '../../src/protocol/messages';
import { StoreCard } from '../../src/store/store-cards/card-defines';
import { StoreHotSaleController } from '../../src/store/store-cards/store-hot-sale-controller';
import { requestGetStoreCardReward } from '../../src/store/store-cards/vip-reward';
import { MemoryDatabase } from '../../tools/bot/memory-database';
import { Phone } from '../../tools/bot/phone';
import { RulesDriver } from '../../tools/bot/rules-driver';
import type { SessionServer } from '../../tools/bot/servers';
import type { Session } from '../../tools/bot/session';
import { World } from '../../tools/bot/world';

/** Seconds after which the game counts as hanging. */
const LONGEST_WAIT = 600;

/**
 * Starts a server with the data in `stored`. After it has stopped, a server of another release can
 * continue with the same data.
 */
export async function startServer(stored: Map<string, Uint8Array>, port = 0, now = Date.now()) {
  const tables = pbMsg.ClientConfig.decode(pbMsg.ClientConfig.encode(gameConfig));
  return startServerWithStore(new Store(new MemoryDatabase(stored)), {
    port,
    tables,
    clock: () => now,
    calendar: Calendar.regular,
    standIns: true,
  });
}

/** The game on one device, without screens. `texts` is everything that the device stores. */
export class ReleasedGame {
  /** Errors in the game's log. */
  readonly errors: string[] = [];
  private readonly world = new World();
  private readonly phone: Phone;
  private readonly driver: RulesDriver;

  constructor(address: string, texts: Map<string, string>, now = Date.now()) {
    const request: SessionServer['request'] = (one) =>
      fetchNetwork.request(one).catch(() => fetchNetwork.request(one));
    this.world.now = now;
    this.phone = new Phone({ address, restores: 0, request } as SessionServer, this.world);
    for (const [key, text] of texts) this.phone.texts.write(key, text);
    this.phone.onWrite = (key) => {
      const text = this.phone.texts.read(key);
      if (text !== null) texts.set(key, text);
    };
    this.driver = new RulesDriver({ phone: this.phone } as Session);
    Logger.divert((level, parts) => {
      if (level === 'error') this.errors.push(parts.map(String).join(' '));
    });
  }

  async open(): Promise<void> {
    await this.runUntilSettled(this.driver.open());
    await this.runGame(2);
  }

  /** The player's whole record, encoded. */
  get record(): Uint8Array {
    return Buffer.concat([...PlayerManager.instance.userData.encodeAll().values()]);
  }

  get diamonds(): number {
    return PlayerManager.instance.userResData.getResourceByType(ResourceType.Diamond);
  }

  earn(diamonds: number): void {
    PlayerManager.instance.userResData.addResource(ResourceType.Diamond, diamonds, GetType.None);
  }

  /** Resolves as soon as the server has saved everything. */
  async save(): Promise<void> {
    await this.runUntilSettled(PlayerManager.flush());
  }

  /** Buys the month card for money. */
  async buyMonthCard(): Promise<void> {
    await this.runUntilSettled(StoreHotSaleController.instance.buyVip(StoreCard.Month));
  }

  /** Claims the card's daily reward, which the server adds to the record. */
  async claimMonthCard(): Promise<void> {
    await this.runUntilSettled(requestGetStoreCardReward());
  }

  async takeMails(): Promise<number> {
    const mails = Mailbox.instance.mails.filter(({ hasUnclaimedGift }) => hasUnclaimedGift);
    for (const mail of mails) await this.runUntilSettled(Mailbox.instance.claimGift(mail));
    return mails.length;
  }

  async close(): Promise<void> {
    await this.driver.kill();
    this.world.stopFollowingClock();
  }

  private async runGame(seconds: number): Promise<void> {
    do await setImmediate();
    while (this.driver.hasPendingRequests);
    this.world.stepGame(seconds, 0.1);
    do await setImmediate();
    while (this.driver.hasPendingRequests);
  }

  private async runUntilSettled<T>(work: Promise<T>): Promise<T> {
    let isOver = false;
    const mark = () => {
      isOver = true;
    };
    work.then(mark, mark);
    for (let waited = 0; !isOver; waited += 0.1) {
      if (waited > LONGEST_WAIT)
        throw new Error(
          `The game did not finish within ${LONGEST_WAIT} seconds.\n${this.errors.join('\n')}`,
        );
      await this.runGame(0.1);
    }
    return work;
  }
}
