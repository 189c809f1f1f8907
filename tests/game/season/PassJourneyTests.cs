using Tests.Game.City;
using static Vantor.TestPaymentSettings;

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

    /// <summary>Starts the game, and buys the season pass in the popup that a locked premium reward opens.</summary>
    /// <returns>The premium reward that was locked before the purchase.</returns>
    SeasonRewardCardView PayForPass(TestPaymentResult paymentResult = TestPaymentResult.None)
    {
        StartWithMoneyForPass();
        OpenSeasonPage();

        // a cord in front of the reward shows that it is locked. A tap on it opens the popup that sells the pass
        var reward = FindLastReachedPremiumReward();
        Assert.Equal(SeasonRewardCardView.State.BLOCKED_BY_PREMIUM, reward.currentState);
        Assert.True(reward.cordObject.IsActiveSelf);
        Press(reward);
        RunUntilPopupOpens(Vantor.CurrentSeason.PremiumPopup);
        RunSeconds(1);

        World.GetSingleton<TestPaymentSettings>().NextPaymentResult = paymentResult;
        var buyButton = World.Scenes.FindAll<GameProductBuyButton>().Find(static button => button.Object.IsActiveInHierarchy)!;
        Press(buyButton);
        ConfirmPayment();
        return reward;
    }

    /// <summary>Starts the game, and waits two weeks. The server adds play money each Monday, which is then enough for the season pass.</summary>
    void StartWithMoneyForPass()
    {
        StartInCity();

        // this request opens the player's account for play money
        LoadPayments();
        SpendTimeInBackground(TimeSpan.FromDays(14));
        RunUntil(static () => IAPController.Instance.hasSuccessfullyInitialized);
    }

    void ConfirmPayment()
    {
        RunUntil(() => World.Scenes.Find<PaymentWindow>() is { buttonRow.IsActiveInHierarchy: true });
        RunSeconds(0.5f);

        // the first button in this window cancels the payment, and the second one pays
        var payButton = World.Scenes.Find<PaymentWindow>()!.buttonRow.GetAllInBranch<Button>()[1];
        Press(payButton);
    }

    PaymentPricesResponse LoadPayments() => WaitForTask(new GetAPIWebRequest("store/payments").Request<PaymentPricesResponse>()).Result!;

    SeasonRewardCardView FindLastReachedPremiumReward() => SeasonPage.seasonPassScrollView.FindRewardRoom(LastReachedLevel, isPremium: true)!;

    [Fact]
    public void Season_pass_is_not_offered_again_after_its_late_delivery()
    {
        // the pass arrives while a popup still says that it will be delivered later
        PayForPass(TestPaymentResult.Late);
        RunUntil(static () => Player.playerSeasonPass.premium);
        Assert.Equal(StorePageNames.FailedOrLatePurchase, Pages.GetCurrentPopup());

        // below this popup, the one that sells the pass must not be open any more
        GoBack();
        Assert.False(Pages.HasPopupOpen);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Buying_the_season_pass_unlocks_premium_rewards_despite_a_game_restart(bool restartsGame)
    {
        var reward = PayForPass();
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
            Assert.True(reward.cordObject.IsActiveSelf);
            GoBack();
        }

        // the cord must disappear, and the player can collect the premium reward
        reward = FindLastReachedPremiumReward();
        RunUntil(() => !reward.cordObject.IsActiveSelf);
        Assert.Equal(SeasonRewardCardView.State.CAN_COLLECT, reward.currentState);

        // the player had just enough money for one pass, so it was paid only once
        var remainingMoney = LoadPayments().account.values[0];
        Assert.Equal(0, remainingMoney);
    }
}
