using Tests.Game.City;

namespace Tests.Game.Gifts;

public sealed class GiftsJourneyTests : CityGameTest
{
    DailyRewardsPopup GiftsPopup => World.Scenes.Find<DailyRewardsPopup>()!;

    static TimeSpan TimeUntilNewDay => HelperCore.GetCurrentDailyResetDate() - GameTimeController.GetServerCurrentTime();

    void OpenGiftsPopup()
    {
        CityPages.OpenPopup(DailyRewardsPopup.PageName);
        RunUntilPopupOpens(DailyRewardsPopup.PageName);
        RunSeconds(1);
    }

    DailyRewardsUIEntry GetGift(int day) => GiftsPopup.rewardsUI[day - 1];

    /// <summary>True if the player can collect the gift of this day without an ad.</summary>
    bool IsGiftAvailable(int day) => GetGift(day).hasCollectButton;

    /// <summary>True if the player has missed the gift of this day, and can only collect it by watching an ad.</summary>
    bool IsGiftMissed(int day) => GetGift(day).hasAdOldRewardsButton;

    [Fact]
    public void Missed_daily_gift_can_be_collected_later_by_watching_an_ad()
    {
        // a new player gets the first gift on the next day
        StartInCity();
        Assert.False(GiftsPopup.HasAnythingToCollect);

        // returns 80 seconds before this day begins; its gift must then appear as a badge in the city
        SpendTimeInBackground(TimeUntilNewDay - TimeSpan.FromSeconds(80));
        Assert.False(GiftsPopup.HasAnythingToCollect);
        RunUntil(() => World.Scenes.FindObject("gifts_button")?.Find("badge") is { IsActiveInHierarchy: true });

        // the first six gifts must be visible, and none of them is marked as missed; the seventh is behind a door
        OpenGiftsPopup();
        Assert.True(IsGiftAvailable(day: 1));
        Assert.All(GiftsPopup.rewardsUI[..6], static gift =>
        {
            Assert.True(gift.giftObject.IsActiveSelf);
            Assert.False(gift.adOldRewardsButton.IsActiveSelf);
        });

        // watches an ad, which raises the gift by a quarter, from 8 to 10 bricks
        const int bricksWithAd = 10;
        var bricksBefore = Player.playerWallet.GetAmountMaterial(CurrencyType.BRICK);
        Press(GiftsPopup.adButton);
        WatchAd();
        RunUntil(() => Player.playerWallet.GetAmountMaterial(CurrencyType.BRICK) == bricksBefore + bricksWithAd);
        Assert.False(GiftsPopup.HasAnythingToCollect);

        // skips the second day, and returns 80 seconds before the third day ends
        SpendTimeInBackground(TimeUntilNewDay + TimeSpan.FromDays(2) - TimeSpan.FromSeconds(80));
        OpenGiftsPopup();
        Assert.True(IsGiftMissed(day: 2));
        Assert.True(IsGiftAvailable(day: 3));
        Assert.Contains(StringTables.Get(TextTables.Common, "collect"), GetGift(day: 2).txtAdOldReward.Content);

        // collects the missed gift with an ad, and the one of the third day without
        Press(GetGift(day: 2));
        WatchAd();
        RunUntil(() => !IsGiftMissed(day: 2));
        RunSeconds(0.5f);
        Press(GetGift(day: 3));
        RunUntil(() => !GiftsPopup.HasAnythingToCollect);

        // when the fourth day begins, its gift must appear in the open popup; the Enter key collects it, and then closes the popup
        RunUntil(() => IsGiftAvailable(day: 4));
        Press(Key.Enter);
        RunUntil(() => !GiftsPopup.HasAnythingToCollect);
        RunSeconds(1);
        Press(Key.Enter);
        Assert.False(Pages.HasPopupOpen);

        AssertReasonForCoinsWaitsForPopup();
    }

    /// <summary>
    /// Gives the player coins while the popup is open. The text that says where the coins come from must not appear before the popup is closed.
    /// </summary>
    void AssertReasonForCoinsWaitsForPopup()
    {
        OpenGiftsPopup();
        RunSeconds(2);
        var reason = new LocalizedText(TextTables.Rewards, "earned_yesterday");
        SendCoins(amount: 40, reason);
        RunSeconds(0.5f);
        Assert.False(IsReasonShown());

        Send(new TriggerClosePopup());
        RunUntil(IsReasonShown);

        bool IsReasonShown() => World.Scenes.FindAll<TextualFeedbackFX>().Exists(words => words.text.Content == reason.GetText());
    }

    static void SendCoins(int amount, LocalizedText reason)
    {
        // the reason belongs to the next reward that is sent
        Send(new TriggerRewardReason(reason));
        Send(new TriggerRewardEvent([new(new RewardValueData { rewardSubType = CurrencyType.SC, value = amount })]));
    }

    [Fact]
    public void A_missed_gift_still_comes_if_its_week_ends_during_the_ad()
    {
        StartInCity();

        // the first week of gifts begins with the next day, so the first gift must be available then
        var timeSinceStartOfWeek = TimeSpan.FromMinutes(1);
        SpendTimeInBackground(TimeUntilNewDay + timeSinceStartOfWeek);
        RunUntil(() => IsGiftAvailable(day: 1));

        // the player doesn't collect it, and returns a minute before the end of the week
        var timeUntilEndOfWeek = TimeSpan.FromMinutes(1);
        SpendTimeInBackground(TimeSpan.FromDays(7) - timeSinceStartOfWeek - timeUntilEndOfWeek);
        OpenGiftsPopup();

        // a missed gift needs an ad; this one begins six seconds before the end of the week, and takes longer
        const int bricksInFirstGift = 8;
        RunUntil(static () => TimeUntilNewDay < TimeSpan.FromSeconds(6));
        var bricksBefore = Player.playerWallet.GetAmountMaterial(CurrencyType.BRICK);
        Press(GetGift(day: 1));
        WatchAd();
        RunUntil(() => Player.playerWallet.GetAmountMaterial(CurrencyType.BRICK) == bricksBefore + bricksInFirstGift);

        // a new week has begun, so its first gift must be available without an ad
        RunUntil(() => IsGiftAvailable(day: 1));
    }
}
