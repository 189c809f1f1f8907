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

        // the server pays the income, but the game receives none of its responses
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
        // the button now offers 1.8 times 23 coins; 61 more coins come during the ad, and for all 84 it would offer 1.5 times
        Clock.Advance(TimeSpan.FromSeconds(585));
        CityPages.OpenPage(CityPages.CityIncome);
        WaitForPage(CityPages.CityIncome);

        // the ad must bring 1.8 times the whole income, as the button has promised
        AssertAdReward(AdLocationIds.CollectAllIncome, static () => Player.playerWallet.Coins, change: 84 * 1.8, tolerance: 1);
    }
}
