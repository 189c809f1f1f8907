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

    [Fact]
    public void Missed_daily_gift_can_be_collected_later_by_watching_an_ad()
    {
        // a new player gets the first gift on the next day
        StartInCity();
        Assert.False(GiftsPopup.HasAnythingToCollect);

        // returns 80 seconds before a new day begins; its gift must then appear as a badge in the city
        SpendTimeInBackground(TimeUntilNewDay - TimeSpan.FromSeconds(80));
        Assert.False(GiftsPopup.HasAnythingToCollect);
        RunUntil(() => World.Scenes.FindObject("gifts_button")?.Find("badge") is { IsActiveInHierarchy: true });

        // the first six gifts are visible, and none of them is marked as missed. The seventh is behind a door
        OpenGiftsPopup();
        var bricks = Player.playerWallet.GetAmountMaterial(CurrencyType.BRICK);
        Assert.True(GiftsPopup.rewardsUI[0].hasCollectButton);
        Assert.All(GiftsPopup.rewardsUI[..6], static gift =>
        {
            Assert.True(gift.giftObject.IsActiveSelf);
            Assert.False(gift.adOldRewardsButton.IsActiveSelf);
        });

        // watches an ad, which raises the gift by a quarter, from 8 to 10 bricks
        const int bricksWithAd = 10;
        Press(GiftsPopup.adButton);
        WatchAd();
        RunUntil(() => Player.playerWallet.GetAmountMaterial(CurrencyType.BRICK) == bricks + bricksWithAd);
        Assert.False(GiftsPopup.HasAnythingToCollect);

        // skips the second day, and returns 80 seconds before the third day ends
        SpendTimeInBackground(TimeUntilNewDay + TimeSpan.FromDays(2) - TimeSpan.FromSeconds(80));
        OpenGiftsPopup();
        Assert.True(GiftsPopup.rewardsUI[1].hasAdOldRewardsButton);
        Assert.True(GiftsPopup.rewardsUI[2].hasCollectButton);
        Assert.Contains(StringTables.Get(TextTables.Common, "collect"), GiftsPopup.rewardsUI[1].txtAdOldReward.Content);

        // the missed gift of the second day needs an ad
        Press(GiftsPopup.rewardsUI[1]);
        WatchAd();
        RunUntil(() => !GiftsPopup.rewardsUI[1].hasAdOldRewardsButton);
        RunSeconds(0.5f);

        // the gift of the third day needs none
        Press(GiftsPopup.rewardsUI[2]);
        RunUntil(() => !GiftsPopup.HasAnythingToCollect);

        // keeps the page open until the fourth day begins, whose gift must then appear
        RunUntil(() => GiftsPopup.rewardsUI[3].hasCollectButton);

        // collects the gift with the Enter key, and closes the page with it
        Press(Key.Enter);
        RunUntil(() => !GiftsPopup.HasAnythingToCollect);
        RunSeconds(1);
        Press(Key.Enter);
        Assert.False(Pages.HasPopupOpen);

        // reports another reward, from the day before. Its text must not appear before the page is closed
        OpenGiftsPopup();
        RunSeconds(2);
        var reason = new LocalizedText(TextTables.Rewards, "earned_yesterday");
        Send(new TriggerRewardReason(reason));
        Send(new TriggerRewardEvent([new(new RewardValueData { rewardSubType = CurrencyType.SC, value = 40 })]));
        RunSeconds(0.5f);
        Assert.False(IsReasonShown());
        Send(new TriggerClosePopup());
        RunUntil(IsReasonShown);

        bool IsReasonShown() => World.Scenes.FindAll<TextualFeedbackFX>().Exists(words => words.text.Content == reason.GetText());
    }

    [Fact]
    public void A_missed_gift_still_comes_if_its_week_ends_during_the_ad()
    {
        StartInCity();

        // the first week of gifts begins with the next day, so the first gift must be available then
        var timeSinceStartOfWeek = TimeSpan.FromMinutes(1);
        SpendTimeInBackground(TimeUntilNewDay + timeSinceStartOfWeek);
        RunUntil(IsFirstGiftAvailable);

        // the player doesn't collect it, and returns a minute before the end of the week
        var timeUntilEndOfWeek = TimeSpan.FromMinutes(1);
        SpendTimeInBackground(TimeSpan.FromDays(7) - timeSinceStartOfWeek - timeUntilEndOfWeek);
        OpenGiftsPopup();

        // a missed gift needs an ad; this one begins six seconds before the end of the week, and takes longer
        const int bricksInFirstGift = 8;
        RunUntil(static () => TimeUntilNewDay < TimeSpan.FromSeconds(6));
        var bricksBefore = Player.playerWallet.GetAmountMaterial(CurrencyType.BRICK);
        Press(GiftsPopup.rewardsUI[0]);
        WatchAd();
        RunUntil(() => Player.playerWallet.GetAmountMaterial(CurrencyType.BRICK) == bricksBefore + bricksInFirstGift);

        // a new week has begun, so its first gift must be available without an ad
        RunUntil(IsFirstGiftAvailable);

        bool IsFirstGiftAvailable() => GiftsPopup.rewardsUI[0].hasCollectButton;
    }
}
