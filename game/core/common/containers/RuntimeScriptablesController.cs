namespace Vantor;

/// <summary>Begins a scene with fresh records in the containers that belong to it.</summary>
public class RuntimeScriptablesController : Component
{
    public RuntimeSystemInitializedScriptable initializationState = null!;
    public List<BaseScriptableObject> runtimeScriptablesList = [];

    protected override void OnStarted() => StartRoutine(ResetAll());

    IEnumerator ResetAll()
    {
        initializationState.Data.hasStartedInitialization = true;
        Reset(runtimeScriptablesList.OfType<IRuntimeScriptable>());
        yield return WaitEndOfFrame.One;
        initializationState.Data.hasCompletedInitialization = initializationState.Data.hasSuccessfullyInitialized = true;
    }

    /// <summary>One that fails keeps its record, and the others go on.</summary>
    public static void Reset(IEnumerable<IRuntimeScriptable> containers)
    {
        foreach (var container in containers)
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
