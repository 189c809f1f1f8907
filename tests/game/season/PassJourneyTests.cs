using Tests.Game.City;

namespace Tests.Game.Season;

/// <summary>Tests buying the season pass, which unlocks a second reward on each level.</summary>
public sealed class PassJourneyTests() : CityGameTest(SampleProgress.Middle)
{
    const int LastLit = 9;

    SeasonPassMenu Page => World.Scenes.Find<SeasonPassMenu>()!;

    void Enter()
    {
        CityPages.Open(Vantor.CurrentSeason.Page);
        WaitFor(Vantor.CurrentSeason.Page);
        RunUntil(() => !Page.seasonPassScrollView.IsLanternMoving);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_golden_rooms_open_for_one_payment_though_the_game_may_end_meanwhile(bool restartsGame)
    {
        StartInCity();
        // stays away for two weeks, after which the practice card has enough money for the pass
        Run(new GetAPIWebRequest("store/payments").Request<PaymentsResponse>());
        SpendTimeInBackground(TimeSpan.FromDays(14));
        RunUntil(static () => IAPController.Instance.hasSuccessfullyInitialized);
        Enter();
        var room = Page.seasonPassScrollView.FindRoom(LastLit, isPremium: true)!;
        Assert.Equal((SeasonRewardCardView.State.BLOCKED_BY_PREMIUM, true), (room.currentState, room.cord.ActiveSelf));
        Press(room);
        RunUntil(static () => Pages.GetCurrentPopup() == Vantor.CurrentSeason.PremiumPopup);
        RunSteps(60);
        Press(World.Scenes.FindAll<GameProductBuyButton>().Find(static button => button.Object.ActiveInHierarchy)!);
        RunUntil(() => World.Scenes.Find<PaymentWindow>() is { keys.ActiveInHierarchy: true });
        RunSteps(30);
        Press(World.Scenes.Find<PaymentWindow>()!.keys.GetAllInBranch<Button>()[1]);
        if (restartsGame)
        {
            World.Post(HelperCore.ResetGame);
            WaitForCityAndClosePopups();
        }
        RunUntil(static () => Player.playerSeasonPass.premium);
        if (restartsGame)
            Enter();
        else
        {
            // waits for the popup about the purchase, which must open before the new rewards
            RunUntil(static () => Pages.GetCurrentPopup() == StorePages.BuySuccess);
            RunSteps(120);
            Assert.True(room.cord.ActiveSelf);
            GoBack();
        }
        room = Page.seasonPassScrollView.FindRoom(LastLit, isPremium: true)!;
        RunUntil(() => !room.cord.ActiveSelf);
        Assert.Equal(SeasonRewardCardView.State.CAN_COLLECT, room.currentState);
        Assert.Equal(0, Run(new GetAPIWebRequest("store/payments").Request<PaymentsResponse>()).Result!.account.values[0]);
    }
}
