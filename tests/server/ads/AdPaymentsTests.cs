using static Vantor.EndpointType;

namespace Tests.Server.Ads;

public sealed class AdPaymentsTests : OperationsTest
{
    const string FreeCityGiftOperation = "player/ad-reward/CityBuilding~CityFreeReward";

    void PayWithAd(string adLocation) => Player.PayWithAd(adLocation, settings, Now);

    void AssertNoAdLeft(string adLocation) => Assert.False(Player.TryPayWithAd(adLocation, settings, Now));

    /// <summary>The stored state of the only place in the game at which the player has watched ads.</summary>
    RewardedAdState AdState => Assert.Single(Player.Get<WatchedAdsRecord>().places);

    [Fact]
    public void Ad_location_limits_ads_per_cooldown_and_per_day()
    {
        // for shorter cleaning, the settings allow two ads in 30 minutes, and three a day
        var adLocation = AdLocationIds.GetHurryUpId(BuildingType.CLEANING);
        var firstAdTime = Now;
        PayWithAd(adLocation);
        Now = firstAdTime.AddMinutes(20);
        PayWithAd(adLocation);
        AssertNoAdLeft(adLocation);

        // the third ad is available 30 minutes after the first one
        Now = firstAdTime.AddMinutes(30);
        PayWithAd(adLocation);

        // this was the last one for today, so waiting doesn't help
        Now = Now.AddHours(2);
        AssertNoAdLeft(adLocation);
        Assert.Equal(3, AdState.dailyAmountUsed);
        Assert.Equal(settings.GetNextDayStart(Now), AdState.resetDateTime);
        Assert.Equal(AdState.resetDateTime, AdState.nextAvailableOn);

        // on the next day, the player can again watch two ads in 30 minutes
        Now = AdState.resetDateTime;
        Assert.Equal(0, AdState.CountWatchedToday(Now));
        PayWithAd(adLocation);
        PayWithAd(adLocation);
        AssertNoAdLeft(adLocation);
    }

    [Fact]
    public void Ad_watched_just_before_the_daily_reset_counts_only_for_the_old_day()
    {
        // this gift can be collected once a day. Only in the last second, it already counts for the new day
        var newDay = settings.GetNextDayStart(Now);
        Now = newDay.AddSeconds(-1.5);
        PayWithAd(AdLocationIds.CityGift);

        Now = newDay;
        PayWithAd(AdLocationIds.CityGift);
    }

    [Fact]
    public void Ad_payment_is_refused_at_an_unknown_ad_location() => AssertNoAdLeft("Nowhere~Nothing");

    [Theory]
    [InlineData(AdLocationIds.LevelUpReward)]
    [InlineData(AdLocationIds.ScavengeReward)]
    public void Ad_cooldown_of_several_days_continues_through_the_daily_reset(string adLocation)
    {
        const int minutesPerDay = 24 * 60;

        var cooldownDays = settings.Get<SettingsGlobalAdsScriptable>().Data.GetConfigForLocation(adLocation)!.cooldownMins / minutesPerDay;
        PayWithAd(adLocation);
        for (var day = 0; day < cooldownDays; day++)
        {
            Assert.False(AdState.IsAvailable(Now));
            AssertNoAdLeft(adLocation);
            Now = Now.AddDays(1);
        }

        // the cooldown has ended
        PayWithAd(adLocation);
    }

    [Fact]
    public void Each_ad_shortens_cleaning_by_30_minutes_and_gems_finish_it()
    {
        // begins to clean an item
        GiveLevelAndMoney();
        var laundryId = OpenBuilding("cleaning_path");
        var dirtyItem = GiveItem("moon_katana", ItemState.DIRTY);
        var originalEnd = SendRequest<CleaningSlotResponse>(PostAddItemCleaning,
            new { playerBuildingId = laundryId, dirtyItem.playerItemId, slotNumber = 1 }).cleaningSlot.endTime!.Value;

        // the player can shorten the cleaning with only two ads in half an hour
        Assert.Equal(originalEnd.AddMinutes(-30), HurryUp(withAd: true));
        Assert.Equal(originalEnd.AddMinutes(-60), HurryUp(withAd: true));
        Assert.Throws<ApiException>(() => HurryUp(withAd: true));

        // gems finish it at once
        Assert.Equal(Now, HurryUp(withAd: false));

        // the item is already clean, so the server must not count another ad as used
        Assert.Equal(2, AdState.dailyAmountUsed);
        HurryUp(withAd: true);
        Assert.Equal(2, AdState.dailyAmountUsed);

        // returns the new end of the cleaning
        DateTime? HurryUp(bool withAd) => SendRequest<CleaningSlotResponse>(PostHurryUpCleaning,
            new { playerBuildingId = laundryId, slotNumber = 1, boughtAD = withAd, boughtHC = !withAd }).cleaningSlot.endTime;
    }

    [Fact]
    public void Renting_a_laundry_slot_ignores_the_ad_location_named_in_the_request()
    {
        // the request names another ad location, but the server must count the ad at the location for renting a slot
        var laundryId = OpenBuilding("cleaning_path");
        var slotCount = RentSlot();
        Assert.Equal("Cleaning~Slot", AdState.adControlId);

        // the player can rent only one slot, so another request must not add a second one
        Assert.Equal(slotCount, RentSlot());

        // more than a day later, the rented slot must be gone
        Now = Now.AddDays(1.1);
        var laundry = SendRequest<GetCleaningResponse>(GetCleaningInfo, headers: new { playerBuildingId = laundryId }).playerCleaning;
        Assert.Equal(slotCount - 1, laundry.slots.Count);

        // returns the number of all slots
        int RentSlot()
        {
            var request = new { playerBuildingId = laundryId, adControlId = "energy_ad" };
            return SendRequest<GetCleaningResponse>(PostRentSlotCleaning, request).playerCleaning.slots.Count;
        }
    }

    [Fact]
    public void Free_city_gift_cannot_be_collected_twice_on_the_same_day()
    {
        // the gift consists of one gem and some bricks
        var gemsBefore = Player.Wallet.Gems;
        Assert.Equal(2, SendRequest<AdRewardResponse>(FreeCityGiftOperation).rewardsData.Count);
        AssertRefused(FreeCityGiftOperation, new { });
        Assert.Equal(gemsBefore + 1, Player.Wallet.Gems);
    }

    [Fact]
    public void Rented_trailer_adds_slots_for_only_one_haul()
    {
        const int trailerSlots = 3;

        // rents a trailer for an ad; the server calls it a car bucket
        SendRequest<PlayerHaulShopResponse>(PostRentCarBucket);
        var haulShop = Player.GetHaulShop(settings, Now);
        Assert.Equal(trailerSlots, haulShop.GetExtraSlots(Now));

        // the player still has the trailer, so the repeated request must not use up another ad
        SendRequest<PlayerHaulShopResponse>(PostRentCarBucket);
        Assert.Equal(1, AdState.dailyAmountUsed);

        // after the first haul, the trailer is gone, and the player has no ad left for another one
        haulShop.CountRentedCarBucketUse();
        Assert.Equal(0, haulShop.GetExtraSlots(Now));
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
        for (var day = 0; day < 20; day++)
        {
            SendRequest<ResponseDailyRewardGetInfo>(GetDailyRewardsInfo); // the first request of a day creates its tasks
            Assert.DoesNotContain(Player.Get<PlayerDailyTasksData>().tasks, static task => task.type == DailyTaskType.DIRECT_AD_CONTROL);
            Now = Now.AddDays(1);
        }
    }
}
