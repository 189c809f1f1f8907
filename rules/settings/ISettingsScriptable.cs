namespace Vantor;

/// <summary>A container of settings that the server may replace.</summary>
public interface ISettingsScriptable
{
    /// <summary>Takes the server's record or, without one, the record that is stored with the game.</summary>
    void Initialize(BaseData? data = null);
}
