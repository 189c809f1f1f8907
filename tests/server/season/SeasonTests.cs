using static Vantor.EndpointType;

namespace Tests.Server.Season;

/// <summary>Tests seasons: their points, rewards and relics, the rewards left at the end, and their offers in the store.</summary>
public sealed class SeasonTests : OperationsTest
{
    /// <summary>The highest level of a season. Its only reward is the season's skin, for players with the premium pass.</summary>
    const int LastLevel = 30;

    static SettingsSeasonPassData Seasons => settings.Get<SettingsSeasonPassScriptable>().Data;

    PlayerSeasonPassData Pass => Player.Get<PlayerSeasonPassData>();

    SeasonPassData CurrentSeason => Seasons.GetSeasonPassById(Pass.id)!;

    int BrickCount => Player.Wallet.GetAmountMaterial(CurrencyType.BRICK);

    public SeasonTests()
    {
        Player.Status.level = 9;
        LoadSeason();
    }

    /// <summary>Sends a request with which the server updates the player's season to the current time.</summary>
    SeasonPassResponse LoadSeason() => SendRequest<SeasonPassResponse>(GetSeasonPass);

    /// <summary>Sets the clock to the end of the player's season, and starts the next one.</summary>
    void StartNextSeason()
    {
        Now = CurrentSeason.endDate;
        LoadSeason();
    }

    void GivePoints(int points) =>
        Player.GiveRewards([new RewardValueDataWithString { rewardType = EnumType.SEASONPOINTS, rewardSubType = "SEASONPOINTS", value = points }],
            settings, Now);

    void GivePointsForLevel(int level) => GivePoints(CurrentSeason.GetMilestoneByLevel(level)!.points);

    void CollectReward(int level, bool isPremium = false) => SendRequest<SeasonPassResponse>(PostCollectMilestoneSeasonPass,
        new CollectSeasonRewardRequest { seasonId = Pass.id, level = level, premium = isPremium });

    void AssertRewardRefused(int level, bool isPremium = false) => Assert.Throws<ApiException>(() => CollectReward(level, isPremium));

    void CollectOldSeasonRewards(string seasonId) =>
        SendRequest<SeasonPassResponse>(PostSeasonPassCollectOldSeason, new CollectOldSeasonRewardsRequest { seasonId = seasonId });

    [Fact]
    public void Season_pass_payment_is_refused_if_the_season_has_just_ended()
    {
        // the player sees the offer for the pass of this season, but pays five seconds after the end of the season
        var oldOffer = GetPassOffer();
        Now = CurrentSeason.endDate.AddSeconds(5);
        Assert.Equal(PaymentProblem.NOT_FOR_SALE, Pay(oldOffer).problem);

        // the pass of the new season is for sale
        LoadSeason();
        var newOffer = GetPassOffer();
        Assert.NotNull(Pay(newOffer).order);

        PaymentPrice GetPassOffer() =>
            SendRequest<PaymentPricesResponse>("store/payments").prices.Find(static price => price.storeProductId == "season_pass_premium")!;

        // the request says until when the offer is valid, so that the server can refuse an old one
        PaymentResponse Pay(PaymentPrice offer) =>
            SendRequest<PaymentResponse>("store/pay", new ChargePlayerRequest { storeProductId = offer.storeProductId, until = offer.until });
    }

    [Fact]
    public void Same_six_seasons_repeat_every_year()
    {
        // each season lasts two months, so the last of these twelve months belongs to the first season of the next year
        var leapDay = new DateTime(2040, 2, 29, 12, 0, 0, DateTimeKind.Utc);
        var seasonIds = Enumerable.Range(0, 12).Select(month => Seasons.GetCurrentSeason(leapDay.AddMonths(month))!.id).Distinct();
        Assert.Equal(["snowed_2040", "attic_2040", "wind_2040", "harbour_2040", "curtain_2040", "lights_2040", "snowed_2041"], seasonIds);
        Assert.Equal(6, Seasons.GetSeasonPassById("lights_2040")!.seasonNumber);

        // the last season ends on New Year's Day at 10:00
        Assert.Equal("lights_2040", Seasons.GetCurrentSeason(new(2041, 1, 1, 9, 59, 59, DateTimeKind.Utc))!.id);

        // these ids have no valid year, or name no season
        Assert.All((string[])["", "lights", "lights_99999999", "nothing_2040"], static invalidId => Assert.Null(Seasons.GetSeasonPassById(invalidId)));
    }

