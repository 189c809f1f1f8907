namespace Vantor.Extensions;

/// <summary>Waits for a condition by checking it again and again.</summary>
public static class TaskUtils
{
    /// <param name="sleep">Milliseconds between two checks.</param>
    public static async Task WaitUntil(Func<bool> predicate, int sleep = 50)
    {
        while (!predicate())
            await Wait.Milliseconds(sleep);
    }

    public static Task WaitWhile(Func<bool> predicate, int sleep = 50) => WaitUntil(() => !predicate(), sleep);
}
