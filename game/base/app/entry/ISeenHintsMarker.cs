namespace Vantor.App;

/// <summary>
/// Marks the one-time hints of a feature as seen. Called when a player with an existing city comes to a new device. All implementations are found
/// automatically.
/// </summary>
public interface ISeenHintsMarker
{
    void MarkSeen();
}
