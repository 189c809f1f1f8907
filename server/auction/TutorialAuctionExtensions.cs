namespace Vantor.Server;

/// <summary>Prepares the storage units of the two tutorial auctions. In the first one, the player can't lose. In the second one, the rivals bid too much for
/// the first unit, and little for the next one.</summary>
static class TutorialAuctionExtensions
{
    const int HighestGarageLimit = 400;
    const float SecondLimitFactor = 1.25f, HighestLimitFactor = 1.3f, LowLimitFactor = 0.6f, OpeningBidFactor = 0.25f;

    extension(Player player)
    {
        /// <summary>Returns whether this auction is the first one of the tutorial. Throws <see cref="ApiException"/> if the player has already completed this
        /// first auction.</summary>
        internal bool IsFirstTutorialAuction(SettingsAuctionData auction, TutorialRemoteValues values)
        {
            if (auction.id != values.firstAuctionFtue)
                return false;
            ApiException.ThrowUnless(player.Get<PlayerTutorialData>().IsCurrentTutorial(TutorialStageType.FirstAuction), "This garage is empty");
            return true;
        }

        internal void AdjustTutorialLot(AuctionUnitsData lot, SettingsAuctionData auction, Settings settings, DateTime now)
        {
            var tutorials = player.Get<PlayerTutorialData>();
            var config = settings.Get<SettingsTutorialsConfigScriptable>().Data;
            var values = config.tutorialValues;
            if (auction.id == values.firstAuctionFtue)
            {
                var unit = lot.units[0];
                var lamp = unit.items.FindIndex(static item => item.itemConfigId == "reading_lamp");
                if (lamp >= 0)
                    unit.items[lamp] = ItemFactory.InitializeNewItem(new() { itemConfigId = "reading_lamp", state = ItemState.DIRTY }, settings, now);
                PackInBox(unit, unit.items.Find(item => item.itemConfigId == values.secondAuctionFtueItem));
                SetBids(unit, HighestGarageLimit, HighestGarageLimit * 0.8f, HighestGarageLimit * 0.3f);
            }
            else if (auction.id == values.secondAuctionFtue && config.IsTutorialEnabled(TutorialStageType.Inspect)
                && !tutorials.CheckTutorialHasCompleted(TutorialStageType.Inspect) && lot.units is [var expensiveUnit, var cheapUnit, ..])
            {
                var unitValue = GetUnitValue(expensiveUnit);
                PackInBox(expensiveUnit, expensiveUnit.items.MinBy(static item => item.price));
                SetBids(expensiveUnit, unitValue * HighestLimitFactor, unitValue * SecondLimitFactor, unitValue * OpeningBidFactor);
                unitValue = GetUnitValue(cheapUnit);
                PackInBox(cheapUnit, cheapUnit.items.MaxBy(static item => item.price));
                SetBids(cheapUnit, unitValue * LowLimitFactor, unitValue * LowLimitFactor * 0.8f, unitValue * OpeningBidFactor);
            }
        }
    }

    static float GetUnitValue(AuctionUnitData unit) => unit.items.Sum(static item => item.price);

    static void PackInBox(AuctionUnitData unit, RuntimeItemData? item) => unit.boxed = item is null ? [] : [item.playerItemId];

    /// <summary>
    /// Sets the opening bid for a storage unit, and how much each rival bids at most. The first two rivals get the given limits, and all others get lower ones.
    /// </summary>
    static void SetBids(AuctionUnitData unit, float highestLimit, float secondLimit, float openingBid)
    {
        foreach (var (index, name) in unit.bids.Keys.ToArray().Index())
            unit.bids[name] = (int)(index switch { 0 => highestLimit, 1 => secondLimit, _ => secondLimit * 0.7f });
        unit.initialValue = Math.Max(1, (int)openingBid / 10 * 10);
    }
}
