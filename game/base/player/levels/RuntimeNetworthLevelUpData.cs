namespace Vantor.RuntimeData;

/// <summary>Holds a new net-worth level until the game has shown it to the player.</summary>
public class RuntimeNetworthLevelUpScriptable : RuntimeScriptable<RuntimeNetworthLevelUpData>;

public class RuntimeNetworthLevelUpData
{
    NetworthLevelUpData? levelUpData;

    public void SetLevelUp(NetworthLevelUpData levelUp) => levelUpData = levelUp;

    /// <summary>Returns whether a new level is waiting to be shown.</summary>
    public bool IsAvailableToLevelUp() => levelUpData is not null;

    public NetworthLevelUpData? GetLevelUpData() => levelUpData;

    public void ResetlevelUp() => levelUpData = null;
}
