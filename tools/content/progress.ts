/** Milliseconds between two looks at the count. */
const REFRESH_INTERVAL = 200;

let begun = 0;
let done = 0;

/** One of the many things that a build makes. */
export async function trackProgress<T>(work: Promise<T>): Promise<T> {
  begun++;
  try {
    return await work;
  } finally {
    done++;
  }
}

/** Says what a long task is about, and on a terminal also how much of it is done. */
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
