namespace Tests.Rules.Player;

public sealed class WalletAndStatusTests
{
    /// <summary>Creates a wallet with 1000 available coins, 10 gems, 3 energy and 25 bricks. The bricks are 5 more than the player can store.</summary>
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
    [InlineData(EnumType.CURRENCY, CurrencyType.AD_WATCH, 99, true)] // ads aren't paid from the wallet
    [InlineData(EnumType.CURRENCY, CurrencyType.EXPERIENCE, 0, false)] // can't be spent
    [InlineData(EnumType.CURRENCY, CurrencyType.NONE, 0, false)]
    [InlineData(EnumType.MATERIAL, CurrencyType.BRICK, 25, true)]
    [InlineData(EnumType.MATERIAL, CurrencyType.GLASS, 0, false)] // the player has never had any
    [InlineData(EnumType.REAL_MONEY, CurrencyType.REAL_MONEY, 0, false)] // isn't in the wallet
    [InlineData(EnumType.REAL_MONEY, CurrencyType.FREE, 5, true)]
    public void Wallet_can_pay_a_cost_only_from_its_available_amounts(EnumType kind, CurrencyType currency, int price, bool canPay) =>
        Assert.Equal(canPay, CreateWallet().CheckCost(CreateCost(kind, currency, price)));

    [Fact]
    public void Missing_coins_and_materials_for_a_cost_are_calculated()
    {
        // the player has 1000 coins and 25 bricks, and can't pay any of these prices
        var wallet = CreateWallet();
        CostData[] costs =
        [
            CreateCost(EnumType.CURRENCY, CurrencyType.SC, 1000 + 200),
            CreateCost(EnumType.MATERIAL, CurrencyType.BRICK, 25 + 5),
            CreateCost(EnumType.MATERIAL, CurrencyType.GLASS, 4),
        ];
        Assert.Equal(3, wallet.GetAmountMissingCosts(costs));
        Assert.Equal(200, wallet.GetAmountMissingSc(costs));
        Assert.Equal(0, wallet.GetAmountMissingHc(costs));

        // 5 bricks are missing; the glass counts as only 1, because the player has never had any
        Assert.Equal(5 + 1, wallet.GetAmountMissingMaterials(costs));

        // the storage has room for only 20 of the 25 bricks
        Assert.Equal(20 - 25, wallet.GetAmountEmptySpaceMaterials());

        // the first price that the player can't pay must be a copy, so that changing it has no effect on the price itself
        Assert.True(wallet.TryGetInvalidCost(costs, out var firstUnaffordableCost));
        firstUnaffordableCost!.price = 0;
        Assert.Equal(1000 + 200, costs[0].price);
    }

    [Fact]
    public void Unconfirmed_coin_changes_remain_after_copying_the_server_wallet()
    {
        // the player has spent 500 of 10,000 coins, but the server doesn't know it yet
        var wallet = CreateWallet();
        wallet.Coins = 9500;
        wallet.tempSC = -500;
        var serverWallet = CreateWallet();
        serverWallet.Coins = 10_000;

        // the server has also taken 1 energy, which must be the only change that the game reports
        serverWallet.energy = wallet.energy - 1;
        var change = Assert.Single(wallet.GetChangesTo(serverWallet));
        Assert.Equal(CurrencyType.ENERGY, change.rewardSubType);
        Assert.Equal(-1, change.value);

        // the copied wallet must still lack the spent coins
        wallet.CopyValues(serverWallet);
        Assert.Equal(9500, wallet.Coins);

        // without the unconfirmed change, the player has as many coins as the server says
        wallet.ResetTemporarySC();
        Assert.Equal(10_000, wallet.Coins);
    }

    /// <summary>The highest level so far is 4.</summary>
    [Theory]
    [InlineData(3, 5, 4)] // ignores a highest level that isn't the current one
    [InlineData(5, 5, 5)]
    [InlineData(2, 2, 4)] // never falls
    public void Highest_net_worth_level_rises_only_to_the_current_level(int newLevel, int newHighestLevel, int expectedHighestLevel)
    {
        var status = new PlayerStatusData { highestLevelNetworth = 4 };
        var newStatus = new PlayerStatusData { levelNetworth = newLevel, highestLevelNetworth = newHighestLevel };
        status.CopyValues(newStatus);
        Assert.Equal(expectedHighestLevel, status.highestLevelNetworth);
    }

