namespace Vantor.RuntimeData;

/// <summary>The player's pawnshop.</summary>
public class RuntimePawnshopData
{
    /// <summary>The share of the usual wait for offers.</summary>
    public float timeBenefit = 1;

    /// <summary>None until it was loaded.</summary>
    public PlayerPawnshopSaveDate? playerPawnshop;
}

public class RuntimePawnshopScriptable : RuntimeScriptable<RuntimePawnshopData>;
