namespace Bench;

/// <summary>Creates the storage units of many auctions, and calculates what they contain.</summary>
static class AuctionLotExtensions
{
    extension(AuctionLotFactory lotFactory)
    {
        /// <summary>Creates the storage units of many auctions of the same kind, one after another.</summary>
        public AuctionUnitsData[] CreateLots(int count, SettingsAuctionData auction, int level, Random random)
        {
            var lots = new AuctionUnitsData[count];
            for (var index = 0; index < count; index++)
                lots[index] = lotFactory.CreateLot(auction, level, random, DateTime.UnixEpoch);
            return lots;
        }
    }

    extension(IEnumerable<AuctionUnitsData> lots)
    {
        /// <summary>The items of all storage units in all auctions.</summary>
        public IEnumerable<RuntimeItemData> AllItems => lots.SelectMany(static lot => lot.Items);

        public double AverageItemPrice => lots.AllItems.Average(static item => item.price);
    }

    extension(AuctionUnitsData lot)
    {
        /// <summary>The items of all storage units in this auction.</summary>
        public IEnumerable<RuntimeItemData> Items => lot.units.SelectMany(static unit => unit.items);

        public double AverageItemPrice => lot.Items.Average(static item => item.price);

        /// <summary>Returns the storage units that the player wins.</summary>
        /// <param name="prices">The price that the player pays for each storage unit; 0 for units that a rival wins.</param>
        public IEnumerable<AuctionUnitData> GetWonUnits(int[] prices) => lot.units.Where((_, index) => prices[index] > 0);
    }

    extension(AuctionUnitData unit)
    {
        /// <summary>The price of all items in the storage unit together.</summary>
        public int TotalValue => unit.items.Sum(static item => item.price);
    }
}
