import { Logger } from '../../core/logger';
import { ChannelError } from './errors';

const logLevels = ['debug', 'info', 'warn', 'error'] as const;
export type LogLevel = (typeof logLevels)[number];

export class ChannelLog {
  level: LogLevel = 'info';

  readonly debug = this.createWriter('debug');
  readonly info = this.createWriter('info');
  readonly warn = this.createWriter('warn');
  readonly error = this.createWriter('error');

  /** Returns a handler for `catch`, which logs what has failed, and throws the error again. */
  logAndRethrow(step: string): (cause: unknown) => never {
    return (cause) => {
      const error = ChannelError.from(cause);
      this.error(step, error);
      throw error;
    };
  }

  /**
   * Returns a handler for `catch`, which only logs what has failed. For requests whose result
   * nobody needs.
   */
  logAndIgnore(step: string): (cause: unknown) => void {
    return (cause) => this.warn(step, cause);
  }

  private createWriter(level: LogLevel) {
    return (...parts: unknown[]): void => {
      if (logLevels.indexOf(level) < logLevels.indexOf(this.level)) return;
      Logger[level]('[kvsdk]', toRedactedText(parts));
    };
  }
}

const SECRET_NAME = /token|secret|session|signature|_?key$/i;
const SECRET_IN_TEXT = /((?:token|secret|signature)["']?\s*[=:]\s*["']?)[^\s&"',}]+/gi;

/**
 * Joins the values into one line of text. A value is replaced by "***" if its name is that of a
 * secret, such as "token".
 */
export const toRedactedText = (parts: readonly unknown[]): string =>
  parts.map(toLogPart).join(' ').replace(SECRET_IN_TEXT, '$1***');

function toLogPart(part: unknown): string {
  if (typeof part !== 'object' || part === null) return String(part);
  const { errCode, errExtra, errMsg, message, stack = '' } = part as Partial<ChannelError>;
  if (errCode !== undefined) return `${errCode} ${errExtra ?? message ?? errMsg} ${stack}`;
  if (part instanceof Error) return stack || part.message;
  try {
    return JSON.stringify(part, (name, value) => (SECRET_NAME.test(name) ? '***' : value));
  } catch {
    return String(part);
  }
}
