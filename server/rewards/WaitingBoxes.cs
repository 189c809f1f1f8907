namespace Vantor.Server;

/// <summary>Boxes that were paid because a day had ended. The player sees them when his whole state is read: that is what the game asks for when he comes home.</summary>
[PlayerRecord("WaitingBoxes")]
public sealed class WaitingBoxes
{
    public List<MysteryBoxData> boxes = [];
}
