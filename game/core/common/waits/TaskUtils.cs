namespace Vantor.Extensions;

/// <summary>Lets a task wait for a condition that nobody announces.</summary>
public static class TaskUtils
{
    /// <param name="sleep">Milliseconds between two looks.</param>
    public static async Task WaitUntil(Func<bool> predicate, int sleep = 50)
    {
        while (!predicate())
            await Wait.Milliseconds(sleep);
    }

    public static Task WaitWhile(Func<bool> predicate, int sleep = 50) => WaitUntil(() => !predicate(), sleep);
}
