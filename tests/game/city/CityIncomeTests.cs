using Tests.Game.Net;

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

        // the server pays the income, but the game receives none of its responses, even if it repeats the request
        for (var attempt = 0; attempt < 7; attempt++)
            Proxy.NextFaults.Enqueue(FaultyProxy.Fault.ClosedBeforeResponse);

        // collects the first income, which must disappear from the list
        Press(previousIncomes[0].collectButton);
        RunUntil(() => CollectableIncomes.Length == previousIncomes.Length - 1);
        Assert.True(Player.playerWallet.Coins > previousCoins);
        AssertSameCurrenciesOnServer();
    }

    [Fact]
    public void Ad_bonus_for_income_keeps_the_factor_shown_on_its_button()
    {
        StartInCity();

        // after this time, there are 23 coins to collect; for an ad, the button offers 1.8 times as many
        const int incomeBeforeAd = 23;
        const double offeredFactor = 1.8;
        Clock.Advance(TimeSpan.FromSeconds(585));
        CityPages.OpenPage(CityPages.CityIncome);
        WaitForPage(CityPages.CityIncome);

        // the buildings earn more coins during the ad; a new offer for so many coins would have a smaller factor, but the player must get the old one
        const int incomeDuringAd = 61;
        const double expectedCoins = (incomeBeforeAd + incomeDuringAd) * offeredFactor;
        AssertAdReward(AdLocationIds.CollectAllIncome, static () => Player.playerWallet.Coins, change: expectedCoins, tolerance: 1);
    }
}
