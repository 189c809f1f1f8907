namespace Engine;

/// <summary>All running tweens of a world.</summary>
public sealed class Tweens
{
    readonly World world;
    readonly List<Tween> running = [];

    internal Tweens(World world) => this.world = world;

    public int RunningCount => running.Count;

    internal void Add(Tween tween)
    {
        // a tween that is restarted directly after its end is still in the list
        if (!running.Contains(tween))
            running.Add(tween);
    }

    internal void Remove(Tween tween) => running.Remove(tween);

    /// <summary>Ends all tweens that change an object. The object stays as it is now.</summary>
    public void Kill(object target)
    {
        for (var index = 0; index < running.Count; index++)
            if (running[index].Target == target)
                running[index].Kill();
    }

    /// <summary>
    /// Ends all tweens of one type that change an object, and puts the object into their final state. Call it before a new effect, which would otherwise start
    /// in the middle of the old one.
    /// </summary>
    public void SkipToEnd<T>(object target) where T : Tween
    {
        for (var index = 0; index < running.Count; index++)
            if (running[index] is T && running[index].Target == target)
                running[index].SkipToEnd();
    }

    /// <summary>Ends all tweens that change an object, and puts the object into their final state. Their end callbacks run before this returns.</summary>
    public void SkipToEnd(object target)
    {
        // tweens that the end callbacks create aren't ended
        var count = running.Count;
        for (var index = 0; index < count; index++)
            if (running[index].Target == target)
                running[index].SkipToEnd();
    }

    /// <summary>Ends all tweens that change an object, and runs their end callbacks. The object stays as it is now, so that a new tween can continue from
    /// there.</summary>
    public void EndHere(object target)
    {
        // tweens that the end callbacks create aren't ended
        var count = running.Count;
        for (var index = 0; index < count; index++)
            if (running[index].Target == target)
                running[index].EndHere();
    }

    /// <summary>Plays all tweens for one game step.</summary>
    internal void Run()
    {
        AdvanceAll();
        RemoveEnded();
    }

    void AdvanceAll()
    {
        // tweens that are created meanwhile begin in the next step
        var count = running.Count;
        for (var index = 0; index < count; index++)
            try
            {
                running[index].Advance(world.Time);
            }
            catch (Exception failure)
            {
                running[index].Kill();
                Log.Exception(failure, "tween");
            }
    }

    void RemoveEnded()
    {
        for (var index = running.Count - 1; index >= 0; index--)
        {
            var tween = running[index];
            if (!tween.IsDone)
                continue;

            running.RemoveAt(index);
            tween.ReleaseWaiters();
        }
    }
}
