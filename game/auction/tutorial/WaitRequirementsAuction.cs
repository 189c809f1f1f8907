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

        // each auction is checked only once, just after the player has entered it
        var isAlreadyChecked = auction == checkedAuction && units == checkedUnits;
        if (isAlreadyChecked)
            return false;

        checkedAuction = auction;
        checkedUnits = units;
        return IsWantedAuction(auction, units);
    }

    /// <summary>Checks whether an auction is of a wanted kind, and also whether it contains an item of a collection and whether the player has enough money for
    /// it, if the settings of this condition demand this.</summary>
    bool IsWantedAuction(SettingsAuctionData auction, AuctionUnitsData units)
    {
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
        var newPlayerSettings = auction.ftueBiddingConfig;
        if (newPlayerSettings is null)
            return 0;

        // each bid must be higher than the previous one by a certain step, which depends on the price
        var highestBidOfRivals = newPlayerSettings.valueBidFTUE;
        var nextStep = HelperCore.GetIncrementForValue(highestBidOfRivals, GameData.Get<SettingsClassicAuctionGameplayScriptable>());
        return highestBidOfRivals + nextStep;
    }
}
