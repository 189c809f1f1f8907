namespace Vantor.RuntimeData;

/// <summary>The player's pawnshop.</summary>
public class RuntimePawnshopData
{
    /// <summary>The share of the usual wait for offers.</summary>
    public float timeBenefit = 1;
}

public class RuntimePawnshopScriptable : RuntimeScriptable<RuntimePawnshopData>;
