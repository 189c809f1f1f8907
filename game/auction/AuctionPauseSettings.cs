namespace Vantor.Events.Auction;

/// <summary>What of an auction stands still.</summary>
public class AuctionPauseSettings
{
    public bool pauseEverything;
    public bool pauseBidBot;

    public void Trigger() => EventManager.Instance.DispatchEvent(new TriggerAuctionPause(this));
}
