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
        StartInCity();
        Assert.False(GiftsPopup.HasAnythingToCollect);

        // returns 80 seconds before a new day begins; its gift must then appear as a badge in the city
        SpendTimeInBackground(HelperCore.GetCurrentDailyResetDate() - GameTimeController.GetServerCurrentTime() - TimeSpan.FromSeconds(80));
        Assert.False(GiftsPopup.HasAnythingToCollect);
        RunUntil(() => World.Scenes.FindObject("gifts_button")?.Find("badge") is { IsActiveInHierarchy: true });
        OpenGiftsPopup();
        var bricks = Player.playerWallet.GetAmountMaterial(CurrencyType.BRICK);
        Assert.True(GiftsPopup.rewardsUI[0].hasCollectButton);
        Assert.All(GiftsPopup.rewardsUI[..6], static step => Assert.True(step.giftObject.IsActiveSelf && !step.adOldRewardsButton.IsActiveSelf));

        // watches an ad, which raises the gift by a quarter
        Press(GiftsPopup.adButton);
        WatchAd();
        RunUntil(() => Player.playerWallet.GetAmountMaterial(CurrencyType.BRICK) == bricks + 10);
        Assert.False(GiftsPopup.HasAnythingToCollect);

        // skips the second day, and returns 80 seconds before the third day ends
        SpendTimeInBackground(
            HelperCore.GetCurrentDailyResetDate() - GameTimeController.GetServerCurrentTime() + TimeSpan.FromDays(2) - TimeSpan.FromSeconds(80));
        OpenGiftsPopup();
        Assert.True(GiftsPopup.rewardsUI[1].hasAdOldRewardsButton && GiftsPopup.rewardsUI[2].hasCollectButton);
        Assert.Contains(StringTables.Get(TextTables.Common, "collect"), GiftsPopup.rewardsUI[1].txtAdOldReward.Content);
        Press(GiftsPopup.rewardsUI[1]);
        WatchAd();
        RunUntil(() => !GiftsPopup.rewardsUI[1].hasAdOldRewardsButton);
        RunSeconds(0.5f);
        Press(GiftsPopup.rewardsUI[2]);
        RunUntil(() => !GiftsPopup.HasAnythingToCollect);

        // keeps the page open until a new day begins
        RunUntil(() => GiftsPopup.rewardsUI[3].hasCollectButton);

        // collects the gift with the Enter key, and closes the page with it
        Press(Key.Enter);
        RunUntil(() => !GiftsPopup.HasAnythingToCollect);
        RunSeconds(1);
        Press(Key.Enter);
        Assert.False(Pages.HasPopupOpen);
        OpenGiftsPopup();

        // reports a reward from the day before, which must not appear while the page is open
        RunSeconds(2);
        var reason = new LocalizedText(TextTables.Rewards, "earned_yesterday");
        Send(new TriggerRewardReason(reason));
        Send(new TriggerRewardEvent([new(new RewardValueData { rewardSubType = CurrencyType.SC, value = 40 })]));
        RunSeconds(0.5f);
        Assert.False(IsSaid());
        Send(new TriggerClosePopup());
        RunUntil(IsSaid);

        bool IsSaid() => World.Scenes.FindAll<TextualFeedbackFX>().Exists(words => words.text.Content == reason.GetText());
    }

    [Fact]
    public void A_missed_gift_still_comes_if_its_week_ends_during_the_ad()
    {
        StartInCity();
        SpendTimeInBackground(TimeUntilNewDay + TimeSpan.FromMinutes(1));
        RunUntil(() => GiftsPopup.rewardsUI[0].hasCollectButton);
        SpendTimeInBackground(TimeSpan.FromDays(7) - TimeSpan.FromMinutes(2));
        OpenGiftsPopup();
        RunUntil(static () => TimeUntilNewDay < TimeSpan.FromSeconds(6));
        var bricks = Player.playerWallet.GetAmountMaterial(CurrencyType.BRICK);
        Press(GiftsPopup.rewardsUI[0]);
        WatchAd();
        RunUntil(() => Player.playerWallet.GetAmountMaterial(CurrencyType.BRICK) == bricks + 8);

        // the popup must now show the new week
        RunUntil(() => GiftsPopup.rewardsUI[0].hasCollectButton);
    }
}
