import { faults, guarded } from '../engine';
import { HashObject } from './hash-object';
import { PromiseError } from './promise-error';

export enum PipelineStatus {
  Idle = 0,
  Flowing = 1,
  Completed = 2,
  Stopped = 3,
}

/** Values that the tasks of one pipeline hand on to each other. It outlives the pipeline. */
export class PipelineContext {
  private readonly values = new Map<string, unknown>();
  private input: unknown;
  private output: unknown;

  putDataIntoEnvironment(key: string, value: unknown): void {
    this.values.set(key, value);
  }

  retrieveDataFromEnvironment<T>(key: string): T | undefined;
  retrieveDataFromEnvironment<T>(key: string, fallback: T): T;
  retrieveDataFromEnvironment<T>(key: string, fallback?: T): T | undefined {
    return this.values.has(key) ? (this.values.get(key) as T) : fallback;
  }

  putInputData(data: unknown): void {
    this.input = data;
  }
  retrieveInputData(): unknown {
    return this.input;
  }
  putOutputData(data: unknown): void {
    this.output = data;
  }
  retrieveOutputData(): unknown {
    return this.output;
  }

  clear(): void {
    this.values.clear();
    this.input = undefined;
    this.output = undefined;
  }
}

export type TaskComplete = (task: Task, success: boolean) => void;

/** One step of a flow. `onExecute` does the work and reports with `onExecuteComplete`. */
export abstract class Task extends HashObject {
  context: PipelineContext | null = null;
  inPipeline = false;
  readonly hasOutput: boolean = false;
  error: unknown = null;

  /** The report of the present run; gone once it was made, so that only the first one counts. */
  private complete: TaskComplete | null = null;
  protected requestStop: (() => void) | null = null;

  constructor(readonly name: string) {
    super();
  }

  protected abstract onExecute(): void;

  protected isDue(): boolean {
    return true;
  }

  protected onExecuteComplete(success: boolean, error: unknown = null): void {
    const complete = this.complete;
    if (!complete) return;
    this.complete = null;
    this.error = success ? null : error;
    // The rest of the flow may run in this call. What it throws is not this task's failure.
    guarded(`After the task ${this.name}`, complete, this, success);
  }

  execute(complete: TaskComplete, stop: (() => void) | null = null): void {
    this.setCompleteCallback(complete);
    this.requestStop = stop;
    this.error = null;
    try {
      if (this.isDue()) this.onExecute();
      else this.onExecuteComplete(true);
    } catch (error) {
      faults.report(error, `Task ${this.name}`);
      this.onExecuteComplete(false, error);
    }
  }

  setCompleteCallback(complete: TaskComplete): void {
    this.complete = complete;
  }

  /** Runs it outside a pipeline. */
  run(complete: TaskComplete): void {
    this.execute(complete);
  }

  /** As `run`, for callers that wait; fails with the task's error. */
  runAsync(): Promise<void> {
    return new Promise((resolve, reject) => {
      this.run((_task, success) => (success ? resolve() : reject(this.error)));
    });
  }

  /** It reports nothing any more. */
  stop(): void {
    this.complete = null;
  }
}

/** Does its work only when its condition holds; otherwise it counts as done. */
export abstract class PredicateTask extends Task {
  abstract predicate(): boolean;

  protected override isDue(): boolean {
    return this.predicate();
  }
}

type FlowComplete = (success: boolean, output?: unknown) => void;

/** Runs its tasks one after the other and reports once whether all of them succeeded. */
export class Pipeline extends HashObject {
  stopWhenTaskFailed = false;
  status = PipelineStatus.Idle;
  readonly completedTasks: Task[] = [];
  readonly succeededTasks: Task[] = [];
  readonly failedTasks: Task[] = [];

  private readonly tasks: Task[] = [];
  private waiting: Task[] = [];
  private running: Task | null = null;
  private complete: FlowComplete | null = null;

  constructor(
    readonly name: string,
    readonly context: PipelineContext,
  ) {
    super();
    context.clear();
  }
  get isFree(): boolean {
    return this.status === PipelineStatus.Idle;
  }
  get isStopped(): boolean {
    return this.status === PipelineStatus.Stopped;
  }
  get isSuccess(): boolean {
    return this.status === PipelineStatus.Completed && this.failedTasks.length === 0;
  }

