namespace Vantor.RuntimeData;

/// <summary>How often an offer's banner was shown.</summary>
public class BannersSeen
{
    public string groupId = "";
    public int amountSeen;
    public DateTime? lastSeenDate;
}
