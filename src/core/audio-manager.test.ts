/*
 * Tests AudioManager with sound files that arrive only when a test says so. Before each test, a
 * new NodeHost gets a `play` that notes names in `heard`, and `loadAudioAsync` is replaced by
 * promises that stay open in `waiting` until `arrive` settles them. A test can therefore stop the
 * music, start a video or let time pass between a request and its arrival. `clock.runFrame(1)`
 * advances the timers by one second, the interval at which AudioManager retries its music.
 */
import { afterEach, beforeEach, expect, it, onTestFinished, vi } from 'vitest';
import { AudioClip, clock, NetworkError, setHost, stage, uiSound } from '../engine';
import { NodeHost } from '../engine/host/node/node-host';
import { AssetsManager } from './assets/assets-manager';
import { AudioManager } from './audio-manager';
import { AudioPath } from './audio-path';
import { Entry } from './entry';
import { Logger } from './logger';
import { overrideSlot } from './port';
import { festivals } from './ports';

const { BGM, COOK_BGMMMMM, HALLOWEEN_BGM, SFX_BUTTONPRESS } = AudioPath;

/** File names of all sounds that were played. */
let heard: string[];
/** Clips that are still loading, each with the function that ends its load. */
let waiting: Map<string, (clip: AudioClip | Error) => void>;
let entry: Entry;
let audio: AudioManager;

beforeEach(() => {
  Logger.divert(() => {});
  heard = [];
  waiting = new Map();
  const host = new NodeHost();
  const { play } = host.sound;
  Object.assign(host, {
    sound: {
      ...host.sound,
      play: (...[data, options]: Parameters<typeof play>) => {
        // Music and short sounds both pass through here, so `heard` counts starts, not loads.
        heard.push((data as { name?: string }).name ?? '');
        return play(data, options);
      },
    },
  });
  setHost(host);
  entry = stage.root.addComponent(Entry);
  entry.getOrCreate(AssetsManager);
  entry.getOrCreate(AudioManager);
  Object.assign(AssetsManager.instance, {
    loadAudioAsync: (path: string) =>
      new Promise<AudioClip>((resolve, reject) =>
        waiting.set(path, (clip) => (clip instanceof Error ? reject(clip) : resolve(clip))),
      ),
  });
  audio = AudioManager.instance;
  // Without a source, `loadClip` returns null before it requests a file, and nothing would ever be
  // waiting.
  audio.setupAudioSource();
});

afterEach(() => entry.destroy());

/**
 * Ends the load of a path with a clip, or with `failure` if there is one. If nothing waits for the
 * path, this only lets pending callbacks run.
 */
