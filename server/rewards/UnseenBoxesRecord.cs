namespace Vantor.Server;

/// <summary>Mystery boxes that the player got automatically at the end of a day. They are sent with the player's complete state, which the client loads when
/// the player comes home.</summary>
[PlayerRecord("WaitingBoxes")]
public sealed class UnseenBoxesRecord
{
    public List<MysteryBoxData> boxes = [];
}
