using Tests.Game.City;

namespace Tests.Game.Season;

/// <summary>Tests buying the season pass, which unlocks a second reward on each level.</summary>
public sealed class PassJourneyTests() : CityGameTest(SamplePlayerProgress.Middle)
{
    const int LastReachedLevel = 9;

    SeasonPassMenu SeasonPage => World.Scenes.Find<SeasonPassMenu>()!;

    void OpenSeasonPage()
    {
        CityPages.OpenPage(Vantor.CurrentSeason.SeasonPageName);
        WaitForPage(Vantor.CurrentSeason.SeasonPageName);
        RunUntil(() => !SeasonPage.seasonPassScrollView.IsLanternMoving);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_golden_rooms_open_for_one_payment_though_the_game_may_end_meanwhile(bool restartsGame)
    {
        StartInCity();
        // stays away for two weeks, after which the practice card has enough money for the pass
        WaitForTask(new GetAPIWebRequest("store/payments").Request<PaymentPricesResponse>());
        SpendTimeInBackground(TimeSpan.FromDays(14));
        RunUntil(static () => IAPController.Instance.hasSuccessfullyInitialized);
        OpenSeasonPage();
        var room = SeasonPage.seasonPassScrollView.FindRewardRoom(LastReachedLevel, isPremium: true)!;
        Assert.Equal((SeasonRewardCardView.State.BLOCKED_BY_PREMIUM, true), (room.currentState, room.cordObject.IsActiveSelf));
        Press(room);
        RunUntil(static () => Pages.GetCurrentPopup() == Vantor.CurrentSeason.PremiumPopup);
        RunSteps(60);
        Press(World.Scenes.FindAll<GameProductBuyButton>().Find(static button => button.Object.IsActiveInHierarchy)!);
        RunUntil(() => World.Scenes.Find<PaymentWindow>() is { buttonRow.IsActiveInHierarchy: true });
        RunSteps(30);
        Press(World.Scenes.Find<PaymentWindow>()!.buttonRow.GetAllInBranch<Button>()[1]);
        if (restartsGame)
        {
            World.PostToMainThread(HelperCore.ResetGame);
            WaitForCityAndClosePopups();
        }
        RunUntil(static () => Player.playerSeasonPass.premium);
        if (restartsGame)
            OpenSeasonPage();
        else
        {
            // waits for the popup about the purchase, which must open before the new rewards
            RunUntil(static () => Pages.GetCurrentPopup() == StorePageNames.BuySuccess);
            RunSteps(120);
            Assert.True(room.cordObject.IsActiveSelf);
            GoBack();
        }
        room = SeasonPage.seasonPassScrollView.FindRewardRoom(LastReachedLevel, isPremium: true)!;
        RunUntil(() => !room.cordObject.IsActiveSelf);
        Assert.Equal(SeasonRewardCardView.State.CAN_COLLECT, room.currentState);
        Assert.Equal(0, WaitForTask(new GetAPIWebRequest("store/payments").Request<PaymentPricesResponse>()).Result!.account.values[0]);
    }
}
