import {
  type AudioClip,
  AudioSource,
  clock,
  isPermanentFailure,
  registered,
  stage,
  timers,
  uiSound,
} from '../engine';
import { AssetsManager } from './assets/assets-manager';
import { AudioPath } from './audio-path';
import { BaseManager } from './base-manager';
import { Entry } from './entry';
import { SettingAudioPrefKey, SettingMusicPrefKey } from './framework-enum';
import { Logger } from './logger';
import { festivals, placeMusic } from './ports';
import { PrefUtils } from './pref-utils';

/** In seconds. */
const MUSIC_RETRY = 1;
/** The lane's own tracks, one for festivals. */
const laneMusic: readonly string[] = [AudioPath.BGM, AudioPath.HALLOWEEN_BGM];
/** Milliseconds that a sound may take to arrive. Later it would only startle the player. */
const SOUND_TIMEOUT = 1000;
/** Seconds between two attempts at a file that is missing or damaged: they double until this. */
const LONGEST_RETRY_PAUSE = 600;

/**
 * The app is in the background, a video with a sound of its own covers the game, the player has yet to
 * see it, or has gone on in another window or on another device.
 */
type Silence = 'background' | 'video' | 'loading' | 'elsewhere';

interface Failure {
  /** In seconds; 0 when only the line failed. */
  readonly pause: number;
  /** By `clock.steadyTime`. */
  readonly end: number;
}

/**
 * Sounds and music by their paths. What can't be loaded stays silent and nothing else: a later
 * call tries again.
 */
@registered('AudioManager')
export class AudioManager extends BaseManager {
  /** Plays the music and all short sounds. */
  private source: AudioSource | null = null;

  private readonly clips = new Map<string, AudioClip>();
  private readonly loading = new Map<string, Promise<AudioClip | null>>();
  /** What could not be loaded, by its path. */
  private readonly failures = new Map<string, Failure>();
  private readonly playedInFrame = new Set<string>();

  /** The track that the game wants to hear. It stays known while the music is stopped. */
  private music = '';
  private wantsMusic = false;
  /** Why the music has to be silent now. Under a video short sounds are, too. */
  private readonly silences = new Set<Silence>();
  private retry = 0;

  static get instance(): AudioManager {
    return Entry.require(AudioManager);
  }

  setupAudioSource(): void {
    this.source = stage.root.addComponent(AudioSource);
  }

  // ---- settings ----

  get isAudioOn(): boolean {
    return PrefUtils.getBool(SettingAudioPrefKey, true);
  }
  set isAudioOn(value: boolean) {
    PrefUtils.setBool(SettingAudioPrefKey, value);
  }

  /** Whoever switches it also stops or resumes the music. */
  get isMusicOn(): boolean {
    return PrefUtils.getBool(SettingMusicPrefKey, true);
  }
  set isMusicOn(value: boolean) {
    PrefUtils.setBool(SettingMusicPrefKey, value);
  }

  /** 0 to 1. */
  set volume(value: number) {
    if (this.source) this.source.volume = value;
  }

  // ---- sounds ----

  /** Once a frame and path, also for all calls that wait for the same sound. */
  playAudio(path: string, volumeScale = 1): void {
    if (!this.canPlaySounds) return;
    const latest = clock.steadyTime() + SOUND_TIMEOUT;
    this.whenLoaded(path, (clip) => {
      const isWanted = this.canPlaySounds && clock.steadyTime() <= latest;
      if (isWanted && this.isFirstInFrame(path)) this.source?.playOneShot(clip, volumeScale);
    });
  }

  /** Brings sounds ahead, one after the other, so that the first one is as quick as all others. */
  async preloadSounds(paths: readonly string[]): Promise<void> {
    for (const path of paths) {
      if (!this.source || !this.isAudioOn) return;
      if (!this.clips.has(path)) await (this.loading.get(path) ?? this.loadClip(path));
    }
  }

  /*
   * Music: only the track that is wanted when it has loaded begins. It is tried until it plays: the
   * player may switch the music on later, the network may return.
   */

  /** If it plays already, it goes on. Until it has loaded, the track before it does. */
  playMusic(path: string): void {
    this.music = path;
    if (!this.isWantedMusicPlaying) this.resumeMusic();
  }

  playMusicOfPlace(): void {
    this.playMusic(this.getCurBGM());
  }

  /** One has begun or ended. Where another track plays, it goes on. */
  updateFestivalMusic(): void {
    if (laneMusic.includes(this.music)) this.playMusicOfPlace();
  }

  scheduleToPlayMusic(path: string, delay = 0): void {
    this.music = path;
    this.wantsMusic = true;
    this.retryMusicAfter(delay);
  }

