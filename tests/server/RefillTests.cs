namespace Tests.Server;

public sealed class RefillTests : IDisposable
{
    static readonly DateTime startTime = new(2026, 1, 5, 9, 0, 0, DateTimeKind.Utc);

    readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("refills-");
    readonly GameDatabase database;
    readonly Settings settings = new(Path.Combine(AppContext.BaseDirectory, "content"));
    readonly Player player;

    public RefillTests()
    {
        database = new GameDatabase(Path.Combine(folder.FullName, "players.db"));
        player = new Player("player", database, 7);
        player.Wallet.energy = EnergyLimit;
        SpendEnergy(0, elapsedPeriods: 0);
    }

    public void Dispose()
    {
        database.Dispose();
        folder.Delete(recursive: true);
    }

    int EnergyLimit => settings.Economy.GetEnergyLimits(1);

    /// <summary>Spends energy at a given time, and returns how much there was before.</summary>
    /// <param name="elapsedPeriods">Time since the start of the test, in periods after which one point of energy comes back.</param>
    int SpendEnergy(int amount, double elapsedPeriods)
    {
        var found = 0;
        new EnergyRefillMiddleware(settings).RefillEnergyAndRunOperation(player,
            startTime.AddSeconds(elapsedPeriods * settings.Economy.secondsToWinEnergy), () =>
            {
                found = player.Wallet.energy;
                return player.Wallet.energy -= amount;
            });
        return found;
    }

    [Fact]
    public void Energy_comes_back_one_by_one_up_to_the_limit()
    {
        SpendEnergy(5, elapsedPeriods: 10);
        Assert.Equal(EnergyLimit - 5, SpendEnergy(0, elapsedPeriods: 10.9));
        Assert.Equal(EnergyLimit - 4, SpendEnergy(0, elapsedPeriods: 11));
        Assert.Equal(EnergyLimit - 2, SpendEnergy(1, elapsedPeriods: 13.5));
        Assert.Equal(EnergyLimit - 2, SpendEnergy(0, elapsedPeriods: 14));
        Assert.Equal(EnergyLimit, SpendEnergy(1, elapsedPeriods: 99));
        Assert.Equal(EnergyLimit - 1, SpendEnergy(0, elapsedPeriods: 99.9));
        Assert.Equal(EnergyLimit, SpendEnergy(0, elapsedPeriods: 100));
    }

    [Fact]
    public void Bus_tickets_come_back_over_time_up_to_the_limit()
    {
        var ticketPeriod = (double)settings.Economy.secondsToWinTicket / settings.Economy.secondsToWinEnergy;
        SpendEnergy(0, elapsedPeriods: 2.5 * ticketPeriod);
        Assert.Equal(2, player.Wallet.busTicket);
        SpendEnergy(0, elapsedPeriods: 99 * ticketPeriod);
        Assert.Equal(settings.Economy.ticketLimits, player.Wallet.busTicket);
    }

    [Fact]
    public void Energy_comes_back_normally_after_a_fast_clock_is_corrected()
    {
        SpendEnergy(5, elapsedPeriods: 50_000);
        Assert.Equal(EnergyLimit - 5, SpendEnergy(0, elapsedPeriods: 10));
        Assert.Equal(EnergyLimit - 4, SpendEnergy(0, elapsedPeriods: 11));
    }
}
