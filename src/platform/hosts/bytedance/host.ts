/*
 * Describes the parts of the ByteDance API that go beyond the common mini-game host, and fetches
 * that API from the global `tt`. Members marked optional may be absent at run time, so callers
 * have to check for them first, as the recorder setup does.
 */
import type { ShareMessage } from '../../platform-base';
import { type Callbacks, type HostCall, requireHostGlobal } from '../host-call';
import type { MiniGameHost, SubscribeCall } from '../mini-game/host';

export interface GameRecorder {
  /** Starts a recording, which stops by itself after `duration` seconds. */
  start(options: { readonly duration: number }): void;
  stop(): void;
  onStart(listener: () => void): void;
  onStop(listener: (result: { readonly videoPath: string }) => void): void;
}

export interface VideoShare {
  readonly channel: 'video';
  readonly templateId: string;
  readonly extra: { readonly videoPath: string };
}

export interface ByteDanceHost extends MiniGameHost {
  shareAppMessage(message: (ShareMessage | VideoShare) & Callbacks<unknown>): void;
  getGameRecorderManager?(): GameRecorder;
  openCustomerServiceConversation: HostCall<{ type: number; sessionFrom: string }>;
  requestSubscribeMessage: SubscribeCall;
  addShortcut: HostCall;
  checkScene?: HostCall<{ scene: string }, { readonly isExist: boolean }>;
  navigateToScene?: HostCall<{ scene: string }>;
  restartMiniProgramSync?(): void;
}

/**
 * Looks the global up on each call, so importing this module can't throw, but calling `tt()`
 * without the host does.
 */
export const tt = (): ByteDanceHost => requireHostGlobal('tt');
