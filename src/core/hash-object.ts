let last = 0;

/** Gives each object a number of its own for the length of the run. */
export abstract class HashObject {
  readonly hash = ++last;
}
