namespace Vantor.Server;

/// <summary>Prepares the units of the two tutorial auctions: one garage that the player can't lose, and two units, of which the first is too
/// expensive.</summary>
static class TutorialAuctionExtensions
{
    const int MostForGarage = 400;
    const float Bold = 1.25f, Bolder = 1.3f, Shy = 0.6f, Opening = 0.25f;

    extension(Player player)
    {
        /// <summary>Returns whether this is the tutorial's first auction. Throws <see cref="ApiException"/> if the player has already finished it.</summary>
        internal bool IsAtFirstAuction(SettingsAuctionData auction, TutorialRemoteValues values)
        {
            if (auction.id != values.firstAuctionFtue)
                return false;
            ApiException.ThrowUnless(player.Get<PlayerTutorialData>().IsCurrentTutorial(TutorialStageType.FirstAuction), "This garage is empty");
            return true;
        }

        internal void AdjustTutorialLot(AuctionUnitsData lot, SettingsAuctionData auction, Settings settings, DateTime now)
        {
            var (tutorials, config) = (player.Get<PlayerTutorialData>(), settings.Get<SettingsTutorialsConfigScriptable>().Data);
            var values = config.tutorialValues;
            if (auction.id == values.firstAuctionFtue)
            {
                var unit = lot.units[0];
                var lamp = unit.items.FindIndex(static item => item.itemConfigId == "reading_lamp");
                if (lamp >= 0)
                    unit.items[lamp] = ItemFactory.Initialize(new() { itemConfigId = "reading_lamp", state = ItemState.DIRTY }, settings, now);
                Pack(unit, unit.items.Find(item => item.itemConfigId == values.secondAuctionFtueItem));
                Bid(unit, MostForGarage, MostForGarage * 0.8f, MostForGarage * 0.3f);
            }
            else if (auction.id == values.secondAuctionFtue && config.IsTutorialEnabled(TutorialStageType.Inspect)
                && !tutorials.CheckTutorialHasCompleted(TutorialStageType.Inspect) && lot.units is [var dear, var good, ..])
            {
                var worth = Worth(dear);
                Pack(dear, dear.items.MinBy(static item => item.price));
                Bid(dear, worth * Bolder, worth * Bold, worth * Opening);
                worth = Worth(good);
                Pack(good, good.items.MaxBy(static item => item.price));
                Bid(good, worth * Shy, worth * Shy * 0.8f, worth * Opening);
            }
        }
    }

    static float Worth(AuctionUnitData unit) => unit.items.Sum(static item => item.price);

    static void Pack(AuctionUnitData unit, RuntimeItemData? item) => unit.boxed = item is null ? [] : [item.playerItemId];

    /// <summary>Sets the opening bid and the rivals' limits: two high ones, and lower ones for all others.</summary>
    static void Bid(AuctionUnitData unit, float highest, float second, float opening)
    {
        foreach (var (index, name) in unit.bids.Keys.ToArray().Index())
            unit.bids[name] = (int)(index switch { 0 => highest, 1 => second, _ => second * 0.7f });
        unit.initialValue = Math.Max(1, (int)opening / 10 * 10);
    }
}
