namespace Vantor.RuntimeData;

/// <summary>Container of all data of the player.</summary>
public class RuntimePlayerDataScriptable : RuntimeScriptable<PlayerData>
{
    /// <summary>Resets the data, but keeps the mystery boxes that haven't been opened yet, because the server sends them only once.</summary>
    public override void ResetScriptable() => Data = new() { mysteryboxData = [.. Data.mysteryboxData] };
}
