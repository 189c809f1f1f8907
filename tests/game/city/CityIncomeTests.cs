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
        SpendTimeInBackground(TimeSpan.FromHours(5));
        CityPages.OpenPage(CityPages.CityIncome);
        WaitForPage(CityPages.CityIncome);
        var previousCoins = Player.playerWallet.Coins;
        var previousIncomes = CollectableIncomes;

        // the server pays the income, but the game receives none of its responses
        for (var attempt = 0; attempt < 7; attempt++)
            Proxy.NextFaults.Enqueue(FaultyProxy.Fault.ClosedBeforeResponse);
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
        AssertAdReward(AdLocationIds.CollectAllIncome, static () => Player.playerWallet.Coins, 84 * 1.8, tolerance: 1);
    }
}
