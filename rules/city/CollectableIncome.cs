namespace Vantor.RuntimeData;

/// <summary>The coins and net worth from several sources of income.</summary>
public readonly record struct CollectableIncome(int coins, int netWorth)
{
    public bool HasAny => coins > 0 || netWorth > 0;

    /// <summary>Adds up the sources of income that can be collected now.</summary>
    public static CollectableIncome Calculate(List<CityIncomeData> incomes, SettingsSquareStatueData square, DateTime now)
    {
        var (coins, netWorth) = (0, 0);
        foreach (var income in incomes)
            if (!income.CanCollect(now))
                continue;
            else if (income.squareStatueSaveData is { } statue)
                netWorth += statue.GetCurrentNWToCollect(square, income.buildingSaveData, now);
            else
                coins += income.buildingSaveData.GetCurrentCollectValue(now) ?? 0;
        return new(coins, netWorth);
    }
}
