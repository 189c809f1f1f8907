namespace Vantor.Tutorial.Requirements;

/// <summary>The first two auctions of a new player, which are parts of the tutorial.</summary>
public enum AuctionFTUE
{
    FIRST_AUCTION_FTUE = 0,
    SECOND_AUCTION_FTUE = 1,
}

/// <summary>Condition for a step of the tutorial: one of the first two auctions is unlocked, and the player has enough money to win it.</summary>
public class WaitRequirementAuctionFTUE : WaitRequirementsBase
{
    SettingsAuctionData? auction;
    int minAuctionValue;

    public AuctionFTUE auctionFtueType;

    public override void Initialize(WaitRequirements requirements)
    {
        var id = auctionFtueType == AuctionFTUE.FIRST_AUCTION_FTUE
            ? GameData.TutorialSettings.tutorialValues.firstAuctionFtue
            : GameData.TutorialSettings.tutorialValues.secondAuctionFtue;
        auction = GameData.Get<DatabaseAuctionsScriptable>().GetAuctionById(id);
        if (auction?.ftueBiddingConfig is null)
            VtrLogger.LogException($"Auction {id} doesn't have a FTUE bidding preset! Won't check SC requirement.");
        minAuctionValue = auction?.GetLowestWinningBid() ?? 0;
    }

    protected override bool CheckRequirementIsComplete() => auction is not null && GameData.Wallet.Coins >= minAuctionValue
        && GameData.MapPins
            .GetPinSaveOnMap(GameData.MapPinSettings.gameplayPinsData.Find(pin => pin.HasAuction(auction.id))?.id ?? "")
            is { pinState: PinGameplayState.ENABLED };
}
