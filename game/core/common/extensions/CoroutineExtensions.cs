namespace Vantor.Extensions;

/// <summary>Waits for several routines at once.</summary>
public static class CoroutineExtensions
{
    /// <summary>Starts all of them and waits until the last has ended.</summary>
    public static IWait WaitAll(this Component owner, params IEnumerator[] routines) => new Several(owner, routines, all: true);

    /// <summary>Starts all of them and waits until one has ended; the others go on.</summary>
    public static IWait WaitAny(this Component owner, params IEnumerator[] routines) => new Several(owner, routines, all: false);

    sealed class Several(Component owner, IEnumerator[] routines, bool all) : IWait
    {
        readonly Routine[] started = Array.ConvertAll(routines, owner.StartRoutine);

        public bool KeepWaiting => all
            ? Array.Exists(started, static routine => !routine.IsDone)
            : started.Length > 0 && Array.TrueForAll(started, static routine => !routine.IsDone);
    }
}
