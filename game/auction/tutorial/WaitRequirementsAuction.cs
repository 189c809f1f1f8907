namespace Vantor.Tutorial.Requirements;

/// <summary>Tutorial condition: the player has just entered an auction of certain kinds. Each auction is checked only once.</summary>
public class WaitRequirementsAuction : WaitRequirementsBase
{
    SettingsAuctionData? checkedAuction;
    AuctionUnitsData? checkedUnits;

    public List<GameplayType> gameplayTypeList = [];
    public bool sneakPeek, checkHasAnyCollectionItem, checkMinValueToWin;

    protected override bool CheckRequirementIsComplete()
    {
        var gameplay = GameData.Gameplay;
        var auction = gameplay.selectedAuction;
        var units = gameplay.auctionUnitsData;
        if (!gameplay.hasEntered || units is null)
            return false;

        // checks each auction only once, just after the player has entered it
        var isAlreadyChecked = auction == checkedAuction && units == checkedUnits;
        if (isAlreadyChecked)
            return false;

        checkedAuction = auction;
        checkedUnits = units;

        var isWantedKind = gameplayTypeList.Contains(auction.gameplayType) && auction.sneakPeek == sneakPeek;
        var hasWantedItem = !checkHasAnyCollectionItem || HasCollectionItem(units);
        var hasEnoughMoney = !checkMinValueToWin || CanPlayerWin(auction);
        return isWantedKind && hasWantedItem && hasEnoughMoney;
    }

    static bool HasCollectionItem(AuctionUnitsData units) => units.units.Exists(static unit =>
        unit.items.Exists(static item => GameData.Items.GetItemById(item.itemConfigId)?.Data.HasCollection() == true));

    /// <summary>Checks whether the player can pay a bid that outbids all rivals. Only classic auctions have a price that is known in advance.</summary>
    static bool CanPlayerWin(SettingsAuctionData auction)
    {
        var requiredCoins = auction.gameplayType == GameplayType.CLASSIC ? auction.GetLowestWinningBid() : 0;
        return GameData.Wallet.Coins >= requiredCoins;
    }
}

public static class WinningBidExtensions
{
    /// <summary>Returns the lowest bid that outbids all rivals in a new player's auction, or 0 if the rivals of this auction have no fixed limit.</summary>
    public static int GetLowestWinningBid(this SettingsAuctionData auction)
    {
        var biddingSettings = auction.ftueBiddingConfig;
        if (biddingSettings is null)
            return 0;

        var highestBidOfRivals = biddingSettings.valueBidFTUE;
        return highestBidOfRivals + HelperCore.GetIncrementForValue(highestBidOfRivals, GameData.Get<SettingsClassicAuctionGameplayScriptable>());
    }
}
