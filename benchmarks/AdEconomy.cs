namespace Bench;

/// <summary>Calculates what a player gets from all rewarded ads of a day. Ads that only save waiting time aren't counted.</summary>
static class AdEconomy
{
    static readonly int[] levels = [5, 10, 20, 30, 40, 50, 60];

    static Settings Settings => BenchmarkSettings.Settings;

    /// <summary>The highest amounts of all measured levels. Coins are measured in profits of average auctions.</summary>
    static readonly Lazy<(double Auctions, double Gems, double Energy)> maxDailyRewards = new(static () =>
    {
        var days = levels.Select(GetRewardsOfDay).ToArray();
        return (days.Max(static day => day.Auctions), days.Max(static day => day.Gems), days.Max(static day => day.Energy));
    });

    public static IEnumerable<Figure> All =>
    [
        new("economy", "coins from a day's rewarded ads, in profits of average auctions", "", 1.5, static () => maxDailyRewards.Value.Auctions),
        new("economy", "gems from a day's rewarded ads", "", 6, static () => maxDailyRewards.Value.Gems),
        new("economy", "energy from a day's rewarded ads", "", 20, static () => maxDailyRewards.Value.Energy),
        new("economy", "days to fill a piggy bank with four auctions a day", "", 7,
            static () => PiggyBanks.Max(static pig => Math.Ceiling(pig.FullAmount / (double)pig.multiplierHC) / 4)),
        new("economy", "gems in a piggy bank for a week's practice money", "", 100,
            static () => PiggyBanks.Max(static pig => pig.FullAmount * PracticeCardSettings.weekly / (double)PracticeCardSettings.prices[pig.gameProductId])),
    ];

    static List<PiggyBankConfig> PiggyBanks => Settings.Get<SettingsPiggyBankScriptable>().Data.piggyBankConfig;

    static PlayMoneyPaymentService.PlayMoneySettings PracticeCardSettings { get; } =
        Settings.ReadServerData<PlayMoneyPaymentService.PlayMoneySettings>("practice-card");

    /// <summary>Prints what each place with ads gives a player of this level, and returns the sums.</summary>
    static (double Auctions, double Gems, double Energy) GetRewardsOfDay(int level)
    {
        var rewards = new DailyAdRewards(level).CalculateRewards();
        // "A" stands for the profit of an average auction
        var descriptions = rewards.Select(static reward =>
            $"{reward.Auctions:0.00} A {reward.Gems:0.#} gems {reward.Energy:0} energy at {reward.Place}");
        Console.WriteLine($"level {level,2}: a day's rewarded ads give {string.Join(", ", descriptions)}");

        return (rewards.Sum(static reward => reward.Auctions), rewards.Sum(static reward => reward.Gems), rewards.Sum(static reward => reward.Energy));
    }
}
