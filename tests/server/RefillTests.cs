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
        player = new Player("player", database);
        player.Wallet.energy = EnergyLimit;
        SendRequest(elapsedPeriods: 0);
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
        var now = startTime.AddSeconds(elapsedPeriods * settings.Economy.secondsToWinEnergy);
        var energyBefore = 0;
        new EnergyRefillMiddleware(settings).RefillEnergyAndRunOperation(player, now, () =>
        {
            energyBefore = player.Wallet.energy;
            return player.Wallet.energy -= amount;
        });
        return energyBefore;
    }

    /// <summary>Sends a request that spends nothing. As with any request, the server first adds the energy and bus tickets that have come back.</summary>
    /// <returns>How much energy the player has.</returns>
    int SendRequest(double elapsedPeriods) => SpendEnergy(amount: 0, elapsedPeriods);

    void AssertEnergy(int expected, double elapsedPeriods) => Assert.Equal(expected, SendRequest(elapsedPeriods));

    [Fact]
    public void Energy_comes_back_one_by_one_up_to_the_limit()
    {
        // the first point comes back exactly one period after the energy was spent
        SpendEnergy(amount: 5, elapsedPeriods: 10);
        AssertEnergy(EnergyLimit - 5, elapsedPeriods: 10.9);
        AssertEnergy(EnergyLimit - 4, elapsedPeriods: 11);

        // the player spends another point in the middle of a period; the next point must come back at its end nevertheless
        Assert.Equal(EnergyLimit - 2, SpendEnergy(amount: 1, elapsedPeriods: 13.5));
        AssertEnergy(EnergyLimit - 2, elapsedPeriods: 14);

        // at the limit, no period is running, so a new one begins when energy is spent
        Assert.Equal(EnergyLimit, SpendEnergy(amount: 1, elapsedPeriods: 99));
        AssertEnergy(EnergyLimit - 1, elapsedPeriods: 99.9);
        AssertEnergy(EnergyLimit, elapsedPeriods: 100);
    }

    [Fact]
    public void Bus_tickets_come_back_over_time_up_to_the_limit()
    {
        // the time after which a ticket comes back, in periods after which a point of energy comes back
        var ticketPeriod = (double)settings.Economy.secondsToWinTicket / settings.Economy.secondsToWinEnergy;
        SendRequest(elapsedPeriods: 2.5 * ticketPeriod);
        Assert.Equal(2, player.Wallet.busTicket);

        // a long time later, the player must have no more tickets than the limit
        SendRequest(elapsedPeriods: 99 * ticketPeriod);
        Assert.Equal(settings.Economy.ticketLimits, player.Wallet.busTicket);
    }

    [Fact]
    public void Energy_comes_back_normally_after_a_fast_clock_is_corrected()
    {
        SpendEnergy(amount: 5, elapsedPeriods: 50_000);
        AssertEnergy(EnergyLimit - 5, elapsedPeriods: 10);
        AssertEnergy(EnergyLimit - 4, elapsedPeriods: 11);
    }
}
