namespace Vantor.UI;

/// <summary>Copies the id that it shows.</summary>
public class CopyPlayerId : Component
{
    public Text playerId = null!;

    public void CopyToClipboard() => World.Clipboard = playerId.Content;
}