    [Fact]
    public void Player_data_survives_conversion_to_JSON_and_back()
    {
        var player = new PlayerData { id = "p1", playerWallet = CreateWallet() };
        player.playerCity.buildingsData.Add(new BuildingSaveData { buildingConfigId = "gallery_path", level = 2 });

        var json = GameJson.Serialize(player);
        var restoredPlayer = GameJson.Deserialize<PlayerData>(json)!;

        // the wallet and the building must have the same values as before
        Assert.Equal(player.playerWallet.Coins, restoredPlayer.playerWallet.Coins);
        Assert.Equal(player.playerWallet.GetAmountMaterial(CurrencyType.BRICK), restoredPlayer.playerWallet.GetAmountMaterial(CurrencyType.BRICK));
        Assert.Equal(2, restoredPlayer.currentCity.GetHighestMajorLevel("gallery_path"));

        // materials must be stored by name, not by number
        Assert.Contains("\"currencyType\":\"BRICK\"", json);
    }

    [Fact]
    public void Net_worth_breakdown_lists_every_source_and_the_total()
    {
        // each source has a value of its own, so that none can be confused with another or counted twice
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

        // sorted by their type, the sources have the same order as above
        var report = new EarningData(status.GetNetworthBreakdown());
        var sources = report.earnings.OrderBy(static earning => earning.Key);
        Assert.Equal([1, 2, 4, 8, 16, 32, 64, 128], sources.Select(static earning => earning.Value));
        Assert.Equal(status.GetTotalNetWorth(), report.totalNetWorth);
    }

    /// <summary>The auction itself gives 100 experience. A won item adds some, if it is rare.</summary>
    [Theory]
    [InlineData(Rarity.COMMON, 100)]
    [InlineData(Rarity.RARE, 103)]
    [InlineData(Rarity.EPIC, 105)]
    [InlineData(Rarity.LEGENDARY, 109)]
    public void Auction_experience_depends_on_the_rarity_of_the_won_item(Rarity rarity, int expectedExperience)
    {
        var settings = new SettingsAuctionExperienceData { rarity = new() { [Rarity.RARE] = 3, [Rarity.EPIC] = 5, [Rarity.LEGENDARY] = 9 } };
        ItemData[] wonUnit = [new() { rarity = rarity }];
        var result = settings.CalculateExperience([wonUnit], baseExperience: 100, profit: 0, powerUpsUsed: 0, GameplayType.CLASSIC);
        Assert.Equal(expectedExperience, result.experience);
    }

    [Fact]
    public void Experience_can_raise_several_levels_at_once()
    {
        var levels = new PlayerLevelData
        {
            tiersXpPerLevel = [new() { level = 1 }, new() { level = 2, xp = 10 }, new() { level = 3, xp = 20 }, new() { level = 4, xp = 30 }],
        };
        var status = new PlayerStatusData { level = 1 };
        levels.AddExperience(status, 35);

        // 10 of the 35 are used up for level 2, and 20 for level 3
        Assert.Equal(3, status.level);
        Assert.Equal(5, status.experience);

        // the reported gain must also contain the experience that the new levels have used up
        var initialStatus = new PlayerStatusData();
        var change = Assert.Single(initialStatus.GetChangesTo(status, levels));
        Assert.Equal(35, change.value);
    }

    [Theory]
    [InlineData(0, StatuesLevel.NONE)]
    [InlineData(1, StatuesLevel.BRONZE)]
    [InlineData(2, StatuesLevel.SILVER)]
    [InlineData(3, StatuesLevel.GOLD)]
    [InlineData(4, StatuesLevel.GOLD)]
    public void Collection_statue_gets_a_better_metal_with_each_completion(int completions, StatuesLevel expectedLevel) =>
        Assert.Equal(expectedLevel, new CollectionSaveData().GetStatueLevelForTimesCompleted(completions));
}
