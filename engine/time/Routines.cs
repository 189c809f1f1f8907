namespace Engine;

/// <summary>All running routines, in the order in which they were started.</summary>
public sealed class Routines
{
    readonly List<Routine> running = [];

    internal Routines() { }

    /// <summary>Starts a routine without an owner. It runs until it is done or stopped.</summary>
    public Routine Start(IEnumerator steps) => Start(null, steps, null);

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

    internal void RunDue()
    {
        running.RemoveAll(static routine => routine.IsDone);
        var count = running.Count;
        for (var index = 0; index < count; index++)
            if (!running[index].WaitsForEndOfFrame)
                running[index].Resume();
    }

    internal void RunEndOfFrame()
    {
        var count = running.Count;
        for (var index = 0; index < count; index++)
            if (running[index].WaitsForEndOfFrame)
                running[index].Resume();
    }
}
