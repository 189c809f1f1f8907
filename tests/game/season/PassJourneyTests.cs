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

    /// <summary>Starts the game with enough play money for the pass, opens the popup that sells the pass, and pays there.</summary>
    /// <param name="paymentResult">The fault that is simulated. "None" pays normally.</param>
    /// <returns>The room with the premium reward that the player tapped to open the popup.</returns>
    SeasonRewardCardView PayForPass(TestPaymentSettings.TestPaymentResult paymentResult = TestPaymentSettings.TestPaymentResult.None)
    {
        StartInCity();

        // the first request opens the player's account for play money. The server adds money each Monday, which is enough for the pass after two weeks
        LoadPayments();
        SpendTimeInBackground(TimeSpan.FromDays(14));
        RunUntil(static () => IAPController.Instance.hasSuccessfullyInitialized);

        // taps a premium reward behind a cord, which opens the popup
        OpenSeasonPage();
        var room = FindLastReachedPremiumRoom();
        Assert.Equal(SeasonRewardCardView.State.BLOCKED_BY_PREMIUM, room.currentState);
        Assert.True(room.cordObject.IsActiveSelf);
        Press(room);
        RunUntilPopupOpens(Vantor.CurrentSeason.PremiumPopup);
        RunSeconds(1);

        // buys the pass there, which opens the window for payments
        World.GetSingleton<TestPaymentSettings>().NextPaymentResult = paymentResult;
        Press(World.Scenes.FindAll<GameProductBuyButton>().Find(static button => button.Object.IsActiveInHierarchy)!);
        RunUntil(() => World.Scenes.Find<PaymentWindow>() is { buttonRow.IsActiveInHierarchy: true });
        RunSeconds(0.5f);

        // the second button in this window pays
        var payButton = World.Scenes.Find<PaymentWindow>()!.buttonRow.GetAllInBranch<Button>()[1];
        Press(payButton);
        return room;
    }

    PaymentPricesResponse LoadPayments() => WaitForTask(new GetAPIWebRequest("store/payments").Request<PaymentPricesResponse>()).Result!;

    SeasonRewardCardView FindLastReachedPremiumRoom() => SeasonPage.seasonPassScrollView.FindRewardRoom(LastReachedLevel, isPremium: true)!;

    /// <summary>The pass arrives while the popup that announces a late delivery is still open.</summary>
    [Fact]
    public void Season_pass_is_not_offered_again_after_its_late_delivery()
    {
        PayForPass(TestPaymentSettings.TestPaymentResult.Late);
        RunUntil(static () => Player.playerSeasonPass.premium);

        // the popup for errors also announces late deliveries
        Assert.Equal(StorePageNames.BuyError, Pages.GetCurrentPopup());

        // the popup that sells the pass, which was open below, must be closed, too
        GoBack();
        Assert.False(Pages.HasPopupOpen);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Buying_the_season_pass_unlocks_premium_rewards_despite_a_game_restart(bool restartsGame)
    {
        var room = PayForPass();
        if (restartsGame)
        {
            ReopenGame();
            WaitForCityAndClosePopups();
            RunUntil(static () => Player.playerSeasonPass.premium);
            OpenSeasonPage();
        }
        else
        {
            // the cord must stay in front of the reward until the player has closed the popup about the purchase
            RunUntil(static () => Player.playerSeasonPass.premium);
            RunUntilPopupOpens(StorePageNames.BuySuccess);
            RunSeconds(2);
            Assert.True(room.cordObject.IsActiveSelf);
            GoBack();
        }

        // the cord must disappear, and the player can collect the premium reward
        room = FindLastReachedPremiumRoom();
        RunUntil(() => !room.cordObject.IsActiveSelf);
        Assert.Equal(SeasonRewardCardView.State.CAN_COLLECT, room.currentState);

        // the pass costs all of the player's money, so it was charged exactly once
        var remainingMoney = LoadPayments().account.values[0];
        Assert.Equal(0, remainingMoney);
    }
}
