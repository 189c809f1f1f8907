namespace Engine;

/// <summary>Work that is spread over several game steps. Its iterator yields null (continue in the next step), an
/// <see cref="IWaitCondition"/>, a task, another routine, or a nested iterator.</summary>
public sealed class Routine : IWaitCondition
{
    /// <summary>The iterator that is running now, on top of those that have yielded it and wait for its end.</summary>
    readonly Stack<IEnumerator> iterators = new();

    /// <summary>The task or <see cref="IWaitCondition"/> that the routine waits for; null if it only waits for the next step.</summary>
    object? waitingFor;

    /// <summary>True while the code of an iterator is running.</summary>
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
        if (isStepping)
            return;

        while (iterators.TryPop(out var steps))
        {
            try
            {
                (steps as IDisposable)?.Dispose();
            }
            catch (Exception failure)
            {
                Log.Exception(failure, Owner?.ToString());
            }
        }
    }

    /// <summary>Continues the routine, unless it still has to wait.</summary>
    internal void Resume()
    {
        try
        {
            var continuesInThisStep = true;
            while (continuesInThisStep && !IsDone)
                continuesInThisStep = TryRunToNextYield();
        }
        catch (Exception failure)
        {
            Log.Exception(failure, Owner?.ToString());
            Stop();
        }
    }

    /// <summary>Runs the current iterator up to its next <c>yield</c> or its end, unless the routine still has to wait. Returns false if the routine pauses at
    /// least until the next game step, or was stopped.</summary>
    bool TryRunToNextYield()
    {
        if (waitingFor is Task { IsCompleted: false } or IWaitCondition { ShouldKeepWaiting: true })
            return false;

        // a cancelled task also ends the routine that waits for it
        if (waitingFor is Task { IsCanceled: true })
        {
            Stop();
            return false;
        }

        waitingFor = null;
        var steps = iterators.Peek();
        var hasYielded = MoveNext(steps);

        // the iterator's code has stopped this routine
        if (IsDone)
        {
            Stop();
            return false;
        }

        if (hasYielded)
            return ProcessYieldedValue(steps.Current);

        // at the end of a nested iterator, the one that has yielded it continues at once
        iterators.Pop();
        IsDone = iterators.Count == 0;
        return true;
    }

    /// <summary>Stores what the routine must do or wait for next. Returns false if the routine pauses at least until the next game step.</summary>
    bool ProcessYieldedValue(object? value)
    {
        switch (value)
        {
            case IEnumerator nestedSteps:
                iterators.Push(nestedSteps);
                return true;

            case WaitEndOfFrame or WaitSeconds or WaitRealSeconds or WaitUntil or WaitWhile:
                waitingFor = value;
                return false;

            case Task or IWaitCondition:
                // the caller checks it at once, because a task, routine or tween may already have ended
                waitingFor = value;
                return true;

            default:
                return false;
        }
    }

    /// <summary>Runs an iterator's code up to its next <c>yield</c>. Returns false if it has reached its end.</summary>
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
