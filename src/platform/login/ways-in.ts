import { PLATFORM_TYPE } from '../../core/framework-enum';
import { UserType } from '../../core/game-enum';
import { PlatformManager } from '../platform-manager';
import { LoginChannel } from '../sdk-info';
import { SDKManager } from '../sdk-manager';
import { ServerConfigManager } from '../server-config-manager';
import type { LoginSDKAgent } from './login-agent';

/**
 * `back` goes on as whoever played here last, by the login that the device has kept. `quick` is the build's own
 * login: that of its host, or of the store that an Android app is made for.
 */
export const loginWays = ['back', 'quick', 'guest', 'wechat', 'apple'] as const;

export type LoginWay = (typeof loginWays)[number];

/** Whom the device can bring back, if anybody. */
export type KnownUserType = UserType | undefined;

interface Situation {
  readonly on?: readonly PLATFORM_TYPE[];
  readonly knows?: UserType | 'anybody';
  /** An app store is looking at this version. */
  readonly inReview?: true;
  /** The phone has the WeChat app. */
  readonly hasWechat?: true;
}

/** The way that is taken by itself, or those among which the player chooses. */
type Row = Situation &
  ({ readonly automatic: LoginWay } | { readonly choices: readonly LoginWay[] });

const { ANDROID, IOS, BYTEDANCE, HUAWEI_MINI, MiniVivo } = PLATFORM_TYPE;

/** Who gets in how. The first row that fits counts; what it leaves out may be anything. */
const table: readonly Row[] = [
  { on: [IOS, ANDROID], knows: UserType.Wechat, automatic: 'back' },
  // Reviewers must get in without WeChat.
  { on: [IOS], knows: UserType.Guest, inReview: true, choices: ['back', 'apple'] },
  // Only by an account do guests find what they have played on their next phone.
  { on: [IOS], knows: UserType.Guest, hasWechat: true, choices: ['back', 'wechat'] },
  { on: [IOS], knows: 'anybody', automatic: 'back' },
  { on: [IOS], inReview: true, choices: ['guest', 'apple'] },
  { on: [IOS, ANDROID], hasWechat: true, choices: ['wechat'] },
  { on: [IOS], choices: ['guest'] },
  { on: [ANDROID], choices: ['quick'] },
  // These hosts want to log their players in at each start.
  { on: [BYTEDANCE, HUAWEI_MINI, MiniVivo], automatic: 'quick' },
  { knows: 'anybody', automatic: 'back' },
  { automatic: 'quick' },
];

const channels: Partial<Record<LoginWay, LoginChannel>> = {
  guest: LoginChannel.Default,
  wechat: LoginChannel.Wechat,
  apple: LoginChannel.Apple,
};

export interface WaysIn {
  readonly ways: readonly LoginWay[];
  /** The player chooses; otherwise the only way is taken, and gets a button when it leads nowhere. */
  readonly isChoice: boolean;
}

export function chooseLoginWays(known: KnownUserType): WaysIn {
  const platform = PlatformManager.instance.platform.platformType();
  const fits = ({ on, knows, inReview, hasWechat }: Row): boolean =>
    (!on || on.includes(platform)) &&
    (knows === undefined || (knows === 'anybody' ? known !== undefined : known === knows)) &&
    (!inReview || ServerConfigManager.isInReview) &&
    (!hasWechat || isAvailable('wechat'));
  const row = table.find(fits) as Row;
  return 'automatic' in row
    ? { ways: [row.automatic], isChoice: false }
    : { ways: row.choices.filter(isAvailable), isChoice: true };
}

export function getLoginAgent(way: LoginWay): LoginSDKAgent | null {
  const channel = channels[way];
  const { Login } = SDKManager;
  return channel === undefined ? Login.anyAgent() : Login.getAgent(channel);
}

const isAvailable = (way: LoginWay): boolean =>
  channels[way] === undefined || (getLoginAgent(way)?.isAvailable() ?? false);
