using System.Collections;
using Engine;
using Vantor.RuntimeData;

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
        foreach (var container in runtimeScriptablesList.OfType<IRuntimeScriptable>())
            container.ResetScriptable();
        yield return WaitEndOfFrame.One;
        initializationState.Data.hasCompletedInitialization = initializationState.Data.hasSuccessfullyInitialized = true;
    }
}
