namespace Vantor;

/// <summary>A container of what the game remembers while it runs.</summary>
public interface IRuntimeScriptable
{
    /// <summary>Begins with a fresh record.</summary>
    void ResetScriptable();
}
