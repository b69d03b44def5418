import { beforeEach, describe, expect, it, test } from 'vitest';
import { useTunables } from '../../tests/support/tunables';
import { EventManager } from '../core/event-manager';
import { EventName } from '../core/event-name';
import { Logger } from '../core/logger';
import { setupFreshRules } from '../core/setup-rules';
import { TickManager } from '../core/tick-manager';
import { setHost, stage } from '../engine';
import { NodeHost } from '../engine/host/node/node-host';
import { pbMsg } from '../protocol/messages';
import { energyAt } from './energy-recovery';
import type { UpResModel } from './resource-change';
import { GetType, ResourceType } from './resource-type';
import { UserOperationDataModel } from './user-operation-data-model';
import { UserPlayerDataModel } from './user-player-data-model';
import { UserResDataModel } from './user-res-data-model';

const { Power, Diamond, Star, Exp } = ResourceType;
const NOW = 1_700_000_000;

let owner: ConstructorParameters<typeof UserResDataModel>[0];
let resources: UserResDataModel;
let heard: [ResourceType, number][];

beforeEach(() => {
  Logger.divert(() => {});
  setHost(new NodeHost());
  stage.root.destroyAllChildren();
  useTunables();
  setupFreshRules([], NOW);
  heard = [];
  const hear = ({ resourceType, addValue }: UpResModel) => heard.push([resourceType, addValue]);
  EventManager.instance.addListener(EventName.UP_RES, hear, null);
  owner = {
    playerData: new UserPlayerDataModel(),
    operationData: new UserOperationDataModel(),
    shopData: { storeCards: [] },
  };
  resources = new UserResDataModel(owner).deserialization(null);
});

const logged = () =>
  pbMsg.UserOperation.decode(owner.operationData.serialization().data).oprs.map(
    ({ id, source, change }) => [Number(id), source, change],
  );

test.each([
  ['waits for its next point', 50, 119, { amount: 50, since: 1, left: 1 }],
  ['recovers a point after two minutes', 50, 120, { amount: 51, since: 121, left: 120 }],
  ['recovers while the player is away', 50, 1000, { amount: 58, since: 961, left: 80 }],
  ['stops at its limit', 95, 720, { amount: 100, since: 0, left: 0 }],
  ['stays full', 100, 720, { amount: 100, since: 0, left: 0 }],
  ['stays above its limit after a gift', 250, 720, { amount: 250, since: 0, left: 0 }],
  [
    'starts its wait again if the clock was set back',
    50,
    -60,
    { amount: 50, since: -59, left: 120 },
  ],
])('energy %s', (_, amount, waited, expected) => {
  const rule = { cap: 100, secondsAPoint: 120, until: Infinity };
  expect(energyAt({ amount, since: 1 }, 1 + waited, [rule])).toEqual(expected);
});

// Until second 1000, a point of energy takes one minute to recover. After that, it takes two
// minutes.
test.each([
  ['recovers fast until then', 0, 999, { amount: 16, since: 961, left: 22 }],
  ['continues with the point that was on its way', 0, 1041, { amount: 16, since: 961, left: 1 }],
  ['gets that point by the new rule', 0, 1042, { amount: 17, since: 1042, left: 120 }],
  ['recovers slowly after that', 0, 1162, { amount: 18, since: 1162, left: 120 }],
  ['keeps an amount above the new limit', 110, 5000, { amount: 120, since: 0, left: 0 }],
])('energy whose rule changes %s', (_, amount, now, expected) => {
  const fast = { cap: 120, secondsAPoint: 60, until: 1000 };
  const slow = { cap: 100, secondsAPoint: 120, until: Infinity };
  expect(energyAt({ amount, since: 1 }, now, [fast, slow])).toEqual(expected);
});

