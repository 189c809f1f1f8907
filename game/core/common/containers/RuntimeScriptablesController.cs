namespace Vantor;

/// <summary>Resets the data containers that belong to a scene when the scene starts.</summary>
public class RuntimeScriptablesController : Component
{
    public RuntimeSystemInitializedScriptable initializationState = null!;
    public List<BaseScriptableObject> runtimeScriptablesList = [];

    protected override void OnStarted() => StartRoutine(ResetAll());

    IEnumerator ResetAll()
    {
        initializationState.Data.hasStartedInitialization = true;
        Reset(runtimeScriptablesList.OfType<IRuntimeScriptable>());
        yield return WaitEndOfFrame.Instance;
        initializationState.Data.hasCompletedInitialization = true;
        initializationState.Data.hasSuccessfullyInitialized = true;
    }

    /// <summary>Resets data containers. If one of them can't be reset, the error doesn't prevent the others from being reset.</summary>
    public static void Reset(IEnumerable<IRuntimeScriptable> containers)
    {
        foreach (var container in containers)
        {
            try
            {
                container.ResetScriptable();
            }
            catch (Exception failure)
            {
                Log.Exception(failure, $"data container {container.GetType().Name}");
            }
        }
    }
}
