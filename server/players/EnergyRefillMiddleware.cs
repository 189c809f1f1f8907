namespace Vantor.Server;

/// <summary>Refills the player's energy and bus tickets over time, up to a limit.</summary>
public sealed class EnergyRefillMiddleware(Settings settings)
{
    /// <summary>Adds the energy and tickets that are due, and then runs an operation.
    /// If the operation uses energy that was full, the wait for the next refill of energy starts. The same applies to tickets.</summary>
    public object RefillEnergyAndRunOperation(Player player, DateTime now, Func<object> operation)
    {
        AddDueEnergyAndTickets(player, now);
        var energyBefore = player.Wallet.energy;
        var ticketsBefore = player.Wallet.busTicket;

        var response = operation();

        // gets the wallet again, because the operation may have replaced it
        var wallet = player.Wallet;
        var economy = settings.Economy;
        var wasEnergyFull = energyBefore >= economy.GetEnergyLimits(player.Status.level);
        if (wasEnergyFull && wallet.energy < energyBefore)
            wallet.nextWinEnergy = now + EnergyPeriod;
        var wereTicketsFull = ticketsBefore >= economy.ticketLimits;
        if (wereTicketsFull && wallet.busTicket < ticketsBefore)
            wallet.nextWinTicket = now + TicketPeriod;
        return response;
    }

    /// <summary>The time after which the player gets one point of energy.</summary>
    TimeSpan EnergyPeriod => TimeSpan.FromSeconds(settings.Economy.secondsToWinEnergy);

    /// <summary>The time after which the player gets one bus ticket.</summary>
    TimeSpan TicketPeriod => TimeSpan.FromSeconds(settings.Economy.secondsToWinTicket);

    /// <summary>Adds the energy and tickets that are due. For a new player, starts the wait for the first ones.</summary>
    public void AddDueEnergyAndTickets(Player player, DateTime now)
    {
        var economy = settings.Economy;
        var wallet = player.Wallet;
        AddDueAmount(ref wallet.energy, ref wallet.nextWinEnergy, economy.GetEnergyLimits(player.Status.level), EnergyPeriod, now);
        AddDueAmount(ref wallet.busTicket, ref wallet.nextWinTicket, economy.ticketLimits, TicketPeriod, now);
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

        // one unit was due at this time, and another one after each further period
        var furtherPeriods = (now - nextRefill.Value) / period;
        var dueAmount = (int)Math.Min(limit - amount, 1 + furtherPeriods);
        amount += dueAmount;
        nextRefill += dueAmount * period;
    }
}
