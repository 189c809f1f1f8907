namespace Vantor.Events.Auction;

/// <summary>Says which parts of an auction are paused.</summary>
public class AuctionPauseSettings
{
    public bool pauseEverything;
    public bool pauseBidBot;

    public void Trigger() => EventManager.Instance.DispatchEvent(new TriggerAuctionPause(this));
}
