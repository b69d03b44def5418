type Line = 'debug' | 'info' | 'warn' | 'error';

/** Which lines are written: all in test builds, only warnings and errors for players. */
export enum LoggerLevel {
  TEST = 0,
  ONLINE = 2,
}

const WEIGHT: Record<Line, number> = { debug: 0, info: 1, warn: 2, error: 3 };

export type LogSink = (line: Line, parts: readonly unknown[]) => void;

const toConsole: LogSink = (line, parts) => console[line](...parts);

export class Logger {
  private static level = LoggerLevel.TEST;
  private static sink = toConsole;

  static setLogLevel(level: LoggerLevel): void {
    Logger.level = level;
  }

  /**
   * Whether all lines are written. Callers can check it before they prepare a line that players'
   * builds would drop.
   */
  static get isVerbose(): boolean {
    return Logger.level === LoggerLevel.TEST;
  }

  /**
   * Sends all lines to `sink` instead of the console. Without an argument, they go to the console
   * again.
   */
  static divert(sink: LogSink = toConsole): void {
    Logger.sink = sink;
  }

  static debug(...parts: unknown[]): void {
    Logger.write('debug', parts);
  }
  static info(...parts: unknown[]): void {
    Logger.write('info', parts);
  }
  static warn(...parts: unknown[]): void {
    Logger.write('warn', parts);
  }
  static error(...parts: unknown[]): void {
    Logger.write('error', parts);
  }

  private static write(line: Line, parts: unknown[]): void {
    if (WEIGHT[line] >= Logger.level) Logger.sink(line, parts);
  }
}
