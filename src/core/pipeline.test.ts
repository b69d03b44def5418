/*
 * Drives pipelines with small fake tasks and checks order, results, data passing, removal, guards
 * and error handling. The fake tasks note their names in the shared `runs` when they execute, so a
 * test sees which work was really done. As they report synchronously, a whole flow can finish
 * inside the call that starts it.
 */
import { expect, it, vi } from 'vitest';
import { faults } from '../engine';
import { Pipeline, PipelineContext, PredicateTask, Task, WorkflowKit } from './pipeline';

const runs: string[] = [];

class Step extends Task {
  constructor(
    name: string,
    private readonly success = true,
  ) {
    super(name);
  }
  protected onExecute(): void {
    runs.push(this.name);
    // The second, contrary report must be ignored. If it counted, one step would land among both
    // the succeeded and the failed tasks and advance the flow twice.
    this.onExecuteComplete(this.success);
    this.onExecuteComplete(!this.success);
  }
}

/**
 * Its work never reports an end, so a flow that ran it despite the false predicate would hang.
 */
class Unwanted extends PredicateTask {
  predicate(): boolean {
    return false;
  }
  protected onExecute(): void {
    runs.push(this.name);
  }
}

async function flow(tasks: Task[], stopWhenTaskFailed = false): Promise<[boolean, string[]]> {
  runs.length = 0;
  const pipeline = new Pipeline('test', new PipelineContext());
  pipeline.stopWhenTaskFailed = stopWhenTaskFailed;
  for (const task of tasks) pipeline.append(task);
  // The flow is awaited before `runs` is copied, and the copy survives the next call, which
  // empties the shared list.
  return [await pipeline.flowAsync(), [...runs]];
}

it('runs its tasks in order and tells whether all succeeded', async () => {
  const [a, b, unwanted] = [new Step('a', false), new Step('b'), new Unwanted('c')];
  expect(await flow([])).toEqual([true, []]);
  // The skipped task counts as succeeded, so the result is true although 'c' never ran.
  expect(await flow([b, unwanted])).toEqual([true, ['b']]);
  expect(await flow([a, b])).toEqual([false, ['a', 'b']]);
  // Tasks run again in another pipeline, as a second login does.
  expect(await flow([a, b], true)).toEqual([false, ['a']]);
});

it('hands its input to the tasks, and their output to whoever waits', () => {
  class Double extends Task {
    protected onExecute(): void {
      this.context?.putOutputData(2 * Number(this.context.retrieveInputData()));
      this.onExecuteComplete(true);
    }
  }
  const complete = vi.fn();
  new Pipeline('test', new PipelineContext()).append(new Double('double')).flow(complete, 21);
  expect(complete).toHaveBeenCalledExactlyOnceWith(true, 42);
});

it('does not run a task that was taken out', async () => {
  runs.length = 0;
  const [a, b] = [new Step('a'), new Step('b')];
  const pipeline = new Pipeline('test', new PipelineContext()).append(a).append(b);
  // With two tasks, place 2 is past the end and gives null, while -2 counts back to the first
  // task, `a`.
  expect([pipeline.removeAt(2), pipeline.removeAt(-2)]).toEqual([null, a]);
  expect([a.inPipeline, pipeline.contains('a'), pipeline.contains(b)]).toEqual([
    false,
    false,
    true,
  ]);
  await pipeline.flowAsync();
  expect(runs).toEqual(['b']);
});

it('refuses what would mix up a running flow', () => {
  const pipeline = WorkflowKit.getOrCreatePipeline('guard');
  expect(WorkflowKit.getOrCreatePipeline('guard')).toBe(pipeline);
  class Endless extends Task {
    protected onExecute(): void {}
  }
  // It never reports, which keeps the pipeline flowing while the guards are tried.
  const endless = new Endless('endless');
  const results: boolean[] = [];
  pipeline.append(endless).flow((success) => results.push(success));
  expect(() => pipeline.append(new Step('late'))).toThrow('Pipeline [guard] is not free.');
  expect(() => pipeline.clear()).toThrow('Pipeline [guard] is flowing, can not clear.');
  pipeline.stop();
  expect(results).toEqual([false]);
  expect(() => pipeline.stop()).toThrow('Pipeline [guard] is already stopped.');
  // The registry is static, so the pipeline would otherwise remain there after this test.
  WorkflowKit.removePipeline(pipeline);
  expect(WorkflowKit.hasPipeline('guard')).toBe(false);
});

it('ends, and reports the error, when a predicate or the completion throws', () => {
  const report = vi.spyOn(faults, 'report').mockReturnValue();
  class Broken extends Unwanted {
    override predicate(): boolean {
      throw new Error('predicate');
    }
  }
  const results: boolean[] = [];
  const pipeline = new Pipeline('broken', new PipelineContext());
  pipeline.append(new Step('a')).append(new Broken('b')).append(new Step('c'));
  pipeline.flow((success) => {
    results.push(success);
    throw new Error('completion');
  });
  // Task 'b' fails through its predicate, yet 'c' still runs, since `stopWhenTaskFailed` is off.
  // The completion is called from within the report of 'c', and its error must neither mark 'c' as
  // failed nor call the completion again.
  expect(results).toEqual([false]);
  expect(pipeline.failedTasks.map(({ name }) => name)).toEqual(['b']);
  expect(report.mock.calls.map(([error]) => String(error))).toEqual([
    'Error: predicate',
    'Error: completion',
  ]);
  report.mockRestore();
});
