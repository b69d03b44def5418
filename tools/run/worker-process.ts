import type { WorkerJob, WorkerReply } from './workers';

process.on('message', async ({ module, name, input }: WorkerJob) => {
  let reply: WorkerReply;
  try {
    const functions = await import(module);
    reply = { result: await functions[name](input) };
  } catch (error) {
    reply = { failure: error instanceof Error ? error.message : String(error) };
  }
  process.send?.(reply);
});

// The program that started this process has ended, so nobody waits for the current job.
process.on('disconnect', () => process.exit());
