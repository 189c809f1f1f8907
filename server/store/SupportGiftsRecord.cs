namespace Vantor.Server;

/// <summary>Rewards from the support team. The player gets them when the client starts the next time.</summary>
[PlayerRecord("SupportGifts")]
public sealed class SupportGiftsRecord
{
    public List<RefundGroup> gifts = [];
}
