namespace Vantor;

/// <summary>Reports groups of initialisation systems that take too long. It doesn't stop them.</summary>
public class CheckLoadingFreezeController : Component
{
    const float TIME_TO_TRIGGER_EXCEPTION = 3;

    public LoadingInitializationController loadingInitializationController = null!;

    /// <summary>The groups of initialisation systems whose duration is checked, by group name.</summary>
    public Dictionary<string, CheckGroup> checkGroupDictionary = [];

    /// <summary>Reports the running group of systems if it takes too long. Each group is reported only once.</summary>
    protected override void OnStep()
    {
        if (loadingInitializationController.hasCompleted)
        {
            Object.Destroy();
            return;
        }

        var runningGroup = Array.Find(loadingInitializationController.initializationGroups,
            static group => group is { hasStarted: true, hasCompleted: false });
        if (runningGroup is null || !checkGroupDictionary.TryGetValue(runningGroup.groupName, out var check))
            return;

        var runningSeconds = World.Time.ScaledSeconds - runningGroup.startTime;
        var wasReported = check.sendedException;
        if (wasReported || runningSeconds < TIME_TO_TRIGGER_EXCEPTION)
            return;

        check.sendedException = true;
        Log.Exception(new FreezeLoadingException(runningGroup, check), "a slow start");
    }
}

/// <summary>A group of initialisation systems whose duration is checked.</summary>
public class CheckGroup(string groupName, List<SystemAndStatusPair> systems)
{
    public readonly string groupName = groupName;
    public readonly List<SystemAndStatusPair> systems = systems;

    /// <summary>True after the group has been reported. Each group is reported only once.</summary>
    public bool sendedException;
}

public class FreezeLoadingException : Exception
{
    public FreezeLoadingException(InitializableSystemGroup group, CheckGroup check) : base("A unexpected error occurred during loading")
    {
        Data["initializableSystemGroup"] = group.ToString();
        Data["SystemsFromInitializationController"] = string.Concat(group.systems);
        Data["SystemsFromCheckGroup"] = string.Concat(check.systems);
    }
}
