namespace Vantor;

/// <summary>A data container for the current state of the game. Settings have other containers.</summary>
public interface IRuntimeScriptable
{
    /// <summary>Replaces the data with new default data.</summary>
    void ResetScriptable();
}
