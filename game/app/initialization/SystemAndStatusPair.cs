namespace Vantor;

/// <summary>A system, which waits on an object that is switched off, and how far it is.</summary>
public class SystemAndStatusPair(SceneObject system, RuntimeSystemInitializedScriptable status)
{
    public readonly SceneObject system = system;
    public readonly RuntimeSystemInitializedScriptable status = status;

    public void StartInitialization()
    {
        status.ResetScriptable();
        status.Data.hasStartedInitialization = true;
        system.SetActive(true);
    }

    public override string ToString() =>
        $"System:{system.Name}\nStarted:{status.Data.hasStartedInitialization}\nCompleted:{status.Data.hasCompletedInitialization}\nSuccess:{status.Data.hasSuccessfullyInitialized}\n\n";
}

/// <param name="resettable">It can run again later.</param>
public class ResettableSystemAndStatusPair(SceneObject system, RuntimeSystemInitializedScriptable status, bool resettable = false)
    : SystemAndStatusPair(system, status)
{
    public readonly bool resettable = resettable;

    public void ResetInitialization()
    {
        status.ResetScriptable();
        system.SetActive(false);
    }
}
