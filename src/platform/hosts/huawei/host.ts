/*
 * Describes the parts of the Huawei API that go beyond the common quick-game host, and fetches
 * that API from the global `qg`. Its methods answer through callbacks, so callers use helpers such
 * as `callHost` to get a promise.
 */
import { type HostCall, requireHostGlobal } from '../host-call';
import type { QuickGameHost } from '../quick-game/host';

/**
 * Every field may be missing from the host's answer, so code that reads a player needs a fallback.
 */
export interface HuaweiPlayer {
  readonly playerId?: string;
  readonly playerLevel?: number;
  readonly displayName?: string;
  readonly hiResImageUri?: string;
  readonly imageUri?: string;
  readonly gameAuthSign?: string;
  readonly ts?: string;
}

interface StoreAccess {
  applicationID: string;
  publicKey: string;
}

export interface HuaweiHost extends QuickGameHost {
  /** Logs the player in, and runs the real-name check. */
  gameLoginWithReal: HostCall<{ forceLogin: 1; appid: string }, HuaweiPlayer>;
  createPurchaseIntent: HostCall<StoreAccess & { productId: string; developerPayload: string }>;
  /** Returns each purchase as JSON with its `purchaseToken`. */
  obtainOwnedPurchases: HostCall<
    StoreAccess,
    { readonly inAppPurchaseDataList?: readonly string[] }
  >;
  consumeOwnedPurchase: HostCall<StoreAccess & { purchaseToken: string }>;
  hasShortcutInstalled: HostCall<object, boolean>;
  installShortcut: HostCall;
  setClipboardData: HostCall<{ data: string }>;
}

export const qg = (): HuaweiHost => requireHostGlobal('qg');
