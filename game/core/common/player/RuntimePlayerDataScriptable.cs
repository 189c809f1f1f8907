namespace Vantor.RuntimeData;

/// <summary>Container of all data of the player.</summary>
public class RuntimePlayerDataScriptable : RuntimeScriptable<PlayerData>
{
    /// <summary>Resets the data, but keeps the unopened mystery boxes of past days: the server sends those only once.</summary>
    public override void ResetScriptable() => Data = new() { mysteryboxData = [.. Data.mysteryboxData] };
}
