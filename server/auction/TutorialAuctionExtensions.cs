namespace Vantor.Server;

/// <summary>Prepares the storage units of the two tutorial auctions. In the first one, the player can't lose. In the second one, the rivals bid too much for
/// the first unit, and little for the next one.</summary>
static class TutorialAuctionExtensions
{
    /// <summary>The highest amount that a rival bids in the first auction.</summary>
    const int HighestGarageLimit = 400;

    /// <summary>How much the two most eager rivals bid for the expensive unit of the second auction, as factors of the unit's value.</summary>
    const float HighestLimitFactor = 1.3f, SecondLimitFactor = 1.25f;

    /// <summary>How much the most eager rival bids for the cheap unit of the second auction, as a factor of the unit's value.</summary>
    const float LowLimitFactor = 0.6f;

    const float OpeningBidFactor = 0.25f;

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

        /// <summary>Changes the storage units if this is one of the two tutorial auctions.</summary>
        internal void AdjustTutorialLot(AuctionUnitsData lot, SettingsAuctionData auction, Settings settings, DateTime now)
        {
            var tutorialSettings = settings.Get<SettingsTutorialsConfigScriptable>().Data;
            var values = tutorialSettings.tutorialValues;
            var isFirstAuction = auction.id == values.firstAuctionFtue;
            if (isFirstAuction)
                PrepareGarage(lot.units[0], boxedItemId: values.secondAuctionFtueItem, settings, now);

            var isSecondAuction = auction.id == values.secondAuctionFtue;
            var isInspectTutorial = isSecondAuction
                && tutorialSettings.IsTutorialEnabled(TutorialStageType.Inspect)
                && !player.Get<PlayerTutorialData>().CheckTutorialHasCompleted(TutorialStageType.Inspect);
            if (isInspectTutorial && lot.units.Count >= 2)
            {
                MakeExpensive(lot.units[0]);
                MakeCheap(lot.units[1]);
            }
        }
    }

    /// <summary>Prepares the only unit of the first auction: the reading lamp is dirty, one item is in a box, and the rivals bid little.</summary>
    static void PrepareGarage(AuctionUnitData unit, string boxedItemId, Settings settings, DateTime now)
    {
        var lampIndex = unit.items.FindIndex(static item => item.itemConfigId == "reading_lamp");
        if (lampIndex >= 0)
            unit.items[lampIndex] = ItemFactory.InitializeNewItem(new() { itemConfigId = "reading_lamp", state = ItemState.DIRTY }, settings, now);

        PackInBox(unit, unit.items.Find(item => item.itemConfigId == boxedItemId));
        SetBids(unit, highestLimit: HighestGarageLimit, secondLimit: HighestGarageLimit * 0.8f, openingBid: HighestGarageLimit * 0.3f);
    }

    /// <summary>Lets the rivals bid more than the unit is worth, and hides its cheapest item in a box.</summary>
    static void MakeExpensive(AuctionUnitData unit)
    {
        var unitValue = GetUnitValue(unit);
        PackInBox(unit, unit.items.MinBy(static item => item.price));
        SetBids(unit, highestLimit: unitValue * HighestLimitFactor, secondLimit: unitValue * SecondLimitFactor, openingBid: unitValue * OpeningBidFactor);
    }

    /// <summary>Lets the rivals bid less than the unit is worth, and hides its most valuable item in a box.</summary>
    static void MakeCheap(AuctionUnitData unit)
    {
        var unitValue = GetUnitValue(unit);
        PackInBox(unit, unit.items.MaxBy(static item => item.price));
        SetBids(unit, highestLimit: unitValue * LowLimitFactor, secondLimit: unitValue * LowLimitFactor * 0.8f, openingBid: unitValue * OpeningBidFactor);
    }

    static float GetUnitValue(AuctionUnitData unit) => unit.items.Sum(static item => item.price);

    /// <summary>Hides one item of the unit in a box, and no others.</summary>
    static void PackInBox(AuctionUnitData unit, RuntimeItemData? item) => unit.boxed = item is null ? [] : [item.playerItemId];

    /// <summary>
    /// Sets the opening bid for a storage unit, and how much each rival bids at most. The first two rivals get the given limits, and all others get lower ones.
    /// </summary>
    static void SetBids(AuctionUnitData unit, float highestLimit, float secondLimit, float openingBid)
    {
        foreach (var (index, rival) in unit.bids.Keys.ToArray().Index())
            unit.bids[rival] = index switch
            {
                0 => (int)highestLimit,
                1 => (int)secondLimit,
                _ => (int)(secondLimit * 0.7f),
            };

        // rounds the opening bid down to tens
        unit.initialValue = Math.Max(1, (int)openingBid / 10 * 10);
    }
}
