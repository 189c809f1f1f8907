namespace Vantor.App;

/// <summary>
/// Marks the one-time hints of a feature as seen. Called when a player who already has a city starts the game on a new device, or on a device that another
/// player has used last. All implementations are found automatically.
/// </summary>
public interface IOneTimeHints
{
    void MarkAllHintsAsSeen();
}
