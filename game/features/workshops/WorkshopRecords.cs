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
