import { type HostCall, requireHostGlobal } from '../host-call';
import type { QuickGameHost, TokenLogin } from '../quick-game/host';

export interface VivoHost extends QuickGameHost {
  login: TokenLogin;
  /** Takes the order as JSON, signed by the game server. */
  pay: HostCall<{ orderInfo: string }>;
  setClipboardData: HostCall<{ text: string }>;
}

export const qg = (): VivoHost => requireHostGlobal('qg');
