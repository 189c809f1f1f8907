namespace Tests.Game.City;

/// <summary>Tests the list of all incomes in the city.</summary>
public sealed class CityIncomeTests() : CityGameTest(SamplePlayerProgress.Middle)
{
    CityIncomeCell[] CollectableIncomes =>
        [.. World.Scenes.FindAll<CityIncomeCell>().Where(static cell => cell.collectButton.Object.IsActiveInHierarchy)];

    [Fact]
    public void Collected_income_leaves_the_list_even_if_the_response_was_lost()
    {
        StartInCity();

        // after five hours, several buildings have income to collect
        SpendTimeInBackground(TimeSpan.FromHours(5));
        CityPages.OpenPage(CityPages.CityIncome);
        WaitForPage(CityPages.CityIncome);
        var previousCoins = Player.playerWallet.Coins;
        var previousIncomes = CollectableIncomes;

        // collects the first income; the server pays it, but all responses get lost
        FailNextRequests(7);
        Press(previousIncomes[0].collectButton);

        // the income must disappear from the list
        RunUntil(() => CollectableIncomes.Length == previousIncomes.Length - 1);
        Assert.True(Player.playerWallet.Coins > previousCoins);
        AssertSameCurrenciesOnServer();
    }

    [Fact]
    public void Ad_bonus_for_income_keeps_the_factor_shown_on_its_button()
    {
        StartInCity();

        // in this time, the buildings earn 23 coins; during the ad, they earn 61 more
        const int coinsBeforeAd = 23, coinsDuringAd = 61;
        Clock.Advance(TimeSpan.FromSeconds(585));
        CityPages.OpenPage(CityPages.CityIncome);
        WaitForPage(CityPages.CityIncome);

        // for an ad, the button offers 1.8 times as many coins; a new offer after the ad would be smaller
        const double offeredFactor = 1.8;
        const double expectedCoins = (coinsBeforeAd + coinsDuringAd) * offeredFactor;
        AssertAdReward(AdLocationIds.CollectAllIncome, static () => Player.playerWallet.Coins, change: expectedCoins, tolerance: 1);
    }
}
