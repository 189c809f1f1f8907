using static Vantor.EndpointType;

namespace Tests.Server.Ads;

public sealed class AdPaymentsTests : OperationsTest
{
    string laundryId = "";

    void PayWithAd(string location) => Player.PayWithAd(location, settings, Now);

    bool TryPayWithAd(string location) => Player.TryPayWithAd(location, settings, Now);

    [Fact]
    public void Ad_location_limits_ads_per_cooldown_and_per_day()
    {
        var adLocation = AdLocationIds.GetHurryUpId(BuildingType.CLEANING);
        PayWithAd(adLocation);
        Now = Now.AddMinutes(20);
        PayWithAd(adLocation);
        Assert.False(TryPayWithAd(adLocation));
        Now = Now.AddMinutes(10);
        PayWithAd(adLocation);
        Now = Now.AddHours(2);
        Assert.False(TryPayWithAd(adLocation));
        var state = Player.Get<WatchedAdsRecord>().places.Single();
        Assert.Equal((3, state.resetDateTime, settings.GetNextDayStart(Now)), (state.dailyAmountUsed, state.nextAvailableOn, state.resetDateTime));
        Now = state.resetDateTime;
        Assert.Equal(0, state.CountWatchedToday(Now));
        PayWithAd(adLocation);
        PayWithAd(adLocation);
        Assert.False(TryPayWithAd(adLocation));
    }

    [Fact]
    public void Ad_payment_is_refused_at_an_unknown_ad_location() => Assert.False(TryPayWithAd("Nowhere~Nothing"));

    [Theory]
    [InlineData(AdLocationIds.LevelUpReward)]
    [InlineData(AdLocationIds.ScavengeReward)]
    public void Ad_cooldown_of_several_days_continues_through_the_daily_reset(string adLocation)
    {
        var days = settings.Get<SettingsGlobalAdsScriptable>().Data.GetConfigForLocation(adLocation)!.cooldownMins / 1440;
        PayWithAd(adLocation);
        var state = Player.Get<WatchedAdsRecord>().places.Single();
        for (var day = 0; day < days; day++, Now = Now.AddDays(1))
            Assert.Equal((false, false), (state.IsAvailable(Now), TryPayWithAd(adLocation)));
        PayWithAd(adLocation);
    }

    CleaningSlotData StartCleaning(ItemState state = ItemState.DIRTY)
    {
        GiveLevelAndMoney();
        laundryId = OpenBuilding("cleaning_path");
        var item = GiveItem("moon_katana", state);
        return SendRequest<CleaningSlotResponse>(PostAddItemCleaning, new { playerBuildingId = laundryId, item.playerItemId, slotNumber = 1 }).cleaningSlot;
    }

    [Fact]
    public void Each_ad_shortens_cleaning_by_30_minutes_and_gems_finish_it()
    {
        var end = StartCleaning().endTime!.Value;
        Assert.Equal(end.AddMinutes(-30), Hurry(withAd: true));
        Assert.Equal(end.AddMinutes(-60), Hurry(withAd: true));
        AssertRefused(PostHurryUpCleaning, Request(withAd: true));
        Assert.Equal(Now, Hurry(withAd: false));
        var used = Player.Get<WatchedAdsRecord>().places.Single().dailyAmountUsed;
        // sends the ad when the item is already clean, so the server must not count it as used
        Hurry(withAd: true);
        Assert.Equal((2, 2), (used, Player.Get<WatchedAdsRecord>().places.Single().dailyAmountUsed));

        DateTime? Hurry(bool withAd) => SendRequest<CleaningSlotResponse>(PostHurryUpCleaning, Request(withAd)).cleaningSlot.endTime;

        object Request(bool withAd) => new { playerBuildingId = laundryId, slotNumber = 1, boughtAD = withAd, boughtHC = !withAd };
    }

    [Fact]
    public void Renting_a_laundry_slot_ignores_the_ad_location_named_in_the_request()
    {
        laundryId = OpenBuilding("cleaning_path");
        var rent = new { playerBuildingId = laundryId, adControlId = "energy_ad" };
        var slotCount = SendRequest<GetCleaningResponse>(PostRentSlotCleaning, rent).playerCleaning.slots.Count;
        Assert.Equal("Cleaning~Slot", Player.Get<WatchedAdsRecord>().places.Single().adControlId);
        Assert.Equal(slotCount, SendRequest<GetCleaningResponse>(PostRentSlotCleaning, rent).playerCleaning.slots.Count);
        Now = Now.AddDays(1.1);
        Assert.Equal(slotCount - 1,
            SendRequest<GetCleaningResponse>(GetCleaningInfo, headers: new { playerBuildingId = laundryId }).playerCleaning.slots.Count);
    }

    [Fact]
    public void Free_city_gift_cannot_be_collected_twice_on_the_same_day()
    {
        var gems = Player.Wallet.hc;
        Assert.Equal(2, SendRequest<AdRewardResponse>("player/ad-reward/CityBuilding~CityFreeReward").rewardsData.Count);
        AssertRefused("player/ad-reward/CityBuilding~CityFreeReward", new { });
        Assert.Equal(gems + 1, Player.Wallet.hc);
    }

    [Fact]
    public void Rented_trailer_adds_slots_for_only_one_haul()
    {
        SendRequest<PlayerHaulShopResponse>(PostRentCarBucket);
        var shop = Player.GetHaulShop(settings, Now);
        Assert.Equal(3, shop.GetExtraSlots(Now));
        // rents the trailer again while the player has one, which must not use up another ad
        SendRequest<PlayerHaulShopResponse>(PostRentCarBucket);
        shop.CountRentedCarBucketUse();
        Assert.Equal(0, shop.GetExtraSlots(Now));
        AssertRefused(PostRentCarBucket, new { });
    }

    [Theory]
    [InlineData("energy_ad", 2)]
    [InlineData("free_box", 1)]
    public void Store_limits_how_often_a_product_can_be_bought_with_ads(string productId, int allowedPurchases)
    {
        for (var time = 0; time < allowedPurchases; time++)
            SendRequest<GameResponseBase>(PostPurchaseStoreItem, new { gameProductId = productId });
        AssertRefused(PostPurchaseStoreItem, new { gameProductId = productId });
    }

    [Fact]
    public void Daily_tasks_never_require_an_ad_that_is_already_used_up()
    {
        GiveLevelAndMoney();
        MarkAllAdsWatched();
        for (var day = 0; day < 20; day++, Now = Now.AddDays(1))
        {
            SendRequest<ResponseDailyRewardGetInfo>(GetDailyRewardsInfo);
            Assert.DoesNotContain(Player.Get<PlayerDailyTasksData>().tasks, static task => task.type == DailyTaskType.DIRECT_AD_CONTROL);
        }
    }
}
