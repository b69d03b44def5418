import { PLATFORM_TYPE } from '../../core/framework-enum';
import { UserType } from '../../core/game-enum';
import { PlatformManager } from '../platform-manager';
import { LoginChannel } from '../sdk-info';
import { SDKManager } from '../sdk-manager';
import { ServerConfigManager } from '../server-config-manager';
import type { LoginSDKAgent } from './login-agent';

/**
 * Ways to log in. `back` continues as the player who played last on this device, with the stored
 * login. `quick` is the build's own login: that of its host, or of the store for which an Android
 * app is made.
 */
export const loginWays = ['back', 'quick', 'guest', 'wechat', 'apple'] as const;

export type LoginWay = (typeof loginWays)[number];

/** Type of the player whose login is stored on this device; undefined if no login is stored. */
export type KnownUserType = UserType | undefined;

interface Situation {
  readonly on?: readonly PLATFORM_TYPE[];
  readonly knows?: UserType | 'anybody';
  /** Applies only while an app store is reviewing this version. */
  readonly inReview?: true;
  /** Applies only if the WeChat app is installed. */
  readonly hasWechat?: true;
}

/**
 * A row of the login table. It has either the way to log in that is used automatically, or the ways
 * from which the player chooses.
 */
type Row = Situation &
  ({ readonly automatic: LoginWay } | { readonly choices: readonly LoginWay[] });

const { ANDROID, IOS, BYTEDANCE, HUAWEI_MINI, MiniVivo } = PLATFORM_TYPE;

/**
 * Decides how players log in. The first row that fits counts. Conditions that a row leaves out
 * always fit.
 */
const table: readonly Row[] = [
  { on: [IOS, ANDROID], knows: UserType.Wechat, automatic: 'back' },
  // The store's reviewers must be able to log in without WeChat.
  { on: [IOS], knows: UserType.Guest, inReview: true, choices: ['back', 'apple'] },
  // Guests find their progress on another phone only if they log in with an account.
  { on: [IOS], knows: UserType.Guest, hasWechat: true, choices: ['back', 'wechat'] },
  { on: [IOS], knows: 'anybody', automatic: 'back' },
  { on: [IOS], inReview: true, choices: ['guest', 'apple'] },
  { on: [IOS, ANDROID], hasWechat: true, choices: ['wechat'] },
  { on: [IOS], choices: ['guest'] },
  { on: [ANDROID], choices: ['quick'] },
  // These hosts require their own login at each start.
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
  /**
   * Whether the player chooses how to log in. Otherwise the game uses the only entry of `ways` by
   * itself. A button for it appears only if the player closes that login, or if the login takes too
   * long.
   */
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
