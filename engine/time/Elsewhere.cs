namespace Engine;

/// <summary>Work that other threads do beside the game, so that no frame waits for it. Its result comes home between two steps.</summary>
public static class Elsewhere
{
    public static Task Run(Action work) => World.Current.Expect(Task.Run(() =>
    {
        work();
        return true;
    }));

    public static Task<T> Run<T>(Func<T> work) => World.Current.Expect(Task.Run(work));
}