async function arrive(path: string, failure?: Error): Promise<void> {
  const data = { duration: 60, name: path.replace(/.*\//, '') };
  waiting.get(path)?.(failure ?? new AudioClip(path, data));
  waiting.delete(path);
  // `setImmediate` fires after the pending promise callbacks, so the chain behind the load, down
  // to `source.play`, has finished when this returns.
  await new Promise((resolve) => setImmediate(resolve));
}

it('starts only the track that is still wanted when it has loaded, and starts it once', async () => {
  // The third call joins the load of the second, so two callbacks wait for one clip. The later
  // callback finds the track playing and does nothing.
  for (const track of [BGM, COOK_BGMMMMM, COOK_BGMMMMM]) audio.playMusic(track);
  await arrive(COOK_BGMMMMM);
  await arrive(BGM);
  expect(heard).toEqual(['cook_bgmmmmm']);

  audio.stopMusic();
  expect(audio.isMusicPlaying).toBe(false);
  // BGM came too late to be started, but its clip was kept. It now plays within this call, without
  // another load.
  audio.playMusic(BGM);
  expect(heard).toEqual(['cook_bgmmmmm', 'bgm']);
});

it.each([
  ['stopped', () => audio.stopMusic()],
  ['switched off', () => Object.assign(audio, { isMusicOn: false })],
  ['silenced by leaving the app', () => audio.onAppEnterBackground()],
])("doesn't start music that was %s while it was loading", async (_, leave) => {
  audio.playMusic(BGM);
  leave();
  await arrive(BGM);
  expect(heard).toEqual([]);
  // Undoes whichever case ran: the setting, the silence of the background, or the stop.
  audio.isMusicOn = true;
  audio.onAppEnterForeground();
  audio.resumeMusic();
  expect(audio.isMusicPlaying).toBe(true);
});

it('is silent during a video, even if the player leaves the app and returns meanwhile', async () => {
  audio.playMusic(BGM);
  await arrive(BGM);
  audio.playAudio(SFX_BUTTONPRESS);
  audio.beginSilence('video');
  // This sound was requested before the video began, so `playAudio` has to check for silence again
  // on arrival.
  await arrive(SFX_BUTTONPRESS);
  audio.playAudio(SFX_BUTTONPRESS);
  expect(heard).toEqual(['bgm']);
  // Returning to the app removes only the reason 'background'. The reason 'video' remains, so the
  // music stays off.
  audio.onAppEnterBackground();
  audio.onAppEnterForeground();
  audio.playMusic(BGM);
  expect(audio.isMusicPlaying).toBe(false);
  audio.endSilence('video');
  expect(audio.isMusicPlaying).toBe(true);
});

it("retries scheduled music until it plays, and doesn't restart it after that", async () => {
  audio.isMusicOn = false;
  audio.scheduleToPlayMusic(BGM, 1);
  clock.runFrame(1);
  expect(waiting.size).toBe(0);
  audio.isMusicOn = true;
  clock.runFrame(1);
  await arrive(BGM, new NetworkError('offline', 'a file'));
  // A network failure sets a pause of 0, so the very next attempt may load the file again.
  clock.runFrame(1);
  await arrive(BGM);
  for (let second = 0; second < 3; second++) clock.runFrame(1);
  expect(heard).toEqual(['bgm']);
});

it("switches the lane's music when a festival begins or ends, but no other track", async () => {
  const end = overrideSlot(festivals, { isHalloween: () => true });
  audio.playMusicOfPlace();
  await arrive(HALLOWEEN_BGM);
  audio.updateFestivalMusic();
  const leave = audio.playInterlude(COOK_BGMMMMM);
  await arrive(COOK_BGMMMMM);
  end();
  audio.updateFestivalMusic();
  expect(heard).toEqual(['halloween_bgm', 'cook_bgmmmmm']);
  // The interlude began during the festival, but going back asks for the present lane track, which
  // is now BGM.
  leave();
  await arrive(BGM);
  // `splice(0)` also empties `heard`, so the last check sees only what plays after this.
  expect(heard.splice(0)).toEqual(['halloween_bgm', 'cook_bgmmmmm', 'bgm']);

  onTestFinished(overrideSlot(festivals, { isHalloween: () => true }));
  audio.updateFestivalMusic();
  expect(heard).toEqual(['halloween_bgm']);
});

it('continues a track until the next one has loaded, and keeps it if the player returns before that', async () => {
  audio.playMusicOfPlace();
  await arrive(BGM);
  audio.playMusic(COOK_BGMMMMM);
  expect(audio.isMusicPlaying).toBe(true);
  // BGM is still the clip of the source, so this only changes the wanted track back. The other
  // track then arrives unwanted.
  audio.playMusicOfPlace();
  await arrive(COOK_BGMMMMM);
  for (let second = 0; second < 3; second++) clock.runFrame(1);
  expect(heard).toEqual(['bgm']);
});

it("retries every track that couldn't be loaded because the network was away", async () => {
  audio.playMusic(COOK_BGMMMMM);
  await arrive(COOK_BGMMMMM, new NetworkError('offline', 'a file'));
  clock.runFrame(1);
  await arrive(COOK_BGMMMMM);
  expect(audio.isMusicPlaying).toBe(true);
});

it('skips a sound that has loaded too late', async () => {
  const now = clock.steadyTime();
  audio.playAudio(SFX_BUTTONPRESS);
  // The sound is late even if no frame has passed, because the app was in the background.
  const time = vi.spyOn(clock, 'steadyTime').mockReturnValue(now + 4000);
  onTestFinished(() => time.mockRestore());
  // The limit was 1000 ms after the request, and 4000 ms have passed.
  await arrive(SFX_BUTTONPRESS);
  expect(heard).toEqual([]);
  audio.playAudio(SFX_BUTTONPRESS);
  expect(heard).toHaveLength(1);
});

it('plays a sound once per frame, even if it was requested twice while loading, and loads it again after a failure', async () => {
  uiSound.play('button');
  await arrive(SFX_BUTTONPRESS, new NetworkError('offline', 'a file'));
  uiSound.play('button');
  uiSound.play('button');
  await arrive(SFX_BUTTONPRESS);
  expect(heard).toHaveLength(1);
  // A new frame clears `playedInFrame`. Of the next two requests for the same path, again only one
  // is heard.
  clock.runFrame(0.02);
  uiSound.play('button');
  audio.playAudio(SFX_BUTTONPRESS);
  expect(heard).toHaveLength(2);
});

it('waits longer and longer before it downloads a damaged track again', async () => {
  let now = 0;
  const time = vi.spyOn(clock, 'steadyTime').mockImplementation(() => now);
  onTestFinished(() => time.mockRestore());
  audio.playMusic(BGM);
  let downloads = 0;
  for (; now < 600_000; now += 1000) {
    // `arrive` removes the path from `waiting`, so its presence here means a new download.
    if (waiting.has(BGM)) downloads++;
    await arrive(BGM, new Error('damaged'));
    clock.runFrame(1);
  }
  // The pauses are 2, 4, 8 seconds and so on. The ninth failure, at 518 seconds, sets a pause of
  // 512, which outlasts the loop.
  expect(downloads).toBeLessThan(12);
  // No pause exceeds 600 seconds, so this jump is enough to end the current one.
  now += 600_000;
  clock.runFrame(1);
  await arrive(BGM);
  expect(audio.isMusicPlaying).toBe(true);
});

it('loads no sound for a view that outlives the game', async () => {
  entry.destroy();
  // `uiSound.play` still leads to the old manager. Its source is null, so `loadClip` gives up
  // before it requests the file.
  uiSound.play('late');
  await new Promise((resolve) => setImmediate(resolve));
  expect(waiting.size).toBe(0);
});