  append(task: Task): this {
    this.mustBeFree();
    if (task.hasOutput && this.tasks.some((other) => other.hasOutput)) {
      throw new Error(`Pipeline [${this.name}] has more than one task with output.`);
    }
    task.context = this.context;
    task.inPipeline = true;
    this.tasks.push(task);
    this.waiting.push(task);
    return this;
  }

  removeAt(index: number): Task | null {
    this.mustBeFree();
    const task = this.peekAt(index);
    if (!task) return null;
    this.tasks.splice(this.tasks.indexOf(task), 1);
    this.waiting.splice(this.waiting.indexOf(task), 1);
    task.inPipeline = false;
    return task;
  }

  /** A negative place counts from the end. */
  peekAt(index: number): Task | null {
    return this.tasks.at(index) ?? null;
  }

  /** By the task itself, by its name or by its number. */
  contains(wanted: Task | string | number): boolean {
    return this.tasks.some(
      (task) => task === wanted || task.name === wanted || task.hash === wanted,
    );
  }

  /** For whoever waited for all of it: what went wrong, and which task did first. */
  failure(message: string): PromiseError {
    const [first] = this.failedTasks;
    return new PromiseError(`${message} ${first?.name}: ${first?.error}`, { cause: first?.error });
  }

  flow(complete: FlowComplete, input?: unknown): void {
    this.complete = complete;
    this.context.putInputData(input);
    this.status = PipelineStatus.Flowing;
    this.next();
  }

  /** As `flow`, for callers that wait. */
  flowAsync(input?: unknown): Promise<boolean> {
    return new Promise((resolve) => this.flow(resolve, input));
  }

  stop(): void {
    if (this.isStopped) throw new Error(`Pipeline [${this.name}] is already stopped.`);
    if (this.status === PipelineStatus.Completed) return;
    this.status = PipelineStatus.Stopped;
    this.running?.stop();
    this.running = null;
    this.finish(false);
  }

  clear(): void {
    if (this.status === PipelineStatus.Flowing) {
      throw new Error(`Pipeline [${this.name}] is flowing, can not clear.`);
    }
    this.context.clear();
    for (const task of this.tasks) task.inPipeline = false;
    this.tasks.length = 0;
    this.waiting = [];
    this.completedTasks.length = 0;
    this.succeededTasks.length = 0;
    this.failedTasks.length = 0;
    this.complete = null;
    this.status = PipelineStatus.Idle;
  }

  private next(): void {
    if (this.isStopped) return;
    const task = this.waiting.shift();
    if (!task) {
      this.end();
      return;
    }
    this.running = task;
    task.execute(
      (done, success) => this.onTaskDone(done, success),
      () => this.stop(),
    );
  }

  private onTaskDone(task: Task, success: boolean): void {
    this.running = null;
    this.completedTasks.push(task);
    (success ? this.succeededTasks : this.failedTasks).push(task);
    if (!success && this.stopWhenTaskFailed) this.end();
    else this.next();
  }

  private end(): void {
    this.status = PipelineStatus.Completed;
    this.finish(this.isSuccess, this.context.retrieveOutputData());
  }

  private finish(success: boolean, output?: unknown): void {
    const complete = this.complete;
    this.complete = null;
    complete?.(success, output);
  }

  private mustBeFree(): void {
    if (!this.isFree) throw new Error(`Pipeline [${this.name}] is not free.`);
  }
}

/** The pipelines under way, by name. */
export class WorkflowKit {
  private static readonly pipelines = new Map<string, Pipeline>();

  static getOrCreatePipeline(name: string): Pipeline {
    let pipeline = WorkflowKit.pipelines.get(name);
    if (!pipeline) {
      pipeline = new Pipeline(name, new PipelineContext());
      WorkflowKit.pipelines.set(name, pipeline);
    }
    return pipeline;
  }

  /** An empty one, also when an earlier one of that name was left in the middle. */
  static restartPipeline(name: string): Pipeline {
    WorkflowKit.removePipeline(name);
    return WorkflowKit.getOrCreatePipeline(name);
  }

  static removePipeline(pipeline: string | Pipeline): void {
    const name = typeof pipeline === 'string' ? pipeline : pipeline.name;
    if (typeof pipeline !== 'string' && WorkflowKit.pipelines.get(name) !== pipeline) return;
    WorkflowKit.pipelines.delete(name);
  }

  /** Pipelines end with the game. */
  static clear(): void {
    WorkflowKit.pipelines.clear();
  }

  static hasPipeline(name: string): boolean {
    return WorkflowKit.pipelines.has(name);
  }
}
