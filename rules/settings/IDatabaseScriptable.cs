namespace Vantor;

/// <summary>A container for settings. It can be told to use only those from the game's own files.</summary>
public interface IDatabaseScriptable
{
    /// <summary>Returns true if the stored records are used, even if the server sends others.</summary>
    bool IsLocalSettings();

    /// <summary>Uses the settings from the game's own files, and none from the server.</summary>
    void InitializeFromLocal();
}
