import { installAnalytics } from './analytics';
import { installBytedance, installQq, installWechat } from './mini-games';
import { installAndroidShell, installIosShell } from './native-shell';
import { installHuawei, installOppo, installVivo } from './quick-games';
import { StandIn, type StandInOptions } from './stand-in';

const hosts = {
  android: installAndroidShell,
  ios: installIosShell,
  wechat: installWechat,
  qq: installQq,
  bytedance: installBytedance,
  huawei: installHuawei,
  oppo: installOppo,
  vivo: installVivo,
};

export type HostName = keyof typeof hosts;

/**
 * Installs the globals of this host in place of any other host's. Call it before the game starts.
 */
export function installStandIn(name: HostName, options: StandInOptions): StandIn {
  removeStandIn();
  const standIn = new StandIn(options, (itself) => {
    hosts[name](itself);
    // The native shells take analytics through `callStatic`, as classes such as `TAAnalytics`.
    if (name !== 'android' && name !== 'ios') installAnalytics(itself.record);
  });
  standIn.startApp();
  return standIn;
}

export function removeStandIn(): void {
  // A global missing from this list would survive a switch to another host.
  for (const name of ['nativeShell', 'wx', 'qq', 'tt', 'qg', 'ThinkingData', 'GravityEngine']) {
    Reflect.deleteProperty(globalThis, name);
  }
}
