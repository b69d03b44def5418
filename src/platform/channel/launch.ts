import { tryNow } from '../hosts/host-call';
import { unescaped } from '../launch-options';
import { callHost, type HostLaunch, type HostSystem, type Query } from './channel-host';
import type { Context } from './context';

/** Reads why the game was started, and keeps what is known of the device up to date. */
export function watchHost(sdk: Context): void {
  const { host, log } = sdk;
  const takeNetwork = ({ networkType }: { networkType: string }) => {
    sdk.systemInfo = { ...sdk.systemInfo, networkType };
  };
  callHost(host, 'getNetworkType').then(takeNetwork, () => log.debug('无法获取网络类型'));
  tryNow(() => host?.onNetworkStatusChange?.(takeNetwork));

  const readSystem = () => takeSystem(sdk, host?.getSystemInfoSync?.() ?? {});
  try {
    // First, since the way to pay hangs on it.
    readSystem();
    takeLaunch(sdk, attributedLaunch(sdk, host?.getLaunchOptionsSync?.() ?? {}));
    applyDebugSwitches(sdk);
  } catch (error) {
    log.error('sdk.getLaunchOptionsSync 异常', error);
  }
  const refresh = (): void => {
    callHost(host, 'getSystemInfo')
      .then((system) => takeSystem(sdk, system), readSystem)
      .catch(log.ignored('获取系统信息失败'));
  };
  tryNow(() => host?.onShow?.(refresh));
}

/** Who leaves before the first login still counts for the link that first brought them. */
function attributedLaunch({ storage }: Context, launch: HostLaunch): HostLaunch {
  if (storage.read('kvsdk:hasRun')) return storage.read('kvsdk:firstLaunch') ?? launch;
  storage.write('kvsdk:hasRun', true);
  if (Object.keys(launch.query ?? {}).length > 0) storage.write('kvsdk:firstLaunch', launch);
  return launch;
}

function takeLaunch(sdk: Context, launch: HostLaunch): void {
  const { scene = '', query = {}, referrerInfo, chatType } = launch;
  sdk.launchInfo = { scene: String(scene), query, referrerInfo, chatType };
  sdk.chCode = channelCodeOf(query);
  sdk.log.info('启动参数信息', sdk.launchInfo);
}

/** A scanned code has room for one value only, "scene", which is then a query of its own. */
function channelCodeOf({ ch_code, cc, channel, scene = '' }: Query): string {
  const inner = (key: string) => new RegExp(`(?:^|[?&])${key}=([^&]+)`).exec(unescaped(scene))?.[1];
  return ch_code || cc || channel || inner('ch_code') || inner('cc') || '';
}

const systemFields = [
  'brand',
  'model',
  'pixelRatio',
  'screenWidth',
  'screenHeight',
  'windowWidth',
  'windowHeight',
  'version',
  'system',
  'platform',
  'enableDebug',
] as const;

function takeSystem(sdk: Context, system: HostSystem): void {
  sdk.systemInfo = {
    networkType: sdk.systemInfo.networkType,
    ...Object.fromEntries(
      systemFields.map((field) => [field, system[field] ?? sdk.systemInfo[field]]),
    ),
    wxSDKVersion: system.SDKVersion,
    appName: system.appName?.toLowerCase() || sdk.sdkPlatform,
    appId: system.host?.appId ?? '',
  };
  if (system.enableDebug) sdk.log.level = 'debug';
}

function applyDebugSwitches(sdk: Context): void {
  const wanted = sdk.debugSwitch('kv_console');
  if (wanted && sdk.host?.setEnableDebug) {
    sdk.log.level = wanted === '1' ? 'debug' : 'info';
    sdk.host.setEnableDebug({ enableDebug: wanted === '1' });
  }
  sdk.settings.isDebug = sdk.debugSwitch('kv_is_debug') === '1';
}
