namespace Engine;

/// <summary>Runs long work on other threads, so that no frame has to wait for it. Code that awaits the result continues on the world's thread,
/// between two steps.</summary>
public static class BackgroundWork
{
    public static Task Run(Action work) => Run(() =>
    {
        work();

        // not used, but the world can only track tasks that have a result
        return true;
    });

    public static Task<T> Run<T>(Func<T> work) => World.Current.TrackTask(Task.Run(work));
}
