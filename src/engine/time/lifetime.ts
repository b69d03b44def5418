let current = 0;

/**
 * A page ends with its game. Tests and the bot go on to the next game in the same process, and
 * nothing of the last one may reach it: whatever wakes waiting code is bound to its lifetime.
 */
export const lifetime = {
  /** Returns a callback that does nothing once the game that is running now has ended. */
  bind<T>(call: (value: T) => void): (value: T) => void {
    const mine = current;
    return (value) => {
      if (mine === current) call(value);
    };
  },

  end(): void {
    current++;
  },
};
