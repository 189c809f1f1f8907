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
        if (!gameplay.hasEntered || units is null || (auction, units) == (checkedAuction, checkedUnits))
            return false;

        checkedAuction = auction;
        checkedUnits = units;
        return gameplayTypeList.Contains(auction.gameplayType) && auction.sneakPeek == sneakPeek
            && (!checkHasAnyCollectionItem || units.units.Exists(static unit => unit.items
                .Exists(static item => GameData.Items.GetItemById(item.itemConfigId)?.Data.HasCollection() == true)))
            && GameData.Wallet.Coins >= (checkMinValueToWin && auction.gameplayType == GameplayType.CLASSIC ? auction.GetLowestWinningBid() : 0);
    }
}

public static class WinningBidExtensions
{
    /// <summary>Returns the lowest bid that outbids all rivals in a new player's auction, or 0 if the rivals of this auction have no fixed limit.</summary>
    public static int GetLowestWinningBid(this SettingsAuctionData auction) => auction.ftueBiddingConfig is { valueBidFTUE: var value }
        ? value + HelperCore.GetIncrementForValue(value, GameData.Get<SettingsClassicAuctionGameplayScriptable>())
        : 0;
}
