import { installAnalytics } from './analytics';
import { bytedance, qq, wechat } from './mini-games';
import { nativeShell } from './native-shell';
import { huawei, oppo, vivo } from './quick-games';
import { StandIn, type StandInOptions } from './stand-in';

const hosts = { android: nativeShell, ios: nativeShell, wechat, qq, bytedance, huawei, oppo, vivo };

export type HostName = keyof typeof hosts;

/** Puts that host's globals in the place of any other's. It comes before the game starts. */
export function installStandIn(name: HostName, options: StandInOptions): StandIn {
  removeStandIn();
  const standIn = new StandIn(options);
  hosts[name](standIn);
  if (hosts[name] !== nativeShell) installAnalytics(standIn.record);
  return standIn;
}

export function removeStandIn(): void {
  for (const name of ['nativeShell', 'wx', 'qq', 'tt', 'qg', 'ThinkingData', 'GravityEngine']) {
    Reflect.deleteProperty(globalThis, name);
  }
}
