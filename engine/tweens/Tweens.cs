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
        var count = running.Count;
        for (var index = 0; index < count; index++)
            if (running[index].Target == target)
                running[index].SkipToEnd();
    }

    internal void Run()
    {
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

        for (var index = running.Count - 1; index >= 0; index--)
            if (running[index].IsDone)
            {
                var done = running[index];
                running.RemoveAt(index);
                done.ReleaseWaiters();
            }
    }
}
