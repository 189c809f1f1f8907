namespace Engine;

/// <summary>All running routines, in the order in which they were started.</summary>
public sealed class Routines
{
    readonly List<Routine> running = [];

    internal Routines() { }

    /// <summary>Starts a routine without an owner. It runs until it is done or stopped.</summary>
    public Routine Start(IEnumerator steps) => Start(owner: null, steps, name: null);

    /// <summary>Starts a routine that belongs to a component. If the component is switched off, logs a warning and returns a stopped routine.</summary>
    internal Routine Start(Component? owner, IEnumerator steps, string? name)
    {
        var routine = new Routine(owner, steps, name);
        if (owner is { IsActiveAndEnabled: false })
        {
            Log.Warning($"{owner} can't start a routine: it is switched off");
            routine.Stop();
            return routine;
        }

        running.Add(routine);
        routine.Resume();
        return routine;
    }

    /// <summary>Stops the routines that a component has started under a name.</summary>
    internal void Stop(Component owner, string name)
    {
        for (var index = 0; index < running.Count; index++)
            if (running[index].Owner == owner && running[index].Name == name)
                running[index].Stop();
    }

    internal void StopAll(Component owner)
    {
        for (var index = 0; index < running.Count; index++)
            if (running[index].Owner == owner)
                running[index].Stop();
    }

    /// <summary>Continues all routines that don't have to wait any longer, except those that wait for the end of the frame.</summary>
    internal void RunDue()
    {
        running.RemoveAll(static routine => routine.IsDone);

        // leaves out routines that are started meanwhile, because they have already run up to their first pause
        var count = running.Count;
        for (var index = 0; index < count; index++)
            if (!running[index].WaitsForEndOfFrame)
                running[index].Resume();
    }

    /// <summary>Continues the routines that wait for the end of the frame.</summary>
    internal void RunEndOfFrame()
    {
        var count = running.Count;
        for (var index = 0; index < count; index++)
            if (running[index].WaitsForEndOfFrame)
                running[index].Resume();
    }
}
