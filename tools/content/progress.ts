/** Milliseconds between two updates of the displayed progress. */
const REFRESH_INTERVAL = 200;

let begun = 0;
let done = 0;

/** Counts a piece of work, so that `showProgress` can show how many are begun and done. */
export async function countTowardsProgress<T>(work: Promise<T>): Promise<T> {
  begun++;
  try {
    return await work;
  } finally {
    done++;
  }
}

/** Prints the title of a long task. On a terminal, also shows how much of the task is done. */
export async function showProgress<T>(title: string, task: () => Promise<T>): Promise<T> {
  const { stdout } = process;
  if (!stdout.isTTY) {
    console.log(`${title} …`);
    return task();
  }
  const show = () => stdout.write(`\r${title} … ${done} of ${begun}`);
  const timer = setInterval(show, REFRESH_INTERVAL);
  show();
  try {
    return await task();
  } finally {
    clearInterval(timer);
    stdout.write('\n');
  }
}