    [Fact]
    public void Season_starts_as_soon_as_the_player_reaches_its_unlock_level()
    {
        Player.Set(new PlayerSeasonPassData()); // as if no season had started yet
        Player.Status.level = Seasons.unlockLevel - 1;
        SendAnyRequest();
        Assert.False(Pass.HasSeason);

        // the first request at the required level starts the season, whatever it is about
        Player.Status.level = Seasons.unlockLevel;
        SendAnyRequest();
        Assert.True(Pass.HasSeason);

        void SendAnyRequest() => SendRequest<GameResponseBase>(PostCollectAllDailyTask);
    }

    [Fact]
    public void Season_reward_can_be_collected_once_and_only_if_it_was_earned()
    {
        const int bricksOfLevelTwo = 15;

        // 200 points are enough for the first two levels; the repeated request must not bring the reward again
        GivePoints(200);
        var bricksBefore = BrickCount;
        CollectReward(level: 2);
        CollectReward(level: 2);
        Assert.Equal([2], Pass.rewardsCollected);
        Assert.Equal(bricksBefore + bricksOfLevelTwo, BrickCount);

        // the player hasn't reached the third level, and can't collect premium rewards without the premium pass
        AssertRewardRefused(level: 3);
        AssertRewardRefused(level: 1, isPremium: true);

        // the last level has only a reward for players with the premium pass
        GivePoints(20_000);
        AssertRewardRefused(LastLevel);
    }

    [Fact]
    public void Final_reward_of_a_season_gives_gems_if_its_skin_is_owned()
    {
        const int gemsInsteadOfSkin = 100;

        // the final reward is a skin
        GivePointsForLevel(LastLevel);
        Pass.premium = true;
        CollectReward(LastLevel, isPremium: true);
        Assert.Contains(Player.Get<PlayerSkinsData>().unlocked, skin => skin.skinConfigId == CurrentSeason.skinId);

        // the player now owns this skin, and can collect the same reward again, as in a later year
        Pass.premiumCollected.Clear();
        var gemsBefore = Player.Wallet.Gems;
        CollectReward(LastLevel, isPremium: true);
        Assert.Equal(gemsBefore + gemsInsteadOfSkin, Player.Wallet.Gems);
    }

    [Fact]
    public void Every_season_skin_can_be_applied_as_soon_as_it_is_won()
    {
        OpenBuilding("gallery_path");
        var houseId = Player.City.buildingsData.Find(static building => building.buildingType == BuildingType.PLAYER_HOUSE)!.playerBuildingId;
        for (var season = 0; season < 6; season++)
        {
            // the skin is either for a room of the gallery or for the player's house
            var skin = settings.Get<SettingsSkinsScriptable>().Data.GetSkinById(CurrentSeason.skinId)!;
            var place = skin.type == SkinType.INTERN_GALLERY ? "room1" : houseId;
            var request = new ApplyOrRemoveSkinRequest
            {
                skinConfigId = skin.id,
                placement = SkinPlacementData.CreatePlacementId(skin.type, skin.subType, place),
            };
            AssertRefused(PostApplySkin, request);

            // the player wins the skin with the last reward of the season, and applies it
            GivePointsForLevel(LastLevel);
            Pass.premium = true;
            CollectReward(LastLevel, isPremium: true);
            SendRequest<GameResponseBase>(PostApplySkin, request);
            StartNextSeason();
        }
    }

    [Fact]
    public void Uncollected_season_rewards_are_kept_when_the_next_season_starts()
    {
        // with 400 points, the player has reached level 3, but collects only the reward of level 1
        GivePoints(400);
        CollectReward(level: 1);
        var oldSeasonId = Pass.id;

        // the request for the next reward arrives just after the end of the season, and must not bring anything
        Now = CurrentSeason.endDate;
        SendRequest<SeasonPassResponse>(PostCollectMilestoneSeasonPass, new CollectSeasonRewardRequest { seasonId = oldSeasonId, level = 2 });
        Assert.NotEqual(oldSeasonId, Pass.id);
        Assert.Equal(0, Pass.points);

        // the player can still collect the two other rewards during the new season
        Assert.Equal(oldSeasonId, Pass.oldSeason!.id);
        Assert.Equal([2, 3], Pass.oldSeason.missingRewards);

        // the store makes a last-chance offer for the old season, which depends on the reached level
        Assert.Equal(oldSeasonId, Pass.lastChancePurchase!.id);
        Assert.Equal(3, Pass.lastChancePurchase.level);
    }

