namespace Vantor.RuntimeData;

/// <summary>Holds the whole player record.</summary>
public class RuntimePlayerDataScriptable : RuntimeScriptable<PlayerData>
{
    /// <summary>The server tells of the boxes of a day that is over only once: those that the player hasn't opened yet wait on.</summary>
    public override void ResetScriptable() => Data = new() { mysteryboxData = [.. Data.mysteryboxData] };
}
