using Tests.Game.Net;

namespace Tests.Game.City;

/// <summary>Tests the list of all incomes in the city.</summary>
public sealed class CityIncomeTests() : CityGameTest(SamplePlayerProgress.Middle)
{
    CityIncomeCell[] CollectableIncomes =>
        [.. World.Scenes.FindAll<CityIncomeCell>().Where(static cell => cell.collectButton.Object.IsActiveInHierarchy)];

    [Fact]
    public void An_income_that_came_although_its_response_was_lost_is_offered_no_longer()
    {
        StartInCity();
        SpendTimeInBackground(TimeSpan.FromHours(5));
        CityPages.OpenPage(CityPages.CityIncome);
        WaitForPage(CityPages.CityIncome);
        var (coins, incomes) = (Player.playerWallet.sc, CollectableIncomes);
        for (var attempt = 0; attempt < 7; attempt++)
            Proxy.NextFaults.Enqueue(FaultyProxy.Fault.ClosedBeforeResponse);
        Press(incomes[0].collectButton);
        RunUntil(() => CollectableIncomes.Length == incomes.Length - 1);
        Assert.True(Player.playerWallet.sc > coins);
        AssertSameCurrenciesOnServer();
    }

    [Fact]
    public void The_bonus_for_an_ad_is_the_one_on_its_button_although_more_income_comes_meanwhile()
    {
        StartInCity();
        // the button now offers 1.8 times 23 coins; 61 more coins come during the ad, and for all 84 it would offer 1.5 times
        Clock.Advance(TimeSpan.FromSeconds(585));
        CityPages.OpenPage(CityPages.CityIncome);
        WaitForPage(CityPages.CityIncome);
        AssertAdReward(AdLocationIds.CollectAllIncome, static () => Player.playerWallet.sc, 84 * 1.8, tolerance: 1);
    }
}
