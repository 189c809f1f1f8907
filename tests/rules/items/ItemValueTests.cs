namespace Tests.Rules.Items;

public sealed class ItemValueTests
{
    static readonly EconomyConfigData economy = new()
    {
        itemDirtyAuctionPrice = 0.5f,
        itemBrokenAuctionPrice = 0.3f,
        appraisalSCMultipliers = new() { AUTHENTIC = new() { RARE = 1.2f }, REPLICA = new() { RARE = 0.5f } },
    };

    /// <summary>A dirty item has half of its price, and a broken one 70 %. An authentic item is worth 1.2 times as much, and a replica half as much. The
    /// result is rounded up.</summary>
    [Theory]
    [InlineData(100, ItemState.NORMAL, AppraisalStatus.AUTHENTIC, 121)] // 1.2 as a float is slightly more than 1.2, so the price is rounded up
    [InlineData(100, ItemState.DIRTY, AppraisalStatus.AUTHENTIC, 61)]
    [InlineData(1000, ItemState.BROKEN, AppraisalStatus.UNAPPRAISED, 700)]
    [InlineData(101, ItemState.NORMAL, AppraisalStatus.REPLICA, 51)]
    [InlineData(0, ItemState.NORMAL, AppraisalStatus.AUTHENTIC, 0)]
    public void Item_price_depends_on_its_state_and_appraisal(int price, ItemState state, AppraisalStatus status, int expected) =>
        Assert.Equal(expected, ItemValueCalculator.CalcPriceItem(new ItemData { price = price, rarity = Rarity.RARE }, state, status, economy));

    [Fact]
    public void Common_items_relics_frames_and_collection_items_cannot_be_appraised()
    {
        ItemData[] unappraisableItems =
        [
            new() { rarity = Rarity.COMMON },
            new() { rarity = Rarity.LEGENDARY, isRelicItem = true },
            new() { rarity = Rarity.LEGENDARY, assemblyItemData = new() { frameType = FrameType.VEHICLE } },
            new() { rarity = Rarity.EPIC, collectionsData = [new()] },
        ];
        Assert.All(unappraisableItems, static item => Assert.Equal(AppraisalStatus.UNAPPRAISABLE, ItemValueCalculator.GetAppraisalStatusItem(item)));
    }

    [Fact]
    public void Item_gets_a_new_price_when_its_appraisal_status_is_first_read()
    {
        // a dirty item without an appraisal status, and with a price that is out of date
        var config = new SettingsItemScriptable("mask") { EditorData = { rarity = Rarity.RARE, price = 50, networth = 7 } };
        var item = new RuntimeItemData { itemConfig = config, state = ItemState.DIRTY, price = 999 };

        // the item can be appraised, because it is rare and belongs to no collection
        Assert.Equal(AppraisalStatus.UNAPPRAISED, item.GetAppraisalStatus(economy));

        // reading the status must have updated the price; a dirty item has half the price and net worth of a clean one
        Assert.Equal(50 / 2, item.price);
        Assert.Equal(4, item.GetNetworth(economy)); // 3.5, rounded up
    }

    [Theory]
    [InlineData(100, 0.2f, 2 * 20)] // up to 20 in each direction
    [InlineData(5, 0.9f, 2 * 4)] // 4.5 in each direction, rounded down
    [InlineData(50, 0, 0)]
    [InlineData(0, 0.5f, 0)]
    public void Estimated_price_range_contains_the_value_and_is_never_negative(int value, float variation, int expectedWidth)
    {
        var random = new Random(1);
        var lowerEnds = new HashSet<int>();
        for (var attempt = 0; attempt < 200; attempt++)
        {
            var (lower, upper) = ItemValueCalculator.GetEstimationRange(value, variation, random);
            Assert.True(lower >= 0);
            Assert.InRange(value, lower, upper);
            Assert.Equal(expectedWidth, upper - lower);
            lowerEnds.Add(lower);
        }

        // the ranges must not all begin at the same number, unless they contain only the value itself
        var areRangesDifferent = lowerEnds.Count > 1;
        var canRangesBeDifferent = expectedWidth > 0;
        Assert.Equal(canRangesBeDifferent, areRangesDifferent);
    }
}
