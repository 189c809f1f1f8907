namespace Vantor;

/// <summary>An initialisation system and its status. The system starts when its object is activated.</summary>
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

    public override string ToString()
    {
        var data = status.Data;
        return $"System:{system.Name}\nStarted:{data.hasStartedInitialization}\n" +
            $"Completed:{data.hasCompletedInitialization}\nSuccess:{data.hasSuccessfullyInitialized}\n\n";
    }
}

/// <param name="resettable">True if the system can run again later.</param>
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
