namespace Vantor.Server;

/// <summary>Rewards from the support team. The player receives them at the next start of the client.</summary>
[PlayerRecord("SupportGifts")]
public sealed class SupportGiftsRecord
{
    public List<RefundGroup> gifts = [];
}
