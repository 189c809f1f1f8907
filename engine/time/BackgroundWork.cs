namespace Engine;

/// <summary>Runs long work on other threads, so that no frame has to wait for it. Code that awaits the result continues on the world's thread,
/// between two steps.</summary>
public static class BackgroundWork
{
    public static Task Run(Action work) => World.Current.TrackTask(Task.Run(() =>
    {
        work();
        return true;
    }));

    public static Task<T> Run<T>(Func<T> work) => World.Current.TrackTask(Task.Run(work));
}
