namespace Vantor;

/// <summary>A data container for the current state of the game, as opposed to its settings.</summary>
public interface IRuntimeScriptable
{
    /// <summary>Replaces the container's data with new default data.</summary>
    void ResetScriptable();
}
