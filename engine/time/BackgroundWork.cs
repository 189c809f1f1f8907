namespace Engine;

/// <summary>Work on other threads, for which no frame has to wait. When its result is awaited, the code
/// continues on the world's thread, between two steps.</summary>
public static class BackgroundWork
{
    public static Task Run(Action work) => World.Current.TrackTask(Task.Run(() =>
    {
        work();
        return true;
    }));

    public static Task<T> Run<T>(Func<T> work) => World.Current.TrackTask(Task.Run(work));
}
