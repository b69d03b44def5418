let current = 0;

/**
 * The time in which one game runs. Tests and the bot run several games in the same process, one
 * after the other, and an ended game must not affect the next. So every callback that resumes
 * waiting code is bound to the lifetime of its game.
 */
export const lifetime = {
  /** Returns a callback that does nothing once the current game has ended. */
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
