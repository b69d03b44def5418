import { TickManager } from '../../../core/tick-manager';
import type { ScreenRecorder } from '../../../ui/main/ports';
import { hostCallSucceeds, tryOrNull, withHostTimeout } from '../host-call';
import { type GameRecorder, tt, type VideoShare } from './host';

/** Minimum length of a recording, because the host refuses to share a shorter one. */
const MIN_SECONDS = 3;
const MAX_SECONDS = 270;
const STOP_TIMEOUT = 10;

/** Records the screen for a video that the player can share. */
export class Recorder implements ScreenRecorder {
  /** Returns the length of the current recording in seconds. Null while nothing is recorded. */
  private secondsSoFar: (() => number) | null = null;
  /** File of the latest recording, until it is shared. Empty if there is none. */
  private videoPath = '';
  /** Whether the host has reported the end of the latest recording. */
  private hasEnded = false;
  private onStop: (() => void) | null = null;

  constructor(private readonly recorder: GameRecorder) {
    this.recorder.onStart(() => {
      this.secondsSoFar = TickManager.startStopwatch();
      this.videoPath = '';
    });
    this.recorder.onStop(({ videoPath }) => {
      const seconds = this.secondsSoFar?.() ?? 0;
      this.secondsSoFar = null;
      this.hasEnded = true;
      if (seconds > MIN_SECONDS) this.videoPath = videoPath;
      this.onStop?.();
    });
  }

  get isRecording(): boolean {
    return this.secondsSoFar !== null;
  }

  start(): void {
    if (this.isRecording) return;
    this.hasEnded = false;
    tryOrNull(() => this.recorder.start({ duration: MAX_SECONDS }));
  }

  async stopAndCheckLength(): Promise<boolean | null> {
    const stopped = new Promise<void>((resolve) => {
      this.onStop = resolve;
    });
    const { isRecording } = this;
    tryOrNull(() => this.recorder.stop());
    if (isRecording) await withHostTimeout(STOP_TIMEOUT, stopped).catch(() => {});
    // If the host stays silent, the next recording must still be able to start.
    this.secondsSoFar = null;
    return this.hasEnded ? this.videoPath !== '' : null;
  }

  async share(): Promise<boolean> {
    const { videoPath } = this;
    if (!videoPath) return false;
    this.videoPath = '';
    const video: VideoShare = { channel: 'video', templateId: '', extra: { videoPath } };
    return hostCallSucceeds<VideoShare>(tt().shareAppMessage, video);
  }
}