describe('energy of the player', () => {
  it('recovers from the moment at which some is missing, and reports each gain once', () => {
    resources.minusResource(Power, 6);
    TickManager.syncTimestamp(NOW + 600);
    expect(resources.remainingTime()).toBe(120);
    expect(resources.countPower()).toBe(120);
    TickManager.syncTimestamp(NOW + 5000);
    expect([resources.countPower(), resources.countPower()]).toEqual([0, 0]);
    expect(heard).toEqual([
      [Power, -6],
      [Power, 5],
      [Power, 1],
    ]);
    expect(logged().slice(2)).toEqual([[Power, GetType.Recover, 6]]);
  });

  it("recovers before a gift is added, so that the gift doesn't take the place of recovered energy", () => {
    resources.minusResource(Power, 60);
    TickManager.syncTimestamp(NOW + 8 * 3600);
    resources.addResource(Power, 40);
    resources.countPower();
    expect(resources.getResourceByType(Power)).toBe(140);
  });

  it('costs nothing while it is infinite', () => {
    resources.infinitePowerEndTime = NOW + 60;
    expect(resources.minusResource(Power, 500)).toBe(true);
    expect([resources.getResourceByType(Power), heard]).toEqual([100, []]);
    TickManager.syncTimestamp(NOW + 61);
    expect(resources.minusResource(Power, 500)).toBe(false);
  });

  it('recovers faster and up to a higher limit exactly as long as the weekly pass lasts', () => {
    resources.minusResource(Power, 100);
    const hour = 3600;
    const times = { startTime: NOW + hour, endTime: NOW + 2 * hour };
    const cardType = pbMsg.EnStoreCardType.STORE_CARD_WEEK;
    const storeCards = [pbMsg.StoreCardData.create({ cardType, ...times })];
    Object.assign(owner.shopData, { storeCards });
    TickManager.syncTimestamp(NOW + 1.5 * hour);
    expect([resources.countPower(), resources.max_power]).toEqual([60, 120]);
    TickManager.syncTimestamp(NOW + 2.1 * hour);
    expect([resources.countPower(), resources.max_power]).toEqual([120, 100]);
    expect(resources.getResourceByType(Power)).toBe(30 + 60 + 3);
  });

  it("isn't filled up when a pass raises its limit", () => {
    resources.countPower();
    const cardType = pbMsg.EnStoreCardType.STORE_CARD_WEEK;
    const storeCards = [
      pbMsg.StoreCardData.create({ cardType, startTime: NOW, endTime: NOW + 99 }),
    ];
    Object.assign(owner.shopData, { storeCards });
    expect(resources.countPower()).toBe(60);
    expect(resources.getResourceByType(Power)).toBe(100);
  });
});

describe('a resource', () => {
  it("starts with a gift that is logged once, and can't become negative", () => {
    expect([Power, Diamond, Exp].map((type) => resources.getResourceByType(type))).toEqual([
      100, 10, 0,
    ]);
    expect(resources.minusResource(Diamond, 11)).toBe(false);
    expect(resources.minusResource(Diamond, 10)).toBe(true);
    expect(resources.setResourceByType(Diamond, -1)).toBe(false);
    expect(resources.setResourceByType(Diamond, Number.NaN)).toBe(false);
    expect(resources.getResourceByType(Diamond)).toBe(0);
    expect(logged()).toEqual([
      [Power, GetType.RookieSend, 100],
      [Diamond, GetType.RookieSend, 10],
    ]);
  });

  it('is the same after saving and loading, even if it is 0', () => {
    for (const type of [Power, Diamond]) {
      resources.minusResource(type, resources.getResourceByType(type));
    }
    resources.addResource(Star, 3, GetType.Task);
    const saved = pbMsg.UserResourceData.decode(
      pbMsg.UserResourceData.encode(resources.serialization()),
    );
    const loaded = new UserResDataModel(owner).deserialization(saved);
    expect([Power, Diamond, Star].map((type) => loaded.getResourceByType(type))).toEqual([0, 0, 3]);
    expect(owner.playerData.totalBornStar).toBe(3);
  });
});

test.each([
  ['adds up', [100, 50], NOW + 150],
  ['has no end any more', [100, -1, 50], -1],
])('a decoration that is given again %s', (_, amounts, endTime) => {
  const type = pbMsg.EnRewardType.REWARD_TYPE_AVATAR_BOX;
  for (const amount of amounts) {
    resources.addDecorate(pbMsg.RewardItem.create({ type, itemId: '7', amount }));
  }
  const frames = resources.getDecorateDatas(pbMsg.EnDecorateType.DECORATE_TYPE_AVATAR_BOX);
  expect(frames.map((frame) => frame.endTime)).toEqual([endTime]);
});
