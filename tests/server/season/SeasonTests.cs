using static Vantor.EndpointType;

namespace Tests.Server.Season;

/// <summary>Tests seasons: their points, rewards and relics, the rewards left at the end, and their offers in the store.</summary>
public sealed class SeasonTests : OperationsTest
{
    static SettingsSeasonPassData Seasons => settings.Get<SettingsSeasonPassScriptable>().Data;

    PlayerSeasonPassData Pass => Player.Get<PlayerSeasonPassData>();

    SeasonPassData CurrentSeason => Seasons.GetSeasonPassById(Pass.id)!;

    public SeasonTests()
    {
        Player.Status.level = 9;
        LoadSeason();
    }

    PaymentPrice PassPrice => SendRequest<PaymentPricesResponse>("store/payments").prices.Find(static price => price.storeProductId == "season_pass_premium")!;

    void LoadSeason() => SendRequest<SeasonPassResponse>(GetSeasonPass);

    void GivePoints(int points) =>
        Player.GiveRewards([new RewardValueDataWithString { rewardType = EnumType.SEASONPOINTS, rewardSubType = "SEASONPOINTS", value = points }],
            settings, Now);

    void CollectReward(int level, bool isPremium = false, string? seasonId = null) =>
        SendRequest<SeasonPassResponse>(PostCollectMilestoneSeasonPass,
            new CollectSeasonRewardRequest { seasonId = seasonId ?? Pass.id, level = level, premium = isPremium });

    [Fact]
    public void Season_pass_payment_is_refused_if_the_season_has_just_ended()
    {
        var shownPrice = PassPrice;
        Now = CurrentSeason.endDate.AddSeconds(5);
        Assert.Equal(PaymentProblem.NOT_FOR_SALE, Pay(shownPrice).problem);
        LoadSeason();
        Assert.NotNull(Pay(PassPrice).order);

        PaymentResponse Pay(PaymentPrice price) =>
            SendRequest<PaymentResponse>("store/pay", new ChargePlayerRequest { storeProductId = price.storeProductId, until = price.until });
    }

    [Fact]
    public void Same_six_seasons_repeat_every_year()
    {
        var day = new DateTime(2040, 2, 29, 12, 0, 0, DateTimeKind.Utc);
        string[] ids = [.. Enumerable.Range(0, 12).Select(month => Seasons.GetCurrentSeason(day.AddMonths(month))!.id).Distinct()];
        Assert.Equal(["snowed_2040", "attic_2040", "wind_2040", "harbour_2040", "curtain_2040", "lights_2040", "snowed_2041"], ids);
        Assert.Equal("lights_2040", Seasons.GetCurrentSeason(new(2041, 1, 1, 9, 59, 59, DateTimeKind.Utc))!.id);
        Assert.Equal(6, Seasons.GetSeasonPassById("lights_2040")!.seasonNumber);
        Assert.All((string[])["", "lights", "lights_99999999", "nothing_2040"], static id => Assert.Null(Seasons.GetSeasonPassById(id)));
    }

    [Fact]
    public void Season_starts_as_soon_as_the_player_reaches_its_unlock_level()
    {
        Player.Set(new PlayerSeasonPassData());
        foreach (var (level, hasSeason) in ((int, bool)[])[(Seasons.unlockLevel - 1, false), (Seasons.unlockLevel, true)])
        {
            Player.Status.level = level;
            SendRequest<GameResponseBase>(PostCollectAllDailyTask);
            Assert.Equal(hasSeason, Pass.HasSeason);
        }
    }

    [Fact]
    public void Season_reward_can_be_collected_once_and_only_if_it_was_earned()
    {
        GivePoints(200);
        var gems = Player.Wallet.GetAmountMaterial(CurrencyType.BRICK);
        CollectReward(2);
        CollectReward(2);
        Assert.Equal([2], Pass.rewardsCollected);
        Assert.Equal(gems + 15, Player.Wallet.GetAmountMaterial(CurrencyType.BRICK));
        AssertRefused(PostCollectMilestoneSeasonPass, new CollectSeasonRewardRequest { seasonId = Pass.id, level = 3 });
        AssertRefused(PostCollectMilestoneSeasonPass, new CollectSeasonRewardRequest { seasonId = Pass.id, level = 1, premium = true });
        GivePoints(20_000);
        AssertRefused(PostCollectMilestoneSeasonPass, new CollectSeasonRewardRequest { seasonId = Pass.id, level = 30 });
    }

