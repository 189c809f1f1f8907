namespace Tests.Rules.Player;

public sealed class WalletAndStatusTests
{
    static PlayerWalletData CreateWallet() => new()
    {
        Coins = 1200,
        reservedSC = 200,
        Gems = 10,
        energy = 3,
        materialsWallet = new() { materialsLimitCount = 20, materialsData = [new() { currencyType = CurrencyType.BRICK, value = 25 }] },
    };

    static CostData CreateCost(EnumType kind, CurrencyType currency, int price) => new() { currencyType = kind, currencySubType = currency, price = price };

    [Theory]
    [InlineData(EnumType.CURRENCY, CurrencyType.SC, 1000, true)]
    [InlineData(EnumType.CURRENCY, CurrencyType.SC, 1001, false)]
    [InlineData(EnumType.CURRENCY, CurrencyType.AD_WATCH, 99, true)]
    [InlineData(EnumType.CURRENCY, CurrencyType.EXPERIENCE, 0, false)]
    [InlineData(EnumType.CURRENCY, CurrencyType.NONE, 0, false)]
    [InlineData(EnumType.MATERIAL, CurrencyType.BRICK, 25, true)]
    [InlineData(EnumType.MATERIAL, CurrencyType.GLASS, 0, false)]
    [InlineData(EnumType.REAL_MONEY, CurrencyType.REAL_MONEY, 0, false)]
    [InlineData(EnumType.REAL_MONEY, CurrencyType.FREE, 5, true)]
    public void Wallet_can_pay_a_cost_only_from_its_available_amounts(EnumType kind, CurrencyType currency, int price, bool canPay) =>
        Assert.Equal(canPay, CreateWallet().CheckCost(CreateCost(kind, currency, price)));

    [Fact]
    public void Missing_coins_and_materials_for_a_cost_are_calculated()
    {
        var wallet = CreateWallet();
        CostData[] costs = [CreateCost(EnumType.CURRENCY, CurrencyType.SC, 1200), CreateCost(EnumType.MATERIAL, CurrencyType.BRICK, 30),
            CreateCost(EnumType.MATERIAL, CurrencyType.GLASS, 4)];
        Assert.Equal(200, wallet.GetAmountMissingSc(costs));
        Assert.Equal(0, wallet.GetAmountMissingHc(costs));
        Assert.Equal(6, wallet.GetAmountMissingMaterials(costs));
        Assert.Equal(3, wallet.GetAmountMissingCosts(costs));
        Assert.Equal(-5, wallet.GetAmountEmptySpaceMaterials());
        Assert.True(wallet.TryGetInvalidCost(costs, out var first));
        first!.price = 0;
        Assert.Equal(1200, costs[0].price);
    }

    [Fact]
    public void Unconfirmed_coin_changes_remain_after_copying_the_server_wallet()
    {
        var wallet = CreateWallet();
        wallet.Coins = 9500;
        wallet.tempSC = -500;
        var newWallet = CreateWallet();
        newWallet.Coins = 10_000;
        newWallet.energy = 2;
        var change = Assert.Single(wallet.GetChangesTo(newWallet));
        Assert.Equal(CurrencyType.ENERGY, change.rewardSubType);
        Assert.Equal(-1, change.value);
        wallet.CopyValues(newWallet);
        Assert.Equal(9500, wallet.Coins);
        wallet.ResetTemporarySC();
        Assert.Equal(10_000, wallet.Coins);
    }

    [Theory]
    [InlineData(3, 5, 4)]
    [InlineData(5, 5, 5)]
    [InlineData(2, 2, 4)]
    public void Highest_net_worth_level_rises_only_to_the_current_level(int level, int highestLevel, int expectedHighest)
    {
        var status = new PlayerStatusData { highestLevelNetworth = 4 };
        status.CopyValues(new PlayerStatusData { levelNetworth = level, highestLevelNetworth = highestLevel });
        Assert.Equal(expectedHighest, status.highestLevelNetworth);
    }

    [Fact]
    public void Player_data_survives_conversion_to_JSON_and_back()
    {
        var player = new PlayerData { id = "p1", playerWallet = CreateWallet() };
        player.playerCity.buildingsData.Add(new BuildingSaveData { buildingConfigId = "gallery_path", level = 2 });
        var back = GameJson.Deserialize<PlayerData>(GameJson.Serialize(player))!;
        Assert.Equal(1200, back.playerWallet.Coins);
        Assert.Equal(25, back.playerWallet.GetAmountMaterial(CurrencyType.BRICK));
        Assert.Equal(2, back.currentCity.GetHighestMajorLevel("gallery_path"));
        Assert.Contains("\"currencyType\":\"BRICK\"", GameJson.Serialize(player));
    }

    [Fact]
    public void Net_worth_breakdown_lists_every_source_and_the_total()
    {
        var status = new PlayerStatusData
        {
            galleryNetWorth = 1,
            collectionNetWorth = 2,
            playerHouseNetWorth = 4,
            leagueNetWorth = 8,
            skinsNetworth = 16,
            statueSquareNetWorth = 32,
            cityBuildingNetworth = 64,
            cityParkingSpotsNetworth = 128,
        };
        var report = new EarningData(status.GetNetworthBreakdown());
        Assert.Equal([1, 2, 4, 8, 16, 32, 64, 128], report.earnings.OrderBy(static earning => earning.Key).Select(static earning => earning.Value));
        Assert.Equal(status.GetTotalNetWorth(), report.totalNetWorth);
    }

    [Fact]
    public void Experience_depends_on_item_rarity_and_can_raise_several_levels_at_once()
    {
        var rules = new SettingsAuctionExperienceData { rarity = new() { [Rarity.RARE] = 3, [Rarity.EPIC] = 5, [Rarity.LEGENDARY] = 9 } };
        Assert.Equal([100, 103, 105, 109], new[] { Rarity.COMMON, Rarity.RARE, Rarity.EPIC, Rarity.LEGENDARY }.Select(rarity =>
            rules.CalculateExperience([[new ItemData { rarity = rarity }]], 100, 0, 0, GameplayType.CLASSIC).experience));
        var levels = new PlayerLevelData
        {
            tiersXpPerLevel = [new() { level = 1 }, new() { level = 2, xp = 10 }, new() { level = 3, xp = 20 }, new() { level = 4, xp = 30 }],
        };
        var status = new PlayerStatusData { level = 1 };
        levels.AddExperience(status, 35);
        Assert.Equal(3, status.level);
        Assert.Equal(5, status.experience);
        Assert.Equal(35, Assert.Single(new PlayerStatusData().GetChangesTo(status, levels)).value);
        Assert.Equal([StatuesLevel.NONE, StatuesLevel.BRONZE, StatuesLevel.SILVER, StatuesLevel.GOLD, StatuesLevel.GOLD],
            Enumerable.Range(0, 5).Select(new CollectionSaveData().GetStatueLevelForTimesCompleted));
    }
}
