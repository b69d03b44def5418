import { clock, timers } from '../../engine';
import { tryNow } from '../hosts/host-call';
import type { Context } from './context';
import { describe } from './log';

const methods = ['log', 'info', 'warn', 'debug', 'error'] as const;
/** Seconds. */
const REPORT_EVERY = 600;
const CAPTURE_FOR = 3600;
const KEPT_LINES = 500;

interface Line {
  readonly time_at: number;
  readonly level: string;
  readonly text: string;
}

/** Sends the console of a device to the service, for an hour after the support has asked for it. */
export class LogCollector {
  private lines: Line[] = [];
  private captureUntil = 0;
  private isRecording = false;
  private isInstalled = false;

  constructor(private readonly sdk: Context) {}

  get isOn(): boolean {
    return clock.wallTime() < this.captureUntil;
  }

  install(): void {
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
    tryNow(() => this.sdk.host?.onError?.((error) => this.record('error', [error])));
    timers.loop(REPORT_EVERY, REPORT_EVERY, () => this.report());
  }

  start(): void {
    this.captureUntil = clock.wallTime() + CAPTURE_FOR * 1000;
    this.sdk.storage.write('kvsdk:captureUntil', this.captureUntil);
  }

  /** Lines that don't arrive go with the next report. */
  report(): void {
    const logs = this.lines.splice(0);
    if (logs.length === 0) return;
    this.sdk.post('/plat/v1/log/report', { logs }, { sendSystemInfo: true }).catch(() => {
      this.lines = [...logs, ...this.lines].slice(-KEPT_LINES);
    });
  }

  private record(level: string, parts: readonly unknown[]): void {
    // Turning a value into text may run code that logs.
    if (!this.isOn || this.isRecording) return;
    this.isRecording = true;
    try {
      const { userToken, aesKey } = this.sdk.session ?? {};
      let text = describe(parts);
      for (const secret of [userToken, aesKey]) if (secret) text = text.replaceAll(secret, '***');
      if (this.lines.push({ time_at: clock.wallTime(), level, text }) > KEPT_LINES) {
        this.lines.shift();
      }
    } finally {
      this.isRecording = false;
    }
  }
}
