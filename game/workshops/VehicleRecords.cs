namespace Vantor.RuntimeData;

/// <summary>A workshop for vehicles; there is one container for each kind.</summary>
public class RuntimeAssembleScriptable : RuntimeScriptable<RuntimeAssembleData>
{
    public FrameType buildingFrameType = FrameType.NONE;
}

/// <summary>The player's scrapyard.</summary>
public class RuntimeDismantleData
{
    /// <summary>None until it was loaded.</summary>
    public PlayerDismantle? playerDismantle;
}

public class RuntimeDismantleScriptable : RuntimeScriptable<RuntimeDismantleData>;
