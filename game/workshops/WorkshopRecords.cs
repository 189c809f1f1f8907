namespace Vantor.RuntimeData;

/// <summary>The player's college.</summary>
public class PlayerCollegeData
{
    /// <summary>The share of the usual time that it needs.</summary>
    public float timeBenefit = 1;
}

public class RuntimeCollegeScriptable : RuntimeScriptable<PlayerCollegeData>;

/// <summary>The player's repair shop.</summary>
public class PlayerRepairShopData
{
    /// <summary>The share of the usual time that it needs.</summary>
    public float timeBenefit = 1;
}

public class RuntimeRepairShopScriptable : RuntimeScriptable<PlayerRepairShopData>;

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
