import { clock, timers } from '../../engine';
import { tryOrNull } from '../hosts/host-call';
import type { Context } from './context';
import { toRedactedText } from './log';

const methods = ['log', 'info', 'warn', 'debug', 'error'] as const;
/** The interval and the period are in seconds. */
const REPORT_INTERVAL = 600;
const CAPTURE_PERIOD = 3600;
const MAX_LINES = 500;

interface Line {
  readonly time_at: number;
  readonly level: string;
  readonly text: string;
}

/**
 * Sends the console output of a device to the service, for one hour after the support has asked for
 * it.
 */
export class LogCollector {
  private lines: Line[] = [];
  private captureUntil = 0;
  private isRecording = false;
  private isInstalled = false;

  constructor(private readonly sdk: Context) {}

  get isCapturing(): boolean {
    return clock.wallTime() < this.captureUntil;
  }

  startReportingConsole(): void {
    if (this.isInstalled) return;
    this.isInstalled = true;
    this.captureUntil = this.sdk.storage.read('kvsdk:captureUntil') ?? 0;
    for (const level of methods) {
      const write = console[level].bind(console);
      console[level] = (...parts: unknown[]) => {
        write(...parts);
        this.record(level, parts);
      };
    }
    tryOrNull(() => this.sdk.host?.onError?.((error) => this.record('error', [error])));
    timers.loop(REPORT_INTERVAL, REPORT_INTERVAL, () => this.sendCollectedLines());
  }

  startTimedCapture(): void {
    this.captureUntil = clock.wallTime() + CAPTURE_PERIOD * 1000;
    this.sdk.storage.write('kvsdk:captureUntil', this.captureUntil);
  }

  /** Sends the collected lines. If they don't arrive, they are sent with the next report. */
  sendCollectedLines(): void {
    const logs = this.lines.splice(0);
    if (logs.length === 0) return;
    this.sdk.post('/plat/v1/log/report', { logs }, { sendSystemInfo: true }).catch(() => {
      this.lines = [...logs, ...this.lines].slice(-MAX_LINES);
    });
  }

  private record(level: string, parts: readonly unknown[]): void {
    // `isRecording` is checked because turning a value into text may run code that logs.
    if (!this.isCapturing || this.isRecording) return;
    this.isRecording = true;
    try {
      const { userToken, aesKey } = this.sdk.session ?? {};
      let text = toRedactedText(parts);
      for (const secret of [userToken, aesKey]) if (secret) text = text.replaceAll(secret, '***');
      if (this.lines.push({ time_at: clock.wallTime(), level, text }) > MAX_LINES) {
        this.lines.shift();
      }
    } finally {
      this.isRecording = false;
    }
  }
}
