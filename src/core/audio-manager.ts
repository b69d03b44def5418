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
import { festivals, musicOverride } from './ports';
import { PrefUtils } from './pref-utils';

/** Seconds between two attempts to start the music. */
const MUSIC_RETRY = 1;
/**
 * Music of the lane, the street where the main game takes place: the usual track, and one for a
 * festival.
 */
const laneMusic: readonly string[] = [AudioPath.BGM, AudioPath.HALLOWEEN_BGM];
/**
 * Milliseconds within which a sound must be loaded. If it played later, it would only startle the
 * player.
 */
const SOUND_TIMEOUT = 1000;
/**
 * Maximum number of seconds before a missing or damaged file is loaded again. Each pause is twice
 * as long as the one before, up to this limit.
 */
const LONGEST_RETRY_PAUSE = 600;

/**
 * Why the game is silent: the app is in the background, a video with its own sound covers the game,
 * the loading screen still hides it, or the player continues in another window or on another
 * device.
 */
type Silence = 'background' | 'video' | 'loading' | 'elsewhere';

interface Failure {
  /** Seconds until the next attempt. 0 if only the network failed. */
  readonly pause: number;
  /** Time of the next attempt, by `clock.steadyTime`. */
  readonly end: number;
}

/**
 * Plays sounds and music by their paths. If a sound can't be loaded, it is merely silent, and a
 * later call tries again.
 */
@registered('AudioManager')
export class AudioManager extends BaseManager {
  /** Plays the music and all short sounds. */
  private source: AudioSource | null = null;

  private readonly clips = new Map<string, AudioClip>();
  private readonly loading = new Map<string, Promise<AudioClip | null>>();
  /** Clips that couldn't be loaded, by path. */
  private readonly failures = new Map<string, Failure>();
  private readonly playedInFrame = new Set<string>();

  /** The track that the game wants to play. It is remembered while the music is stopped. */
  private music = '';
  private wantsMusic = false;
  /** Reasons why the music is silent now. During a video, short sounds are silent, too. */
  private readonly silences = new Set<Silence>();
  private retry = 0;

  static get instance(): AudioManager {
    return Entry.require(AudioManager);
  }

  setupAudioSource(): void {
    this.source = stage.root.addComponent(AudioSource);
  }

  // ---- settings ----

  /** Whether short sounds are switched on. The music has a setting of its own. */
  get isAudioOn(): boolean {
    return PrefUtils.getBool(SettingAudioPrefKey, true);
  }
  set isAudioOn(value: boolean) {
    PrefUtils.setBool(SettingAudioPrefKey, value);
  }

  /** Setting this only stores the value. The caller must also stop or resume the music. */
  get isMusicOn(): boolean {
    return PrefUtils.getBool(SettingMusicPrefKey, true);
  }
  set isMusicOn(value: boolean) {
    PrefUtils.setBool(SettingMusicPrefKey, value);
  }

  /** Between 0 and 1. */
  set volume(value: number) {
    if (this.source) this.source.volume = value;
  }

  // ---- sounds ----

  /** Plays a sound at most once per frame, even if several calls were waiting for it to load. */
  playAudio(path: string, volumeScale = 1): void {
    if (!this.canPlaySounds) return;
    const latest = clock.steadyTime() + SOUND_TIMEOUT;
    this.whenLoaded(path, (clip) => {
      const isWanted = this.canPlaySounds && clock.steadyTime() <= latest;
      if (!isWanted || this.playedInFrame.has(path)) return;
      this.playedInFrame.add(path);
      this.source?.playOneShot(clip, volumeScale);
    });
  }

  /**
   * Loads sounds in advance, one after the other, so that they play without delay the first time,
   * too.
   */
  async preloadSounds(paths: readonly string[]): Promise<void> {
    for (const path of paths) {
      if (!this.source || !this.isAudioOn) return;
      if (!this.clips.has(path)) await (this.loading.get(path) ?? this.loadClip(path));
    }
  }

  /*
   * Music starts only if it is still wanted when it has loaded. Attempts are repeated until it
   * plays, because the player may switch the music on later, or the network may return.
   */

  /**
   * Starts a track unless it is playing already. The previous track continues until the new one has
   * loaded.
   */
  playMusic(path: string): void {
    this.music = path;
    if (!this.isWantedMusicPlaying) this.resumeMusic();
  }

  playMusicOfPlace(): void {
    this.playMusic(this.getCurBGM());
  }

  /**
   * Called when a festival begins or ends. Changes the music of the lane (the street where the main
   * game takes place), and leaves any other track alone.
   */
  updateFestivalMusic(): void {
    if (laneMusic.includes(this.music)) this.playMusicOfPlace();
  }

  scheduleToPlayMusic(path: string, delay = 0): void {
    this.music = path;
    this.wantsMusic = true;
    this.retryMusicAfter(delay);
  }

  /** Plays a track for a while. Returns a function that goes back to the previous track. */
  playInterlude(path: string): () => void {
    const before = this.music || this.getCurBGM();
    this.playMusic(path);
    return () => {
      if (this.music !== path) return;
      this.playMusic(laneMusic.includes(before) ? this.getCurBGM() : before);
    };
  }

  /** Starts the current track from its beginning. */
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

  /** Starts the music again, unless there is another reason for silence. */
  endSilence(reason: Silence): void {
    if (this.silences.delete(reason)) this.startMusicIfWanted();
  }

  /** Returns the track for the place where the player is. */
  getCurBGM(): string {
    return (
      musicOverride.first() ?? (festivals.isHalloween() ? AudioPath.HALLOWEEN_BGM : AudioPath.BGM)
    );
  }

  get isMusicPlaying(): boolean {
    return this.source?.isPlaying ?? false;
  }

  // ---- life ----

  protected override onInit(): void {
    uiSound.play = (sound, volume) =>
      // Buttons use the name "button". All other values are paths.
      this.playAudio(sound === 'button' ? AudioPath.SFX_BUTTONPRESS : sound, volume);
  }

  protected override onUpdate(): void {
    // Clearing a set allocates memory even if the set is empty.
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
    if (!this.isMusicWanted(music)) return;
    const isHere = this.clips.has(music);
    this.whenLoaded(music, (clip) => {
      const { source } = this;
      // Several calls may have waited for this track. Only the first one starts it.
      if (!source || !this.isMusicWanted(music) || (!isHere && this.isWantedMusicPlaying)) return;
      source.clip = clip;
      source.loop = true;
      source.play();
    });
  }

  private isMusicWanted(music: string): boolean {
    const isPresent = !!music && music === this.music;
    return isPresent && this.wantsMusic && this.isMusicOn && this.silences.size === 0;
  }

  /**
   * Calls `play` as soon as the clip is loaded, or at once if it already is. If the clip can't be
   * loaded, `play` isn't called.
   */
  private whenLoaded(path: string, play: (clip: AudioClip) => void): void {
    const clip = this.clips.get(path);
    if (clip) play(clip);
    else
      void (this.loading.get(path) ?? this.loadClip(path)).then((loaded) => loaded && play(loaded));
  }

  /** Loaded clips are kept until the game ends. */
  private async loadClip(path: string): Promise<AudioClip | null> {
    // Without a source, the game has ended.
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
        // A load that is interrupted by the end of the game needs no warning.
        if (this.source && !failure) Logger.warn(`The sound "${path}" can't be loaded:`, error);
        // After a network failure, the next attempt may follow at once, because the network can
        // return within a second. A damaged file would be downloaded in vain each time, so the
        // pauses between its attempts grow.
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
