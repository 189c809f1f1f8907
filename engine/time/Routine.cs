namespace Engine;

/// <summary>Work that is spread over several game steps. Its iterator yields null (continue in the next step), an
/// <see cref="IWaitCondition"/>, a task, another routine, or a nested iterator.</summary>
public sealed class Routine : IWaitCondition
{
    readonly Stack<IEnumerator> iterators = new();
    object? waitingFor;
    bool isStepping;

    internal Routine(Component? owner, IEnumerator steps, string? name)
    {
        Owner = owner;
        Name = name;
        iterators.Push(steps);
    }

    internal Component? Owner { get; }
    internal string? Name { get; }

    public bool IsDone { get; private set; }

    bool IWaitCondition.ShouldKeepWaiting => !IsDone;

    internal bool WaitsForEndOfFrame => waitingFor is WaitEndOfFrame;

    /// <summary>Ends the routine where it is. The <c>finally</c> blocks of its iterators run.</summary>
    public void Stop()
    {
        IsDone = true;
        // a routine that stops itself can't dispose its iterators yet, because one of them is running; Resume disposes them afterwards
        while (!isStepping && iterators.TryPop(out var steps))
            try
            {
                (steps as IDisposable)?.Dispose();
            }
            catch (Exception failure)
            {
                Log.Exception(failure, Owner?.ToString());
            }
    }

    /// <summary>Continues the routine, unless it still has to wait.</summary>
    internal void Resume()
    {
        try
        {
            while (!IsDone)
            {
                switch (waitingFor)
                {
                    case Task { IsCompleted: false }:
                        return;
                    case Task { IsCanceled: true }:
                        Stop();
                        return;
                    case IWaitCondition { ShouldKeepWaiting: true }:
                        return;
                }

                waitingFor = null;
                var hasMore = MoveNext(iterators.Peek());
                if (IsDone)
                {
                    Stop();
                    return;
                }

                if (!hasMore)
                {
                    iterators.Pop();
                    IsDone = iterators.Count == 0;
                    continue;
                }

                switch (iterators.Peek().Current)
                {
                    case IEnumerator steps:
                        iterators.Push(steps);
                        continue;
                    case Task or IWaitCondition:
                        waitingFor = iterators.Peek().Current;
                        if (waitingFor is WaitEndOfFrame or WaitSeconds or WaitRealSeconds or WaitUntil or WaitWhile)
                            return;
                        continue;
                    default:
                        return;
                }
            }
        }
        catch (Exception failure)
        {
            Log.Exception(failure, Owner?.ToString());
            Stop();
        }
    }

    bool MoveNext(IEnumerator steps)
    {
        isStepping = true;
        try
        {
            return steps.MoveNext();
        }
        finally
        {
            isStepping = false;
        }
    }
}
