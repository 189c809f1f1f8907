namespace Tests.Engine;

/// <summary>A world on a clock that the test moves. It stands while other threads work for the game, so that nothing comes later on a busy machine.</summary>
public abstract class WorldTest : IDisposable
{
    const int mostSteps = 20_000;

    protected SteppedClock Clock { get; } = new();
    protected World World { get; }

    protected WorldTest() => World = new World(Clock, seed: 1);

    public virtual void Dispose() => World.Dispose();

    protected void Step(int times = 1)
    {
        for (; times > 0; times--)
        {
            Clock.Advance(TimeSpan.FromSeconds(GameTime.StepLength));
            World.Step();
            World.EndFrame();
            AwaitOthers();
        }
    }

    /// <summary>Lets other threads bring what the world expects.</summary>
    protected virtual void AwaitOthers() => World.AwaitOthers(() => World.Expected > 0);

    /// <summary>Lets the game go on until something is so.</summary>
    protected void RunUntil(Func<bool> isDone)
    {
        for (var steps = 0; !isDone(); steps++)
        {
            if (steps >= mostSteps)
                Assert.Fail($"it never came; the page is \"{Containers.Get<RuntimePagesScriptable>().Data.currentPage}\", the popup \"{Containers.Get<RuntimePagesScriptable>().Data.GetCurrentPopup()}\"");
            Step();
            WhileWaiting();
        }
    }

    /// <summary>Called after each step in which nothing has come of what a test waits for.</summary>
    protected virtual void WhileWaiting() { }

    /// <summary>Lets frames pass while the clock stands; moving that one takes memory.</summary>
    protected void PassFrames(int count)
    {
        for (; count > 0; count--)
        {
            World.Step();
            World.EndFrame();
        }
    }

    /// <summary>The bytes that some work takes each time it is done. Now and then the runtime makes something for itself, so the least of three counts.</summary>
    protected static long AllocatedBy(Action work)
    {
        var least = long.MaxValue;
        for (var time = 0; time < 3; time++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            work();
            least = Math.Min(least, GC.GetAllocatedBytesForCurrentThread() - before);
        }
        return least;
    }
}
