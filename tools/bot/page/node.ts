// What the bot asks of Node and of the server's code, as far as it needs that in a page.

const itself = () => process;

Object.assign(globalThis, {
  process: {
    env: {},
    nextTick: (action: () => void) => queueMicrotask(action),
    listeners: () => [],
    removeAllListeners: itself,
    on: itself,
  },
  setImmediate: (action: () => void) => setTimeout(action),
});

export const setImmediate = (): Promise<void> => new Promise((resolve) => setTimeout(resolve));

// For faults and books, which a page goes without.
export const projectFolder = '';
export const join = (...parts: readonly string[]): string => parts.join('/');
export const readdirSync = (): string[] => [];
export const readMessage = (): null => null;
