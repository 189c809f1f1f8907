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
}
