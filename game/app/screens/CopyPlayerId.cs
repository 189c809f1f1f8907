namespace Vantor.UI;

/// <summary>Copies the displayed player ID to the clipboard.</summary>
public class CopyPlayerId : Component
{
    public Text playerId = null!;

    public void CopyToClipboard() => World.Clipboard = playerId.Content;
}
