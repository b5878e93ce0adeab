/**
 * Runs an action again and again while it is started, each time `intervalMSec` after the end of the run before.
 * `stop` still lets the run that is already due happen; `dispose` cancels it.
 */
export class TaskRunner {
  private running = false;
  private due?: ReturnType<typeof setTimeout>;

  constructor(
    private readonly action: () => unknown,
    private readonly settings = { intervalMSec: 30_000 },
    readonly id = 'runner',
  ) {}

  get isRunning(): boolean {
    return this.running;
  }

  start(): void {
    if (this.running) return;
    this.dispose();
    this.running = true;
    this.arm();
  }

  stop(): void {
    this.running = false;
  }

  dispose(): void {
    this.running = false;
    clearTimeout(this.due);
  }

  private arm(): void {
    const due = setTimeout(() => void this.run(due), this.settings.intervalMSec);
    this.due = due;
  }

  private async run(due: TaskRunner['due']): Promise<void> {
    try {
      await this.action();
    } catch (failure) {
      console.error(`The task "${this.id}" failed and runs again when it is due`, failure);
    }
    // Stopped and started again meanwhile, the runner has armed a run of its own.
    if (this.running && due === this.due) this.arm();
  }
}
