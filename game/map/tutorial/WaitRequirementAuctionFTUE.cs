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

    /// <summary>The number of coins with which the player can win the auction.</summary>
    int minAuctionValue;

    public AuctionFTUE auctionFtueType;

    /// <summary>Finds the auction, and the number of coins with which the player can win it.</summary>
    public override void Initialize(WaitRequirements requirements)
    {
        var tutorialValues = GameData.TutorialSettings.tutorialValues;
        var isFirstAuction = auctionFtueType == AuctionFTUE.FIRST_AUCTION_FTUE;
        var auctionId = isFirstAuction ? tutorialValues.firstAuctionFtue : tutorialValues.secondAuctionFtue;
        auction = GameData.Get<DatabaseAuctionsScriptable>().GetAuctionById(auctionId);

        // the settings of a tutorial's auction contain the bids of the rivals
        if (auction?.ftueBiddingConfig is null)
            VtrLogger.LogException($"Auction {auctionId} doesn't have a FTUE bidding preset! Won't check SC requirement.");
        minAuctionValue = auction?.GetLowestWinningBid() ?? 0;
    }

    protected override bool CheckRequirementIsComplete()
    {
        var hasEnoughCoins = GameData.Wallet.Coins >= minAuctionValue;
        if (auction is null || !hasEnoughCoins)
            return false;

        // the auction is unlocked when its pin on the map is unlocked
        var auctionPin = GameData.MapPinSettings.gameplayPinsData.Find(pin => pin.HasAuction(auction.id));
        var pinRecord = GameData.MapPins.GetPinSaveOnMap(auctionPin?.id ?? "");
        return pinRecord?.pinState == PinGameplayState.ENABLED;
    }
}
