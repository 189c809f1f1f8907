namespace Tests.Rules.Settings;

public sealed class SharedSettingsTests
{
    [Theory]
    [InlineData("09:59", "2026-05-01 10:00")]
    [InlineData("10:00", "2026-05-01 10:00")]
    [InlineData("10:01", "2026-05-02 10:00")]
    public void Daily_reset_date_is_the_next_occurrence_of_the_reset_hour(string time, string expected) => Assert.Equal(ParseTime(expected),
        new SettingsGlobalGameplayData { dailyResetUtcHour = 10 }.GetCurrentDailyResetDate(ParseTime($"2026-05-01 {time}")));

    static DateTime ParseTime(string time) => DateTime.Parse(time, CultureInfo.InvariantCulture);

    [Theory]
    [InlineData(0.3f, Difficult.EASY)]
    [InlineData(0.95f, Difficult.HARD)]
    [InlineData(1.2f, Difficult.HARD)]
    public void Auction_difficulty_uses_the_first_matching_range_or_else_the_last(float probability, Difficult expected) =>
        Assert.Equal(expected, new GlobalAuctionConfig
        {
            difficultRanges =
            [
                new() { id = Difficult.EASY, maxChanceOfUnderBid = 0.3f },
                new() { id = Difficult.MEDIUM, minChanceOfUnderBid = 0.3f, maxChanceOfUnderBid = 0.6f },
                new() { id = Difficult.HARD, minChanceOfUnderBid = 0.6f, maxChanceOfUnderBid = 1 },
            ],
        }.GetDifficultByRange(probability));

    [Theory]
    [InlineData(999, 10)]
    [InlineData(1000, 50)]
    [InlineData(200_000, 500)]
    public void Bid_increment_depends_on_the_current_bid(int bid, int expectedIncrement) =>
        Assert.Equal(expectedIncrement, new SettingsClassicAuctionGameplayData
        {
            bidIncrements = [new() { maxValue = 1000, increment = 10 }, new() { maxValue = 5000, increment = 50 },
                new() { maxValue = 100_000, increment = 500 }],
        }.GetIncrementForValue(bid));

    [Theory]
    [InlineData(35, 13)]
    [InlineData(34.9, 11)]
    [InlineData(10.5, 5)]
    [InlineData(59.5, 20)]
    [InlineData(61, 20)]
    [InlineData(3, 5)]
    [InlineData(-100, 5)]
    public void Price_for_skipping_time_is_interpolated_between_table_entries(double minutes, int price)
    {
        var economy = new EconomyConfigData { costsPerMinutes = [new() { minutes = 60, value = 20 }, new() { minutes = 10, value = 5 }] };
        var now = new DateTime(2026, 5, 1);
        Assert.Equal(price, economy.GetMinutesCostValue(now.AddMinutes(minutes), now));
        Assert.Equal(0, economy.GetMinutesCostValue(null, now));
    }

    [Fact]
    public void Energy_limit_and_gem_price_of_coins_depend_on_the_player_level()
    {
        var economy = new EconomyConfigData
        {
            energyLimitsPerLevel = [new() { level = 1, energy = 40 }, new() { level = 10, energy = 50 }, new() { level = 20, energy = 60 }],
            amountScPerHc = [new() { level = 1, amount = 16 }, new() { level = 39, amount = 700 }],
            lowResourcesConfig = new()
            {
                recommendedHcPacks = [new() { limitValue = 500, productId = "b" },
                    new() { limitValue = 100, productId = "a" }, new() { limitValue = 2000, productId = "c" }],
            },
        };
        Assert.Equal([40, 40, 50, 60], new[] { 0, 9, 10, 35 }.Select(economy.GetEnergyLimits));

        // checks the price of missing coins in gems: even the smallest amount costs one gem
        Assert.Equal([0, 1, 1, 2, 44],
            new[] { (0, 39), (1, 39), (700, 39), (701, 60), (700, 38) }.Select(entry => economy.GetScValue(entry.Item1, entry.Item2)));
        Assert.Equal(["a", "b", "c"], new[] { 100, 101, 5000 }.Select(missing => economy.lowResourcesConfig.GetPack(CurrencyType.HC, missing, playerLevel: 1)));
        Assert.Null(economy.lowResourcesConfig.GetPack(CurrencyType.BUS_TICKET, 1, playerLevel: 1));
    }

    [Fact]
    public void Of_two_toggles_for_one_feature_the_first_counts()
    {
        var toggles = new FeatureTogglesData { features = [new() { id = FeatureToggle.SOFT_RESET }, new() { id = FeatureToggle.SOFT_RESET, enabled = true }] };
        Assert.False(toggles.IsFeatureEnabled(FeatureToggle.SOFT_RESET) || toggles.IsFeatureEnabled(FeatureToggle.IAP_LOADING));
    }

    [Fact]
    public void Season_status_depends_on_the_date_and_the_player_level()
    {
        var day = new DateTime(2026, 1, 1);
        var pass = new SettingsSeasonPassData
        {
            unlockLevel = 5,
            seasons =
            [
                new() { id = "b", startDate = day.AddDays(40), endDate = day.AddDays(60) },
                new() { id = "a", startDate = day, endDate = day.AddDays(30), milestones = [new() { level = 2, points = 90 },
                    new() { level = 1, points = 30 }] },
            ],
        };
        pass.Initialize();

        SeasonStatusType At(int daysAfterStart, int level = 5) => pass.GetSeasonStatus(level, day.AddDays(daysAfterStart));

        Assert.Equal(SeasonStatusType.WAIT_NEXT, At(-1));
        Assert.Equal(SeasonStatusType.IN_PROGRESS, At(0));
        Assert.Equal(SeasonStatusType.LOCKED, At(0, 4));
        Assert.Equal(SeasonStatusType.WAIT_NEXT, At(30));
        Assert.Equal(SeasonStatusType.NONE, At(60));
        Assert.Null(pass.GetNextSeason(day.AddDays(10)));
        Assert.Equal(1, pass.seasons[0].seasonNumber);
        Assert.Equal(90, pass.seasons[0].maxPoints);
        Assert.True(pass.seasons[0].milestones[^1].isLast);
    }
}
