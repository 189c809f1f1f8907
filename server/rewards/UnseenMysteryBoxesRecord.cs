namespace Vantor.Server;

/// <summary>Mystery boxes that the player received automatically at the end of a day and hasn't seen yet. The client receives them when it next loads the
/// player's complete state.</summary>
[PlayerRecord("WaitingBoxes")]
public sealed class UnseenMysteryBoxesRecord
{
    public List<MysteryBoxData> boxes = [];
}
