using Tests.Game.City;

namespace Tests.Game.Gifts;

public sealed class GiftsJourneyTests : CityGameTest
{
    DailyRewardsPopup Steps => World.Scenes.Find<DailyRewardsPopup>()!;

    void Enter()
    {
        CityPages.OpenPopup(DailyRewardsPopup.PageName);
        RunUntil(static () => Pages.GetCurrentPopup() == DailyRewardsPopup.PageName);
        RunSteps(60);
    }

    [Fact]
    public void A_week_of_gifts_with_a_missed_day_on_which_a_cat_sleeps()
    {
        StartInCity();
        Assert.False(Steps.HasAnythingToCollect);
        // returns 80 seconds before a new day begins; its gift must then appear as a badge in the city
        SpendTimeInBackground(HelperCore.GetCurrentDailyResetDate() - GameTimeController.GetServerCurrentTime() - TimeSpan.FromSeconds(80));
        Assert.False(Steps.HasAnythingToCollect);
        RunUntil(() => World.Scenes.FindObject("gifts_button")?.Find("badge") is { ActiveInHierarchy: true });
        Enter();
        var bricks = Player.playerWallet.GetAmountMaterial(CurrencyType.BRICK);
        Assert.True(Steps.rewardsUI[0].hasCollectButton);
        Assert.All(Steps.rewardsUI[..6], static step => Assert.True(step.gift.ActiveSelf && !step.adOldRewardsButton.ActiveSelf));
        // watches an ad, which raises the gift by a quarter
        Press(Steps.adButton);
        WatchAd();
        RunUntil(() => Player.playerWallet.GetAmountMaterial(CurrencyType.BRICK) == bricks + 10);
        Assert.False(Steps.HasAnythingToCollect);

        // skips the second day, and returns 80 seconds before the third day ends
        SpendTimeInBackground(
            HelperCore.GetCurrentDailyResetDate() - GameTimeController.GetServerCurrentTime() + TimeSpan.FromDays(2) - TimeSpan.FromSeconds(80));
        Enter();
        Assert.True(Steps.rewardsUI[1].hasAdOldRewardsButton && Steps.rewardsUI[2].hasCollectButton);
        Assert.Contains(StringTables.Get(Texts.Base, "collect"), Steps.rewardsUI[1].txtAdOldReward.Content);
        Press(Steps.rewardsUI[1]);
        WatchAd();
        RunUntil(() => !Steps.rewardsUI[1].hasAdOldRewardsButton);
        RunSteps(30);
        Press(Steps.rewardsUI[2]);
        RunUntil(() => !Steps.HasAnythingToCollect);

        // keeps the page open until a new day begins
        RunUntil(() => Steps.rewardsUI[3].hasCollectButton);
        // collects the gift with the Enter key, and closes the page with it
        Press(Key.Enter);
        RunUntil(() => !Steps.HasAnythingToCollect);
        RunSteps(60);
        Press(Key.Enter);
        Assert.False(Pages.HasPopupOpen);
        Enter();

        // reports a reward from the day before, which must not appear while the page is open
        RunSteps(120);
        var reason = new LocalizedText(Texts.Gains, "earned_yesterday");
        Send(new TriggerRewardReason(reason));
        Send(new TriggerRewardEvent([new(new RewardValueData { rewardSubType = CurrencyType.SC, value = 40 })]));
        RunSteps(30);
        Assert.False(IsSaid());
        Send(new TriggerClosePopup());
        RunUntil(IsSaid);

        bool IsSaid() => World.Scenes.FindAll<TextualFeedbackFX>().Exists(words => words.text.Content == reason.Get());
    }
}
