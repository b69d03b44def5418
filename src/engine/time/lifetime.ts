let current = 0;

/**
 * The time in which one game runs. In a browser, the page ends with its game. Tests and the bot
 * start the next game in the same process, and nothing of the old game may reach it. So every
 * callback that wakes waiting code is bound to the lifetime of its game.
 */
export const lifetime = {
  /** Returns a callback that does nothing once the game that is running now has ended. */
  bind<T>(call: (value: T) => void): (value: T) => void {
    const mine = current;
    return (value) => {
      if (mine === current) call(value);
    };
  },

  dropBoundCallbacks(): void {
    current++;
  },
};
