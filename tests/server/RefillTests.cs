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
        SendRequest(elapsedSeconds: 0);
    }

    public void Dispose()
    {
        database.Dispose();
        folder.Delete(recursive: true);
    }

    int EnergyLimit => settings.Economy.GetEnergyLimits(1);

    /// <summary>Sends a request some time after the start of the test. The server first adds the energy and bus tickets that have come back.</summary>
    /// <param name="operation">What the request does then; null for nothing.</param>
    void SendRequest(double elapsedSeconds, Action? operation = null)
    {
        var now = startTime.AddSeconds(elapsedSeconds);
        new EnergyRefillMiddleware(settings).RefillEnergyAndRunOperation(player, now, () =>
        {
            operation?.Invoke();
            return new object();
        });
    }

    /// <summary>Checks how much energy the player has at a given time, and then spends some of it.</summary>
    /// <param name="elapsedPeriods">Time since the start of the test, in periods after which one point of energy comes back.</param>
    void AssertEnergy(int expected, double elapsedPeriods, int spentAfterwards = 0)
    {
        var energyBefore = 0;
        SendRequest(elapsedPeriods * settings.Economy.secondsToWinEnergy, () =>
        {
            energyBefore = player.Wallet.energy;
            player.Wallet.energy -= spentAfterwards;
        });
        Assert.Equal(expected, energyBefore);
    }

    [Fact]
    public void Energy_comes_back_one_by_one_up_to_the_limit()
    {
        // the first point comes back exactly one period after the energy was spent
        AssertEnergy(EnergyLimit, elapsedPeriods: 10, spentAfterwards: 5);
        AssertEnergy(EnergyLimit - 5, elapsedPeriods: 10.9);
        AssertEnergy(EnergyLimit - 4, elapsedPeriods: 11);

        // the player spends another point in the middle of a period; the next point must come back at its end nevertheless
        AssertEnergy(EnergyLimit - 2, elapsedPeriods: 13.5, spentAfterwards: 1);
        AssertEnergy(EnergyLimit - 2, elapsedPeriods: 14);

        // at the limit, no period is running, so a new one begins when energy is spent
        AssertEnergy(EnergyLimit, elapsedPeriods: 99, spentAfterwards: 1);
        AssertEnergy(EnergyLimit - 1, elapsedPeriods: 99.9);
        AssertEnergy(EnergyLimit, elapsedPeriods: 100);
    }

    [Fact]
    public void Bus_tickets_come_back_over_time_up_to_the_limit()
    {
        // the player begins without tickets, and gets one after each whole period
        var secondsPerTicket = settings.Economy.secondsToWinTicket;
        SendRequest(elapsedSeconds: 2.5 * secondsPerTicket);
        Assert.Equal(2, player.Wallet.busTicket);

        // a long time later, the player must have no more tickets than the limit
        SendRequest(elapsedSeconds: 99 * secondsPerTicket);
        Assert.Equal(settings.Economy.ticketLimits, player.Wallet.busTicket);
    }

    [Fact]
    public void Energy_comes_back_normally_after_a_fast_clock_is_corrected()
    {
        // the clock is ahead while the player spends energy, and is then set back
        AssertEnergy(EnergyLimit, elapsedPeriods: 50_000, spentAfterwards: 5);
        AssertEnergy(EnergyLimit - 5, elapsedPeriods: 10);
        AssertEnergy(EnergyLimit - 4, elapsedPeriods: 11);
    }
}
