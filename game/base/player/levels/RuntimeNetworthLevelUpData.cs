namespace Vantor.RuntimeData;

/// <summary>Holds the net-worth level that the player has reached and not yet celebrated.</summary>
public class RuntimeNetworthLevelUpScriptable : RuntimeScriptable<RuntimeNetworthLevelUpData>;

public class RuntimeNetworthLevelUpData
{
    NetworthLevelUpData? levelUpData;

    public void SetLevelUp(NetworthLevelUpData levelUp) => levelUpData = levelUp;

    /// <summary>Whether one is still to be celebrated.</summary>
    public bool IsAvailableToLevelUp() => levelUpData is not null;

    public NetworthLevelUpData? GetLevelUpData() => levelUpData;

    public void ResetlevelUp() => levelUpData = null;
}
