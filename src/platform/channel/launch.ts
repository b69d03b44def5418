import { tryOrNull } from '../hosts/host-call';
import { decodeUriText } from '../launch-options';
import { callHost, type HostLaunch, type HostSystem, type Query } from './channel-host';
import type { Context } from './context';

/**
 * Reads the data with which the host launched the game, and keeps the data about the device up to
 * date.
 */
export function loadLaunchAndDeviceInfo(sdk: Context): void {
  const { host, log } = sdk;
  const takeNetwork = ({ networkType }: { networkType: string }) => {
    sdk.systemInfo = { ...sdk.systemInfo, networkType };
  };
  callHost(host, 'getNetworkType').then(takeNetwork, () => log.debug('无法获取网络类型'));
  tryOrNull(() => host?.onNetworkStatusChange?.(takeNetwork));

  const readSystem = () => updateSystemInfo(sdk, host?.getSystemInfoSync?.() ?? {});
  try {
    // Read the system first, because the way to pay depends on it.
    readSystem();
    setLaunchInfo(sdk, chooseAttributedLaunch(sdk, host?.getLaunchOptionsSync?.() ?? {}));
    applyDebugSwitches(sdk);
  } catch (error) {
    log.error('sdk.getLaunchOptionsSync 异常', error);
  }
  const refresh = (): void => {
    callHost(host, 'getSystemInfo')
      .then((system) => updateSystemInfo(sdk, system), readSystem)
      .catch(log.logAndIgnore('获取系统信息失败'));
  };
  tryOrNull(() => host?.onShow?.(refresh));
}

/**
 * Returns the launch that shows where the player came from. Until the first login, this is the very
 * first launch if it came through a link, and otherwise the current one.
 */
function chooseAttributedLaunch({ storage }: Context, launch: HostLaunch): HostLaunch {
  if (storage.read('kvsdk:hasRun')) return storage.read('kvsdk:firstLaunch') ?? launch;
  storage.write('kvsdk:hasRun', true);
  if (Object.keys(launch.query ?? {}).length > 0) storage.write('kvsdk:firstLaunch', launch);
  return launch;
}

function setLaunchInfo(sdk: Context, launch: HostLaunch): void {
  const { scene = '', query = {}, referrerInfo, chatType } = launch;
  sdk.launchInfo = { scene: String(scene), query, referrerInfo, chatType };
  sdk.chCode = readChannelCode(query);
  sdk.log.info('启动参数信息', sdk.launchInfo);
}

/**
 * Returns the code of the channel by which the player came. A scanned code has room for only one
 * value, `scene`, which then contains a query of its own.
 */
function readChannelCode({ ch_code, cc, channel, scene = '' }: Query): string {
  const inner = (key: string) =>
    new RegExp(`(?:^|[?&])${key}=([^&]+)`).exec(decodeUriText(scene))?.[1];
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

function updateSystemInfo(sdk: Context, system: HostSystem): void {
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
  const wanted = sdk.getDebugSwitch('kv_console');
  if (wanted && sdk.host?.setEnableDebug) {
    sdk.log.level = wanted === '1' ? 'debug' : 'info';
    sdk.host.setEnableDebug({ enableDebug: wanted === '1' });
  }
  sdk.settings.isDebug = sdk.getDebugSwitch('kv_is_debug') === '1';
}