  /** Plays a track for a while; the result brings back the one before it. */
  playInterlude(path: string): () => void {
    const before = this.music || this.getCurBGM();
    this.playMusic(path);
    return () => {
      if (this.music !== path) return;
      this.playMusic(laneMusic.includes(before) ? this.getCurBGM() : before);
    };
  }

  /** Begins the present track again. */
  resumeMusic(): void {
    this.wantsMusic = true;
    this.startMusicIfWanted();
    this.retryMusicAfter(MUSIC_RETRY);
  }

  stopMusic(): void {
    this.wantsMusic = false;
    this.source?.stop();
  }

  /** Same as `stopMusic`, because `resumeMusic` always begins a track again. */
  pauseMusic(): void {
    this.stopMusic();
  }

  beginSilence(reason: Silence): void {
    this.silences.add(reason);
    this.source?.stop();
  }

  /** The music begins again, unless there is another reason. */
  endSilence(reason: Silence): void {
    if (this.silences.delete(reason)) this.startMusicIfWanted();
  }

  /** The track of the place where the player is. */
  getCurBGM(): string {
    return (
      placeMusic.first() ?? (festivals.isHalloween() ? AudioPath.HALLOWEEN_BGM : AudioPath.BGM)
    );
  }

  get isMusicPlaying(): boolean {
    return this.source?.isPlaying ?? false;
  }

  // ---- life ----

  protected override onInit(): void {
    uiSound.play = (sound, volume) =>
      // Buttons have their own by name.
      this.playAudio(sound === 'button' ? AudioPath.SFX_BUTTONPRESS : sound, volume);
  }

  protected override onUpdate(): void {
    // To clear a set allocates, even an empty one.
    if (this.playedInFrame.size > 0) this.playedInFrame.clear();
  }

  override onAppEnterBackground(): void {
    this.beginSilence('background');
  }

  override onAppEnterForeground(): void {
    this.endSilence('background');
  }

  override onDestroy(): void {
    timers.cancel(this.retry);
    this.source?.destroy();
    this.source = null;
    for (const path of this.clips.keys()) AssetsManager.release(path, 'audio');
    this.clips.clear();
  }

  // ---- inside ----

  private get canPlaySounds(): boolean {
    return this.isAudioOn && !this.silences.has('video');
  }

  private get isWantedMusicPlaying(): boolean {
    return this.isMusicPlaying && this.source?.clip === this.clips.get(this.music);
  }

  private retryMusicAfter(delay: number): void {
    timers.cancel(this.retry);
    this.retry = timers.loopUntil(
      delay,
      MUSIC_RETRY,
      () => this.isWantedMusicPlaying || this.loading.has(this.music) || this.startMusicIfWanted(),
      () => this.isWantedMusicPlaying || !this.wantsMusic,
    );
  }

  private startMusicIfWanted(): void {
    const { music } = this;
    if (!this.isWanted(music)) return;
    const isHere = this.clips.has(music);
    this.whenLoaded(music, (clip) => {
      const { source } = this;
      // Of all calls that waited for it, one begins it.
      if (!source || !this.isWanted(music) || (!isHere && this.isWantedMusicPlaying)) return;
      source.clip = clip;
      source.loop = true;
      source.play();
    });
  }

  private isWanted(music: string): boolean {
    const isPresent = !!music && music === this.music;
    return isPresent && this.wantsMusic && this.isMusicOn && this.silences.size === 0;
  }

  private isFirstInFrame(path: string): boolean {
    const isFirst = !this.playedInFrame.has(path);
    this.playedInFrame.add(path);
    return isFirst;
  }

  /** At once when the clip is here. */
  private whenLoaded(path: string, play: (clip: AudioClip) => void): void {
    const clip = this.clips.get(path);
    if (clip) play(clip);
    else
      void (this.loading.get(path) ?? this.loadClip(path)).then((loaded) => loaded && play(loaded));
  }

  /** A clip stays for the whole run. */
  private async loadClip(path: string): Promise<AudioClip | null> {
    // The game has ended.
    if (!this.source) return null;
    const failure = this.failures.get(path);
    if (failure && clock.steadyTime() < failure.end) return null;
    const loading = AssetsManager.instance
      .loadAudioAsync(path)
      .then((clip) => {
        this.clips.set(path, clip);
        return clip;
      })
      .catch((error) => {
        // What the end of the game cuts off is no loss.
        if (this.source && !failure) Logger.warn(`No sound "${path}":`, error);
        // The line may be back in a second, but a damaged file would be downloaded in vain each time.
        const pause = isPermanentFailure(error)
          ? Math.min(2 * (failure?.pause || 1), LONGEST_RETRY_PAUSE)
          : 0;
        this.failures.set(path, { pause, end: clock.steadyTime() + pause * 1000 });
        return null;
      })
      .finally(() => this.loading.delete(path));
    this.loading.set(path, loading);
    return loading;
  }
}
