namespace Engine;

/// <summary>Work that is spread over several game steps. Its iterator yields null (continue in the next step), an
/// <see cref="IWaitCondition"/>, a task, another routine, or a nested iterator.</summary>
public sealed class Routine : IWaitCondition
{
    /// <summary>The iterator that is running now, on top of those that have yielded it and wait for its end.</summary>
    readonly Stack<IEnumerator> iterators = new();

    /// <summary>The task or <see cref="IWaitCondition"/> that the routine waits for; null if it only waits for the next step.</summary>
    object? waitingFor;

    /// <summary>True until the next call of <see cref="Resume"/>, if the routine must pause at least until the next game step or the end of the
    /// frame.</summary>
    bool waitsForNextStep;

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

    bool IsWaiting => waitsForNextStep || waitingFor is Task { IsCompleted: false } or IWaitCondition { ShouldKeepWaiting: true };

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
        waitsForNextStep = false;
        try
        {
            while (!IsDone && !IsWaiting)
                RunToNextYield();
        }
        catch (Exception failure)
        {
            Log.Exception(failure, Owner?.ToString());
            Stop();
        }
    }

    /// <summary>Runs the current iterator up to its next <c>yield</c> or its end.</summary>
    void RunToNextYield()
    {
        // a cancelled task also ends the routine that waits for it
        if (waitingFor is Task { IsCanceled: true })
        {
            Stop();
            return;
        }

        waitingFor = null;
        var steps = iterators.Peek();
        var hasYielded = MoveNext(steps);

        // if the iterator's code has stopped this routine, the iterators can only be disposed now
        if (IsDone)
        {
            Stop();
            return;
        }

        if (hasYielded)
        {
            ProcessYieldedValue(steps.Current);
            return;
        }

        // at the end of a nested iterator, the one that has yielded it continues at once
        iterators.Pop();
        IsDone = iterators.Count == 0;
    }

    /// <summary>Stores what the routine must do or wait for next.</summary>
    void ProcessYieldedValue(object? value)
    {
        switch (value)
        {
            case IEnumerator nestedSteps:
                iterators.Push(nestedSteps);
                break;

            case WaitEndOfFrame or WaitSeconds or WaitRealSeconds or WaitUntil or WaitWhile:
                waitingFor = value;
                waitsForNextStep = true;
                break;

            case Task or IWaitCondition:
                // if this task, routine or tween has already ended, the routine continues in the same step
                waitingFor = value;
                break;

            default:
                waitsForNextStep = true;
                break;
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
