namespace Vantor.Server;

/// <summary>What the support has put aside for a player; he gets it at his next start.</summary>
[PlayerRecord("SupportGifts")]
public sealed class SupportGifts
{
    public List<RefundGroup> gifts = [];
}