    [Fact]
    public void Next_season_resets_the_entry_price_of_the_season_auction()
    {
        // the player has entered the season's auction twice, and each entry has raised its price for some time
        var priceResetTime = CurrentSeason.endDate.AddHours(1);
        Player.Get<PlayerGameplayData>().AddAuctionData(new() { auctionId = "season_winter", numEntries = 2, endDateTime = priceResetTime });

        // when the next season starts, the server forgets these entries, although an hour of that time is left
        StartNextSeason();

        // the game must also learn this if an earlier request has already started the season
        var changedAuction = Assert.Single(LoadSeason().changedAuctionData!);
        Assert.Equal(0, changedAuction.numEntries);
        Assert.Equal(default, changedAuction.endDateTime);
    }

    [Fact]
    public void Uncollected_rewards_of_an_old_season_are_paid_when_newer_ones_replace_them()
    {
        const int bricksOfFirstSeason = 15;
        const int energyOfSecondSeason = 20;

        // the player earns rewards in two seasons, but doesn't collect them
        GivePoints(400);
        StartNextSeason();
        GivePoints(60);
        var secondSeasonId = Pass.id;

        // months later, only the rewards of the second season are kept, and those of the first one are paid
        var bricksBefore = BrickCount;
        Now = Now.AddMonths(7);
        LoadSeason();
        Assert.Equal(bricksBefore + bricksOfFirstSeason, BrickCount);
        Assert.Equal(secondSeasonId, Pass.oldSeason!.id);

        // the player earns nothing in the next season, so the rewards of the second one are still kept
        Now = Now.AddMonths(2);
        LoadSeason();
        Assert.Equal(secondSeasonId, Pass.oldSeason?.id);
        Assert.Null(Pass.lastChancePurchase);

        // the player collects them, and the repeated request must not pay again
        var energyBefore = Player.Wallet.energy;
        CollectOldSeasonRewards(secondSeasonId);
        CollectOldSeasonRewards(secondSeasonId);
        Assert.Equal(energyBefore + energyOfSecondSeason, Player.Wallet.energy);
        Assert.Null(Pass.oldSeason);
    }

    [Fact]
    public void Points_earned_just_before_a_season_ends_count_for_that_season()
    {
        const int earlyPoints = 50;
        const int lastPoints = 20;

        // the player earns the last points in the last moment of the season
        var oldSeasonId = Pass.id;
        var seasonEnd = CurrentSeason.endDate;
        GivePoints(earlyPoints);
        Now = seasonEnd.AddTicks(-1);
        GivePoints(lastPoints);

        Now = seasonEnd;
        LoadSeason();
        Assert.Equal(oldSeasonId, Pass.oldSeason!.id);
        Assert.Equal(earlyPoints + lastPoints, Pass.oldSeason.points);

        // if the clock is now set back by an hour, the old season must not start again
        Now = seasonEnd.AddHours(-1);
        LoadSeason();
        Assert.NotEqual(oldSeasonId, Pass.id);
    }

    [Fact]
    public void Setting_the_clock_back_resumes_the_old_season_without_repeating_rewards()
    {
        const int pointsOfOldSeason = 400;
        const int pointsOfNewSeason = 60;

        var oldSeasonId = Pass.id;
        var seasonEnd = CurrentSeason.endDate;
        GivePoints(pointsOfOldSeason);
        Pass.premium = true;

        // the player collects the rewards of the old season during the new one
        Now = seasonEnd.AddDays(3);
        LoadSeason();
        GivePoints(pointsOfNewSeason);
        CollectOldSeasonRewards(oldSeasonId);

        // when the clock is set back, the old season continues, but has no rewards left
        Now = seasonEnd.AddDays(-20);
        LoadSeason();
        Assert.Equal(oldSeasonId, Pass.id);
        Assert.True(Pass.premium);
        Assert.Equal(pointsOfOldSeason, Pass.points);
        Assert.Empty(Pass.GetAnyUncollectedMilestones(CurrentSeason));

        // when the old season ends again, the new one continues
        Now = seasonEnd;
        LoadSeason();
        Assert.Equal(pointsOfNewSeason, Pass.points);
        Assert.Null(Pass.oldSeason);
    }