    [Fact]
    public void Final_reward_of_a_season_gives_gems_if_its_skin_is_owned()
    {
        GivePoints(10_000);
        Pass.premium = true;
        CollectReward(30, isPremium: true);
        Assert.Contains(Player.Get<PlayerSkinsData>().unlocked, skin => skin.skinConfigId == CurrentSeason.skinId);
        Pass.premiumCollected.Clear();
        var gems = Player.Wallet.hc;
        CollectReward(30, isPremium: true);
        Assert.Equal(gems + 100, Player.Wallet.hc);
    }

    [Fact]
    public void Every_season_skin_can_be_applied_as_soon_as_it_is_won()
    {
        OpenBuilding("gallery_path");
        var house = Player.City.buildingsData.Find(static building => building.buildingType == BuildingType.PLAYER_HOUSE)!.playerBuildingId;
        for (var season = 0; season < 6; season++, Now = CurrentSeason.endDate, LoadSeason())
        {
            var skin = settings.Get<SettingsSkinsScriptable>().Data.GetSkinById(CurrentSeason.skinId)!;
            var wear = new ApplyOrRemoveSkinRequest
            {
                skinConfigId = skin.id,
                placement = SkinPlacementData.CreatePlacementId(skin.type, skin.subType, skin.type == SkinType.INTERN_GALLERY ? "room1" : house),
            };
            AssertRefused(PostApplySkin, wear);
            GivePoints(10_000);
            Pass.premium = true;
            CollectReward(30, isPremium: true);
            SendRequest<GameResponseBase>(PostApplySkin, wear);
        }
    }

    [Fact]
    public void Uncollected_season_rewards_are_kept_and_later_paid_automatically()
    {
        var first = Pass.id;
        GivePoints(400);
        CollectReward(1);
        Player.Get<PlayerGameplayData>().AddAuctionData(new() { auctionId = "season_winter", numEntries = 2, endDateTime = CurrentSeason.endDate.AddHours(1) });
        Now = CurrentSeason.endDate;
        // collects a reward of the season that has just ended, as if the request had been sent before; it must bring nothing
        CollectReward(2, seasonId: first);
        Assert.NotEqual(first, Pass.id);
        Assert.Equal((0, first), (Pass.points, Pass.oldSeason!.id));
        Assert.Equal([2, 3], Pass.oldSeason.missingRewards);
        // the number of entries to the season's auction must start again at 0, which resets their price
        Assert.Equal((0, default),
            SendRequest<SeasonPassResponse>(GetSeasonPass).changedAuctionData!.ConvertAll(static use => (use.numEntries, use.endDateTime)).Single());
        Assert.Equal((3, first), (Pass.lastChancePurchase!.level, Pass.lastChancePurchase.id));

        GivePoints(60);
        var (bricks, second) = (Player.Wallet.GetAmountMaterial(CurrencyType.BRICK), Pass.id);
        Now = Now.AddMonths(7);
        LoadSeason();
        Assert.Equal((second, bricks + 15), (Pass.oldSeason!.id, Player.Wallet.GetAmountMaterial(CurrencyType.BRICK)));
        // two months later, the old season must still be kept, because the following ones have left no rewards behind
        Now = Now.AddMonths(2);
        LoadSeason();
        Assert.Equal((second, null), (Pass.oldSeason?.id, Pass.lastChancePurchase));

        var energy = Player.Wallet.energy;
        SendRequest<SeasonPassResponse>(PostSeasonPassCollectOldSeason, new CollectOldSeasonRewardsRequest { seasonId = second });
        SendRequest<SeasonPassResponse>(PostSeasonPassCollectOldSeason, new CollectOldSeasonRewardsRequest { seasonId = second });
        Assert.Equal((energy + 20, null), (Player.Wallet.energy, Pass.oldSeason));
    }

