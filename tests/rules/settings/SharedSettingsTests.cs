namespace Tests.Rules.Settings;

public sealed class SharedSettingsTests
{
    static readonly DateTime now = new(2026, 5, 1);

    [Theory]
    [InlineData("2026-05-01 09:59", "2026-05-01 10:00")]
    [InlineData("2026-05-01 10:00", "2026-05-01 10:00")]
    [InlineData("2026-05-01 10:01", "2026-05-02 10:00")]
    public void Daily_reset_date_is_the_next_occurrence_of_the_reset_hour(string currentTime, string expectedReset)
    {
        var settings = new SettingsGlobalGameplayData { dailyResetUtcHour = 10 };
        Assert.Equal(ParseTime(expectedReset), settings.GetCurrentDailyResetDate(ParseTime(currentTime)));
    }

    static DateTime ParseTime(string time) => DateTime.Parse(time, CultureInfo.InvariantCulture);

    [Theory]
    [InlineData(0.3f, Difficult.EASY)]
    [InlineData(0.95f, Difficult.HARD)]
    [InlineData(1.2f, Difficult.HARD)]
    public void Auction_difficulty_uses_the_first_matching_range_or_else_the_last(float chanceOfUnderBid, Difficult expectedDifficulty)
    {
        // 0.3 belongs to two ranges, and 1.2 to none
        var settings = new GlobalAuctionConfig
        {
            difficultRanges =
            [
                new() { id = Difficult.EASY, minChanceOfUnderBid = 0, maxChanceOfUnderBid = 0.3f },
                new() { id = Difficult.MEDIUM, minChanceOfUnderBid = 0.3f, maxChanceOfUnderBid = 0.6f },
                new() { id = Difficult.HARD, minChanceOfUnderBid = 0.6f, maxChanceOfUnderBid = 1 },
            ],
        };
        Assert.Equal(expectedDifficulty, settings.GetDifficultByRange(chanceOfUnderBid));
    }

    [Theory]
    [InlineData(999, 10)]
    [InlineData(1000, 50)] // the first range ends just before 1000
    [InlineData(200_000, 500)] // above all ranges, the last increment is used
    public void Bid_increment_depends_on_the_current_bid(int bid, int expectedIncrement)
    {
        var settings = new SettingsClassicAuctionGameplayData
        {
            bidIncrements =
            [
                new() { maxValue = 1000, increment = 10 },
                new() { maxValue = 5000, increment = 50 },
                new() { maxValue = 100_000, increment = 500 },
            ],
        };
        Assert.Equal(expectedIncrement, settings.GetIncrementForValue(bid));
    }

    /// <summary>10 minutes cost 5 gems, and 60 minutes cost 20. The price rises by 1.5 gems every 5 minutes, and is rounded up.</summary>
    [Theory]
    [InlineData(35, 13)]
    [InlineData(34.9, 11)]
    [InlineData(10.5, 5)]
    [InlineData(59.5, 20)]
    [InlineData(61, 20)]
    [InlineData(3, 5)]
    [InlineData(-100, 5)]
    public void Price_for_skipping_time_is_interpolated_between_table_entries(double minutes, int expectedPrice)
    {
        var economy = new EconomyConfigData { costsPerMinutes = [new() { minutes = 60, value = 20 }, new() { minutes = 10, value = 5 }] };
        Assert.Equal(expectedPrice, economy.GetMinutesCostValue(now.AddMinutes(minutes), now));

        // nothing is in progress, so there is nothing to pay
        Assert.Equal(0, economy.GetMinutesCostValue(null, now));
    }

    [Theory]
    [InlineData(0, 40)]
    [InlineData(9, 40)]
    [InlineData(10, 50)]
    [InlineData(35, 60)]
    public void Energy_limit_depends_on_the_player_level(int level, int expectedLimit)
    {
        var economy = new EconomyConfigData
        {
            energyLimitsPerLevel = [new() { level = 1, energy = 40 }, new() { level = 10, energy = 50 }, new() { level = 20, energy = 60 }],
        };
        Assert.Equal(expectedLimit, economy.GetEnergyLimits(level));
    }