    [Fact]
    public void Season_is_not_available_below_its_unlock_level()
    {
        Player.Status.level = Seasons.unlockLevel - 1;
        Player.Set(new PlayerSeasonPassData()); // as if no season had started yet

        // neither points nor a request may start the season
        GivePoints(100);
        LoadSeason();
        Assert.Equal("", Pass.id);
        Assert.Equal(0, Pass.points);
    }

    [Fact]
    public void Season_relic_grants_its_points_once_and_only_after_it_is_found()
    {
        var relic = CurrentSeason.relicItems[0];
        var request = new CollectRelicPointsRequest { seasonId = Pass.id, itemConfigId = relic.itemConfigId };
        AssertRefused(PostCollectRelicPointsSeasonPass, request);

        // the player has found the relic now, and the repeated request must not bring its points again
        GiveItem(relic.itemConfigId);
        SendRequest<SeasonPassResponse>(PostCollectRelicPointsSeasonPass, request);
        SendRequest<SeasonPassResponse>(PostCollectRelicPointsSeasonPass, request);
        Assert.Equal(relic.points, Pass.points);

        // other items aren't relics
        GiveItem("alarm_clock");
        AssertRefused(PostCollectRelicPointsSeasonPass, new CollectRelicPointsRequest { seasonId = Pass.id, itemConfigId = "alarm_clock" });
    }

    /// <param name="isBroughtHomeLate">Whether the truck brings the relic home only after the season has ended.</param>
    /// <param name="hasCollectedOldRewards">Whether the player has already collected the other rewards of the old season then.</param>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(true, true)]
    public void Relic_won_before_the_season_ended_still_adds_its_points(bool isBroughtHomeLate, bool hasCollectedOldRewards)
    {
        // these points are enough for level 1, and together with those of the relic for level 2
        const int initialPoints = 60;
        const int relicPoints = 150;

        GivePoints(initialPoints);
        var relicId = CurrentSeason.relicItems[0].itemConfigId;
        if (!isBroughtHomeLate)
            GiveItem(relicId);
        StartNextSeason();
        if (hasCollectedOldRewards)
            CollectOldSeasonRewards(Pass.oldSeason!.id);

        // a second relic of the same kind must not count
        if (isBroughtHomeLate)
        {
            BringRelicHome();
            BringRelicHome();
        }

        // the relic counts for the old season, and not for the new one
        Assert.Equal(initialPoints + relicPoints, Pass.oldSeason!.points);
        Assert.Equal(0, Pass.points);
        int[] remainingRewards = hasCollectedOldRewards ? [2] : [1, 2];
        Assert.Equal(remainingRewards, Pass.oldSeason.missingRewards);
        Assert.Equal(2, Pass.lastChancePurchase!.level);

        void BringRelicHome()
        {
            var auctionWithRelic = new AuctionFinishedEvent(AuctionId: "", PinId: "", UnitsWon: 1, WonItems: [], Profit: 0)
            {
                HauledItems = [GiveItem(relicId)],
            };
            new SeasonPassEndpoints(settings).HandleEvent(Player, auctionWithRelic, Now);
        }
    }

    [Fact]
    public void Season_pass_can_be_bought_only_once_per_season()
    {
        var product = settings.Get<SettingsIAPStoreScriptable>().Data.storeData.GetProductByID(Seasons.premiumGameproductId)!;
        var purchaseHandler = PurchaseHandler.FindHandler(product, settings)!;
        Assert.True(CanBuy());

        // the player buys the pass of this season
        purchaseHandler.DeliverPurchase(Player, new(), settings, Now);
        Assert.True(Pass.premium);
        Assert.False(CanBuy());

        // in the next season, the player has to buy a new pass
        Now = CurrentSeason.endDate;
        Assert.True(CanBuy());
        Assert.False(Pass.premium);

        // half a minute before the end of this season, its pass isn't sold any more
        Now = CurrentSeason.endDate.AddSeconds(-30);
        Assert.False(CanBuy());

        bool CanBuy() => purchaseHandler.CanBuy(Player, product, settings, Now);
    }