    [Fact]
    public void Points_earned_just_before_a_season_ends_count_for_that_season()
    {
        GivePoints(50);
        var (first, end) = (Pass.id, CurrentSeason.endDate);
        Now = end.AddTicks(-1);
        GivePoints(20);
        Now = end;
        LoadSeason();
        Assert.Equal((first, 70), (Pass.oldSeason!.id, Pass.oldSeason.points));
        // sets the clock back, which must not bring back the old season
        Now = end.AddHours(-1);
        LoadSeason();
        Assert.NotEqual(first, Pass.id);
    }

    [Fact]
    public void Setting_the_clock_back_resumes_the_old_season_without_repeating_rewards()
    {
        var (first, end) = (Pass.id, CurrentSeason.endDate);
        GivePoints(400);
        Pass.premium = true;
        Now = end.AddDays(3);
        LoadSeason();
        GivePoints(60);
        SendRequest<SeasonPassResponse>(PostSeasonPassCollectOldSeason, new CollectOldSeasonRewardsRequest { seasonId = first });
        Now = end.AddDays(-20);
        LoadSeason();
        Assert.Equal((first, true, 400), (Pass.id, Pass.premium, Pass.points));
        Assert.Empty(Pass.GetAnyUncollectedMilestones(CurrentSeason));
        Now = end;
        LoadSeason();
        Assert.Equal((60, null), (Pass.points, Pass.oldSeason));
    }

    [Fact]
    public void Season_is_not_available_below_its_unlock_level()
    {
        Player.Status.level = 4;
        Player.Set(new PlayerSeasonPassData());
        GivePoints(100);
        LoadSeason();
        Assert.Equal(("", 0), (Pass.id, Pass.points));
    }

    [Fact]
    public void Season_relic_grants_its_points_once_and_only_after_it_is_found()
    {
        var relic = CurrentSeason.relicItems[0];
        var request = new CollectRelicPointsRequest { seasonId = Pass.id, itemConfigId = relic.itemConfigId };
        AssertRefused(PostCollectRelicPointsSeasonPass, request);
        GiveItem(relic.itemConfigId);
        SendRequest<SeasonPassResponse>(PostCollectRelicPointsSeasonPass, request);
        SendRequest<SeasonPassResponse>(PostCollectRelicPointsSeasonPass, request);
        Assert.Equal(relic.points, Pass.points);
        request.itemConfigId = GiveItem("alarm_clock").itemConfigId;
        AssertRefused(PostCollectRelicPointsSeasonPass, request);
    }

    /// <summary>If <paramref name="isLate"/> is true, the truck brings the relic home only after the season has ended.</summary>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(true, true)]
    public void Relic_won_before_the_season_ended_still_adds_its_points(bool isLate, bool hasFetchedRest)
    {
        GivePoints(60);
        var (relic, family) = (CurrentSeason.relicItems[0].itemConfigId, new SeasonPassEndpoints(settings));
        if (!isLate)
            GiveItem(relic);
        Now = CurrentSeason.endDate;
        LoadSeason();
        if (hasFetchedRest)
            SendRequest<SeasonPassResponse>(PostSeasonPassCollectOldSeason, new CollectOldSeasonRewardsRequest { seasonId = Pass.oldSeason!.id });
        for (var time = 0; isLate && time < 2; time++)
            family.HandleEvent(Player, new AuctionFinishedEvent("", "", 1, [], 0) { HauledItems = [GiveItem(relic)] }, Now);
        Assert.Equal(hasFetchedRest ? [2] : [1, 2], Pass.oldSeason!.missingRewards);
        Assert.Equal((210, 0), (Pass.oldSeason.points, Pass.points));
        Assert.Equal(2, Pass.lastChancePurchase!.level);
    }

