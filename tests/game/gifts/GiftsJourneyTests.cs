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
        // the new day begins while the player is in the city, and a badge appears
        SpendTimeInBackground(HelperCore.GetCurrentDailyResetDate() - GameTimeController.GetServerCurrentTime() - TimeSpan.FromSeconds(80));
        Assert.False(Steps.HasAnythingToCollect);
        RunUntil(() => World.Scenes.FindObject("gifts_button")?.Find("badge") is { ActiveInHierarchy: true });
        Enter();
        var bricks = Player.playerWallet.GetAmountMaterial(CurrencyType.BRICK);
        Assert.True(Steps.rewardsUI[0].hasCollectButton);
        Assert.All(Steps.rewardsUI[..6], static step => Assert.True(step.gift.ActiveSelf && !step.adOldRewardsButton.ActiveSelf));
        // an ad raises the reward by a quarter
        Press(Steps.adButton);
        WatchAd();
        RunUntil(() => Player.playerWallet.GetAmountMaterial(CurrencyType.BRICK) == bricks + 10);
        Assert.False(Steps.HasAnythingToCollect);

        // the second day is missed, and the third is nearly over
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

        // a new day begins while the page is open
        RunUntil(() => Steps.rewardsUI[3].hasCollectButton);
        // the Enter key collects the gift, and then closes the page
        Press(Key.Enter);
        RunUntil(() => !Steps.HasAnythingToCollect);
        RunSteps(60);
        Press(Key.Enter);
        Assert.False(Pages.HasPopupOpen);
        Enter();

        // rewards of the day before appear after the player has closed the page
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
