/** The containers that hold the views on the screen, from back to front. */
export enum ViewLayer {
  Root = 0,
  Content = 1,
  Popup = 2,
  Animation = 3,
  Guide = 4,
  Top = 5,
  Supreme = 6,
}

/**
 * How a view appears and disappears. Each value has an animator class, named "View" + value +
 * "Animator".
 */
export enum ViewAnimation {
  Default = 0,
  DelayDefault = 1,
  DownUpSlide = 2,
  LeftSlide = 3,
  MinScale = 4,
  ReleaseLeftSlide = 5,
  Scale = 6,
  /**
   * No animation. For views that change behind the curtain (the picture that covers the screen
   * while something loads), where an animation would be invisible.
   */
  None = 7,
}

export const FrameworkEvent = {
  OpenView: 'framework.open_view',
  HideView: 'framework.hide_view',
} as const;

export const SettingMusicPrefKey = 'framework.setting.music';
export const SettingAudioPrefKey = 'framework.setting.audio';

export enum PLATFORM_TYPE {
  ANDROID = 0,
  IOS = 1,
  WEB = 2,
  MiniWechat = 3,
  QQ = 4,
  BYTEDANCE = 5,
  MiniVivo = 6,
  OPPO_MINI = 7,
  HUAWEI_MINI = 8,
}

export enum CHANNEL {
  NONE = 0,
  Android = 1,
  iOS = 2,
}

declare module './event-name' {
  interface EventPayloads {
    [FrameworkEvent.OpenView]: [viewName: string];
    [FrameworkEvent.HideView]: [viewName: string];
  }
}
