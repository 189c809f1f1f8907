namespace Vantor.Server;

/// <summary>Refills the player's energy and bus tickets over time, up to a limit.</summary>
public sealed class EnergyRefillMiddleware(Settings settings)
{
    /// <summary>Adds the energy and tickets that are due, and then runs an operation.
    /// If the operation uses energy that was full, the wait for the next refill of energy starts. The same applies to tickets.</summary>
    public object RefillEnergyAndRunOperation(Player player, DateTime now, Func<object> operation)
    {
        var economy = settings.Economy;
        var energyPeriod = TimeSpan.FromSeconds(economy.secondsToWinEnergy);
        var ticketPeriod = TimeSpan.FromSeconds(economy.secondsToWinTicket);
        var wallet = player.Wallet;
        AddDueAmount(ref wallet.energy, ref wallet.nextWinEnergy, economy.GetEnergyLimits(player.Status.level), energyPeriod, now);
        AddDueAmount(ref wallet.busTicket, ref wallet.nextWinTicket, economy.ticketLimits, ticketPeriod, now);
        var energy = wallet.energy;
        var tickets = wallet.busTicket;

        var answer = operation();

        wallet = player.Wallet;
        if (energy >= economy.GetEnergyLimits(player.Status.level) && wallet.energy < energy)
            wallet.nextWinEnergy = now + energyPeriod;
        if (tickets >= economy.ticketLimits && wallet.busTicket < tickets)
            wallet.nextWinTicket = now + ticketPeriod;
        return answer;
    }

    /// <summary>Adds the energy or tickets that are due.
    /// Each added unit moves the time of the next refill by one period, so that the client can calculate how many units were added.</summary>
    static void AddDueAmount(ref int amount, ref DateTime? nextRefill, int limit, TimeSpan period, DateTime now)
    {
        // limits the wait to one period; a longer one was set while the system clock was ahead
        if (nextRefill is null || nextRefill > now + period)
            nextRefill = now + period;
        if (amount >= limit || now < nextRefill)
            return;

        var dueAmount = (int)Math.Min(limit - amount, (now - nextRefill.Value) / period + 1);
        amount += dueAmount;
        nextRefill += dueAmount * period;
    }
}
