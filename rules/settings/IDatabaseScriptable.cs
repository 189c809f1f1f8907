namespace Vantor;

/// <summary>A container of many settings records that are found by id.</summary>
public interface IDatabaseScriptable
{
    /// <summary>True when it keeps the stored records, whatever the server sends.</summary>
    bool IsLocalSettings();

    /// <summary>Serves the records that are stored with the game.</summary>
    void InitializeFromLocal();
}
