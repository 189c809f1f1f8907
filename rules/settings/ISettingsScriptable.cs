namespace Vantor;

/// <summary>A container for settings that the server can replace.</summary>
public interface ISettingsScriptable
{
    /// <summary>Uses the server's record or, if data is null, the one that is stored with the game.</summary>
    void Initialize(BaseData? serverSettings = null);
}