    /// <summary>One gem buys 700 coins from level 39 on, and 16 coins before. Even the smallest amount costs one gem.</summary>
    [Theory]
    [InlineData(0, 39, 0)]
    [InlineData(1, 39, 1)]
    [InlineData(700, 39, 1)]
    [InlineData(701, 60, 2)]
    [InlineData(700, 38, 44)]
    public void Gem_price_of_coins_depends_on_the_player_level(int coins, int level, int expectedGems)
    {
        var economy = new EconomyConfigData { amountScPerHc = [new() { level = 1, amount = 16 }, new() { level = 39, amount = 700 }] };
        Assert.Equal(expectedGems, economy.GetScValue(coins, level));
    }

    /// <summary>The packs are for up to 100, 500 and 2000 missing gems. The largest one is also recommended if it isn't enough.</summary>
    [Theory]
    [InlineData(CurrencyType.HC, 100, "small_pack")]
    [InlineData(CurrencyType.HC, 101, "medium_pack")]
    [InlineData(CurrencyType.HC, 5000, "large_pack")]
    [InlineData(CurrencyType.BUS_TICKET, 1, null)] // there are no packs of bus tickets
    public void Smallest_pack_that_covers_the_missing_amount_is_recommended(CurrencyType currency, int missingAmount, string? expectedPack)
    {
        var recommendations = new LowResourcesConfig
        {
            recommendedHcPacks =
            [
                new() { limitValue = 500, productId = "medium_pack" },
                new() { limitValue = 100, productId = "small_pack" },
                new() { limitValue = 2000, productId = "large_pack" },
            ],
        };
        Assert.Equal(expectedPack, recommendations.GetPack(currency, missingAmount, playerLevel: 1));
    }

    [Fact]
    public void Of_two_toggles_for_one_feature_the_first_counts()
    {
        var toggles = new FeatureTogglesData
        {
            features = [new() { id = FeatureToggle.SOFT_RESET, enabled = false }, new() { id = FeatureToggle.SOFT_RESET, enabled = true }],
        };
        Assert.False(toggles.IsFeatureEnabled(FeatureToggle.SOFT_RESET));

        // a feature without a toggle must be off
        Assert.False(toggles.IsFeatureEnabled(FeatureToggle.IAP_LOADING));
    }

    [Fact]
    public void Season_status_depends_on_the_date_and_the_player_level()
    {
        // the first season lasts from day 0 to 30, and the second one from day 40 to 60
        var day0 = new DateTime(2026, 1, 1);
        var pass = new SettingsSeasonPassData
        {
            unlockLevel = 5,
            seasons =
            [
                new() { id = "second", startDate = day0.AddDays(40), endDate = day0.AddDays(60) },
                new() { id = "first", startDate = day0, endDate = day0.AddDays(30) },
            ],
        };
        pass.Initialize();

        Assert.Equal(SeasonStatusType.WAIT_NEXT, GetStatus(day: -1));
        Assert.Equal(SeasonStatusType.IN_PROGRESS, GetStatus(day: 0));
        Assert.Equal(SeasonStatusType.LOCKED, GetStatus(day: 0, playerLevel: 4));
        Assert.Equal(SeasonStatusType.WAIT_NEXT, GetStatus(day: 30));
        Assert.Equal(SeasonStatusType.NONE, GetStatus(day: 60));

        // while a season is in progress, no next one must be announced
        Assert.Null(pass.GetNextSeason(day0.AddDays(10)));

        SeasonStatusType GetStatus(int day, int playerLevel = 5) => pass.GetSeasonStatus(playerLevel, day0.AddDays(day));
    }

    [Fact]
    public void Seasons_and_their_milestones_are_sorted()
    {
        // the settings contain the later season first, and the higher milestone first
        var pass = new SettingsSeasonPassData
        {
            seasons =
            [
                new() { id = "second", startDate = now.AddDays(40) },
                new() { id = "first", startDate = now, milestones = [new() { level = 2, points = 90 }, new() { level = 1, points = 30 }] },
            ],
        };
        pass.Initialize();

        var firstSeason = pass.seasons[0];
        Assert.Equal("first", firstSeason.id);
        Assert.Equal(1, firstSeason.seasonNumber);
        Assert.Equal(90, firstSeason.maxPoints);
        Assert.True(firstSeason.milestones[^1].isLast);
    }
}
