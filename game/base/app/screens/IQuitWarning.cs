namespace Vantor.UI;

/// <summary>Warns about something in progress when the player is about to quit the game. All implementations are found automatically.</summary>
public interface IQuitWarning
{
    /// <summary>Explains what happens to it if the player quits. Null while nothing is in progress.</summary>
    LocalizedText? Message { get; }
}
