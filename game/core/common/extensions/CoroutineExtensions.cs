namespace Vantor.Extensions;

/// <summary>Runs several coroutines at once.</summary>
public static class CoroutineExtensions
{
    /// <summary>Starts all coroutines and waits until the last one has ended.</summary>
    public static IWaitCondition WaitAll(this Component owner, params IEnumerator[] routines) => new CoroutineGroup(owner, routines, waitsForAll: true);

    /// <summary>Starts all coroutines and waits until one has ended. The others continue.</summary>
    public static IWaitCondition WaitAny(this Component owner, params IEnumerator[] routines) => new CoroutineGroup(owner, routines, waitsForAll: false);

    sealed class CoroutineGroup(Component owner, IEnumerator[] routines, bool waitsForAll) : IWaitCondition
    {
        readonly Routine[] startedRoutines = Array.ConvertAll(routines, owner.StartRoutine);

        public bool ShouldKeepWaiting => waitsForAll
            ? Array.Exists(startedRoutines, static routine => !routine.IsDone)
            : startedRoutines.Length > 0 && Array.TrueForAll(startedRoutines, static routine => !routine.IsDone);
    }
}
