namespace Tests.Server;

public sealed class RefillTests : IDisposable
{
    static readonly DateTime start = new(2026, 1, 5, 9, 0, 0, DateTimeKind.Utc);

    readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("refills-");
    readonly GameDatabase store;
    readonly Settings settings = new(Path.Combine(AppContext.BaseDirectory, "content"));
    readonly Player player;

    public RefillTests()
    {
        store = new GameDatabase(Path.Combine(folder.FullName, "players.db"));
        player = new Player("player", store, 7);
        player.Wallet.energy = Limit;
        Spend(0, elapsedPeriods: 0);
    }

    public void Dispose()
    {
        store.Dispose();
        folder.Delete(recursive: true);
    }

    int Limit => settings.Economy.GetEnergyLimits(1);

    /// <summary>Spends energy at a given time, and returns how much there was before.</summary>
    /// <param name="elapsedPeriods">Time since the start of the test, in periods after which one point of energy comes back.</param>
    int Spend(int amount, double elapsedPeriods)
    {
        var found = 0;
        new RefillMiddleware(settings).Invoke(player, start.AddSeconds(elapsedPeriods * settings.Economy.secondsToWinEnergy), () =>
        {
            found = player.Wallet.energy;
            return player.Wallet.energy -= amount;
        });
        return found;
    }

    [Fact]
    public void Energy_comes_back_one_by_one_up_to_the_limit()
    {
        Spend(5, elapsedPeriods: 10);
        Assert.Equal(Limit - 5, Spend(0, elapsedPeriods: 10.9));
        Assert.Equal(Limit - 4, Spend(0, elapsedPeriods: 11));
        Assert.Equal(Limit - 2, Spend(1, elapsedPeriods: 13.5));
        Assert.Equal(Limit - 2, Spend(0, elapsedPeriods: 14));
        Assert.Equal(Limit, Spend(1, elapsedPeriods: 99));
        Assert.Equal(Limit - 1, Spend(0, elapsedPeriods: 99.9));
        Assert.Equal(Limit, Spend(0, elapsedPeriods: 100));
    }

    [Fact]
    public void A_clock_that_was_wrong_holds_nothing_back()
    {
        Spend(5, elapsedPeriods: 50_000);
        Assert.Equal(Limit - 5, Spend(0, elapsedPeriods: 10));
        Assert.Equal(Limit - 4, Spend(0, elapsedPeriods: 11));
    }
}
