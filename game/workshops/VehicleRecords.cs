namespace Vantor.RuntimeData;

/// <summary>The player's scrapyard.</summary>
public class RuntimeDismantleData
{
    /// <summary>None until it was loaded.</summary>
    public PlayerDismantle? playerDismantle;
}

public class RuntimeDismantleScriptable : RuntimeScriptable<RuntimeDismantleData>;
