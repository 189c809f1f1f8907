namespace Vantor.UI;

/// <summary>Warns about an unfinished action when the player is about to quit the game. All implementations are found automatically.</summary>
public interface IQuitWarning
{
    /// <summary>A text that says what happens to the unfinished action if the game ends now. Null if there is no unfinished action.</summary>
    LocalizedText? WarningText { get; }
}
