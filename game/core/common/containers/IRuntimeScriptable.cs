namespace Vantor;

/// <summary>A data container for the current state of the game, as opposed to its settings.</summary>
public interface IRuntimeScriptable
{
    /// <summary>Replaces the data in this container with default data.</summary>
    void ResetScriptable();
}
