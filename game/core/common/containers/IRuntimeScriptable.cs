namespace Vantor;

/// <summary>A container of the game's current state, in contrast to settings.</summary>
public interface IRuntimeScriptable
{
    /// <summary>Replaces the data with new default data.</summary>
    void ResetScriptable();
}
