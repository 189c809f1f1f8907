namespace Vantor.UI;

/// <summary>Warns about something in progress when the player is about to quit the game. All implementations are found automatically.</summary>
public interface IQuitWarning
{
    /// <summary>The warning for the player: what happens to the unfinished action if the game ends now. Null while nothing is in progress.</summary>
    LocalizedText? WarningText { get; }
}
