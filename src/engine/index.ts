export { Asset, type AssetValues } from './assets/asset';
export type { AssetsBundle } from './assets/assets-bundle';
export { type BundlePlace, bundles } from './assets/bundles';
export { downloadCache } from './assets/downloads';
export {
  fetchPackaged,
  fetchRemote,
  integrityCheck,
  isPermanentFailure,
  type Parser,
  replyStatus,
} from './assets/fetch-file';
export type { AssetType } from './assets/format';
export { type AssetLookup, Prefab } from './assets/prefab';
export { startFiles } from './assets/start-files';
export type { EaseName } from './base/ease';
export { Emitter } from './base/emitter';
export { callSafely, faults, messageOf } from './base/errors';
export {
  boundsOf,
  distance,
  type Insets,
  type Point,
  type Rect,
  rectContains,
  type Size,
} from './base/geometry';
export { random } from './base/random';
export { Atlas } from './draw/atlas';
export type { Color } from './draw/color';
export { Drawing } from './draw/drawing';
export { Frame } from './draw/frame';
export { FrameAnimation } from './draw/frame-animation';
export { Mask } from './draw/mask';
export { RemoteSprite, remotePictures } from './draw/remote-sprite';
export { takeSnapshot } from './draw/snapshot';
export { Sprite } from './draw/sprite';
export { fonts } from './draw/text/fonts';
export { Label } from './draw/text/label';
export { RichText } from './draw/text/rich-text';
export {
  type Host,
  type HttpReply,
  type HttpRequest,
  host,
  NetworkError,
  setHost,
  trackImport,
} from './host/host';
export { waitBeforeRetry } from './host/retry-pause';
export { fade, fadeInNewContent, fadeOutAndDestroy } from './motion/fade';
export { Rig } from './motion/rig';
export { rollNumber } from './motion/roll-number';
export { Skeleton } from './motion/skeleton';
export { Tween, type TweenOptions, tween } from './motion/tween';
export { tweens } from './motion/tweens';
export { Component } from './scene/component';
export { defineLiveProperties } from './scene/live-properties';
export { Node } from './scene/node';
export {
  createRegistered,
  registered,
  registeredClass,
  registeredName,
} from './scene/registry';
export { AudioClip } from './sound/audio-clip';
export { AudioSource } from './sound/audio-source';
export { stage } from './stage';
export { dropPendingWork, startEngine } from './start';
export { clock } from './time/clock';
export { lifetime } from './time/lifetime';
export { timers } from './time/timers';
export { isTouchable, listenersAt } from './touch/hit-test';
export {
  DOUBLE_TAP_SECONDS,
  GLANCE_SECONDS,
  strayTaps,
} from './touch/stray-taps';
export type { TouchEvent } from './touch/touch-event';
export { Button } from './ui/button';
export { EditBox } from './ui/edit-box';
export { setGrey } from './ui/grey-look';
export { Layout } from './ui/layout';
export { ListView } from './ui/list-view';
export { PageDots } from './ui/page-dots';
export { PageView } from './ui/page-view';
export { ProgressBar } from './ui/progress-bar';
export { RowWindow } from './ui/row-window';
export { ScrollView } from './ui/scroll-view';
export { TapObserver } from './ui/tap-observer';
export { Toggle, ToggleGroup } from './ui/toggle';
export { TouchBlocker } from './ui/touch-blocker';
export { uiSound } from './ui/ui-sound';
export { Widget } from './ui/widget';
