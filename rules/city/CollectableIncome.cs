namespace Vantor.RuntimeData;

/// <summary>The coins and net worth that the player can collect from several buildings at once.</summary>
public readonly record struct CollectableIncome(int Coins, int NetWorth)
{
    public bool HasIncome => Coins > 0 || NetWorth > 0;

    /// <summary>Adds up the income of all buildings that can be collected now.</summary>
    public static CollectableIncome CalculateTotal(List<CityIncomeData> incomes, SettingsSquareStatueData statueSettings, DateTime now)
    {
        var coins = 0;
        var netWorth = 0;
        foreach (var income in incomes)
        {
            if (!income.CanCollect(now))
                continue;

            if (income.squareStatueSaveData is { } statue)
                netWorth += statue.GetCurrentNWToCollect(statueSettings, income.buildingSaveData, now);
            else
                coins += income.buildingSaveData.GetCurrentCollectValue(now) ?? 0;
        }

        return new(coins, netWorth);
    }
}