    /// <param name="level">The season level that the player has reached when the season ends.</param>
    /// <param name="expectedSeasonRewards">How many rewards of the season the offer contains; 0 if it contains only those of the store product.</param>
    [Theory]
    [InlineData(5, false, "last_chance_free", 150, 0)]
    [InlineData(15, true, "last_chance_low", 60, 2)]
    [InlineData(16, true, "last_chance_high", 175, 3)]
    public void Last_chance_offer_depends_on_the_season_pass_and_sells_only_once(
        int level, bool isPremium, string productId, int price, int expectedSeasonRewards)
    {
        Player.Wallet.Gems = 1000;
        GivePointsForLevel(level);
        Pass.premium = isPremium;

        // the player leaves no rewards, because the next season could pay them
        int[] allLevels = [.. Enumerable.Range(1, 30)];
        Pass.rewardsCollected = [.. allLevels];
        Pass.premiumCollected = [.. allLevels];

        var skinId = CurrentSeason.skinId;
        StartNextSeason();
        Assert.Equal(productId, Pass.lastChancePurchase!.GetLastChancePurchaseGameProductId(Seasons));
        Assert.Equal(expectedSeasonRewards, Pass.lastChancePurchase.rewards.Length);

        // the offers for other players aren't sold
        AssertPurchaseRefused(productId == "last_chance_free" ? "last_chance_low" : "last_chance_free");

        // allows up to 200 more gems than expected, because the mystery boxes may contain some
        var gemsBefore = Player.Wallet.Gems;
        SendRequest<GameResponseBase>(PostPurchaseStoreItem, new SendPurchaseRequest { gameProductId = productId });
        Assert.InRange(Player.Wallet.Gems, gemsBefore - price, gemsBefore - price + 200);

        // from level 16, the offer contains the season's skin
        var hasSkin = Player.Get<PlayerSkinsData>().GetUnlockedSkinById(skinId) is not null;
        Assert.Equal(level >= 16, hasSkin);

        // the offer can't be bought a second time
        AssertPurchaseRefused(productId);

        void AssertPurchaseRefused(string id) => AssertRefused(PostPurchaseStoreItem, new SendPurchaseRequest { gameProductId = id });
    }

    /// <summary>
    /// The offer contains the rewards of the next two levels and of the last one. This last reward is a skin, or gems for players who already own the skin.
    /// </summary>
    [Theory]
    [InlineData(16, 3)]
    [InlineData(29, 0)] // only the gems of the last level would be left, and they aren't sold alone
    public void Last_chance_offer_does_not_contain_a_skin_that_is_already_owned(int level, int expectedRewardCount)
    {
        // the player has reached this level at the end of the season, and already owns the skin
        GivePointsForLevel(level);
        Pass.premium = true;
        Player.Get<PlayerSkinsData>().unlocked.Add(new() { skinConfigId = CurrentSeason.skinId });
        StartNextSeason();
        var offeredRewards = Pass.lastChancePurchase?.rewards ?? [];
        Assert.DoesNotContain(offeredRewards, static reward => reward.rewardType == EnumType.SKIN);
        Assert.Equal(expectedRewardCount, offeredRewards.Length);
    }

    [Fact]
    public void Last_chance_offer_that_contains_only_gems_is_not_sold()
    {
        // the player has reached all levels but the last, and already owns its skin, so only gems are left for the offer
        var offer = new LastChancePurchaseSeasonPassData
        {
            id = CurrentSeason.id,
            level = LastLevel - 1,
            premium = true,
            rewards = [new() { rewardType = EnumType.CURRENCY, rewardSubType = nameof(CurrencyType.HC), value = 100 }],
        };

        // the store doesn't sell gems alone, so it has no product for this offer
        var productId = offer.GetLastChancePurchaseGameProductId(Seasons);
        Assert.Empty(productId);
    }

    [Fact]
    public void Season_task_completed_on_the_last_day_counts_for_the_old_season()
    {
        const int earlierPoints = 45;
        const int taskPoints = 20;

        // in the last hour of the season, the player completes a task, but doesn't collect its points
        Now = CurrentSeason.endDate.AddHours(-1);
        LoadSeason();
        GivePoints(earlierPoints);
        var oldSeasonId = Pass.id;
        var task = Player.Get<PlayerTaskData>().season.tasks[0];
        task.progress = task.goal;

        // after the end of the season, the server adds these points to the old season
        Now = Now.AddHours(2);
        LoadSeason();
        Assert.Equal(oldSeasonId, Pass.oldSeason!.id);
        Assert.Equal(earlierPoints + taskPoints, Pass.oldSeason.points);
        Assert.Equal(0, Pass.points);
    }
}