    [Fact]
    public void Season_pass_can_be_bought_only_once_per_season()
    {
        var product = settings.Get<SettingsIAPStoreScriptable>().Data.storeData.GetProductByID(Seasons.premiumGameproductId)!;
        var effect = PurchaseHandler.FindHandler(product, settings)!;
        Assert.True(effect.CanBuy(Player, product, settings, Now));
        effect.DeliverPurchase(Player, new(), settings, Now);
        Assert.True(Pass.premium);
        Assert.False(effect.CanBuy(Player, product, settings, Now));
        Now = CurrentSeason.endDate;
        Assert.True(effect.CanBuy(Player, product, settings, Now));
        Assert.False(Pass.premium);
        Now = CurrentSeason.endDate.AddSeconds(-30);
        Assert.False(effect.CanBuy(Player, product, settings, Now));
    }

    [Theory]
    [InlineData(5, false, "last_chance_free", 150)]
    [InlineData(15, true, "last_chance_low", 60)]
    [InlineData(16, true, "last_chance_high", 175)]
    public void Last_chance_offer_depends_on_the_season_pass_and_sells_only_once(int level, bool isPremium, string productId, int price)
    {
        Player.Wallet.hc = 1000;
        GivePoints(CurrentSeason.GetMilestoneByLevel(level)!.points);
        Pass.premium = isPremium;
        Pass.rewardsCollected = Pass.premiumCollected = [.. Enumerable.Range(1, 30)];
        var skin = CurrentSeason.skinId;
        Now = CurrentSeason.endDate;
        LoadSeason();
        Assert.Equal(productId, Pass.lastChancePurchase!.GetLastChancePurchaseGameProductId(Seasons));
        var gifts = Pass.lastChancePurchase.rewards;
        Assert.Equal(isPremium ? level >= 16 ? 3 : 2 : 0, gifts.Length);
        AssertRefused(PostPurchaseStoreItem,
            new SendPurchaseRequest { gameProductId = productId == "last_chance_free" ? "last_chance_low" : "last_chance_free" });
        var before = Player.Wallet.hc;
        SendRequest<GameResponseBase>(PostPurchaseStoreItem, new SendPurchaseRequest { gameProductId = productId });
        // allows up to 200 more gems than expected, because the mystery boxes may contain some
        Assert.InRange(Player.Wallet.hc, before - price, before - price + 200);
        Assert.Equal(level >= 16, Player.Get<PlayerSkinsData>().GetUnlockedSkinById(skin) is not null);
        AssertRefused(PostPurchaseStoreItem, new SendPurchaseRequest { gameProductId = productId });
    }

    [Theory]
    [InlineData(16, 3)]
    // At this level, the offer contains only gems and the skin. Nothing must be offered to a player who already owns the skin.
    [InlineData(29, 0)]
    public void Last_chance_offer_does_not_contain_a_skin_that_is_already_owned(int level, int expectedRewards)
    {
        GivePoints(CurrentSeason.GetMilestoneByLevel(level)!.points);
        Pass.premium = true;
        Player.Get<PlayerSkinsData>().unlocked.Add(new() { skinConfigId = CurrentSeason.skinId });
        Now = CurrentSeason.endDate;
        LoadSeason();
        var offered = Pass.lastChancePurchase?.rewards ?? [];
        Assert.DoesNotContain(offered, static gift => gift.rewardType == EnumType.SKIN);
        Assert.Equal(expectedRewards, offered.Length);
    }

    [Fact]
    public void Last_chance_offer_that_contains_only_gems_is_not_sold()
    {
        var offer = new LastChancePurchaseSeasonPassData
        {
            id = CurrentSeason.id,
            level = 29,
            premium = true,
            rewards = [new() { rewardType = EnumType.CURRENCY, rewardSubType = nameof(CurrencyType.HC), value = 100 }],
        };
        Assert.Empty(offer.GetLastChancePurchaseGameProductId(Seasons));
    }

    [Fact]
    public void Season_task_completed_on_the_last_day_counts_for_the_old_season()
    {
        Now = CurrentSeason.endDate.AddHours(-1);
        LoadSeason();
        GivePoints(45);
        var (house, task) = (Pass.id, Player.Get<PlayerTaskData>().season.tasks[0]);
        task.progress = task.goal;
        Now = Now.AddHours(2);
        LoadSeason();
        Assert.Equal((house, 65), (Pass.oldSeason!.id, Pass.oldSeason.points));
        Assert.Equal(0, Pass.points);
    }
}
