namespace Vantor.Server;

/// <summary>Refills energy and bus tickets over time, up to a limit.</summary>
public sealed class RefillMiddleware(Settings settings)
{
    /// <summary>Runs an operation. Adds the due energy and tickets before it, and starts the next wait if the operation has used some of a full
    /// amount.</summary>
    public object Invoke(Player player, DateTime now, Func<object> operation)
    {
        var economy = settings.Economy;
        var energyPeriod = TimeSpan.FromSeconds(economy.secondsToWinEnergy);
        var ticketPeriod = TimeSpan.FromSeconds(economy.secondsToWinTicket);
        var wallet = player.Wallet;
        Refill(ref wallet.energy, ref wallet.nextWinEnergy, economy.GetEnergyLimits(player.Status.level), energyPeriod, now);
        Refill(ref wallet.busTicket, ref wallet.nextWinTicket, economy.ticketLimits, ticketPeriod, now);
        var (energy, tickets) = (wallet.energy, wallet.busTicket);

        var answer = operation();

        wallet = player.Wallet;
        if (energy >= economy.GetEnergyLimits(player.Status.level) && wallet.energy < energy)
            wallet.nextWinEnergy = now + energyPeriod;
        if (tickets >= economy.ticketLimits && wallet.busTicket < tickets)
            wallet.nextWinTicket = now + ticketPeriod;
        return answer;
    }

    /// <summary>Adds what is due. When the amount is full, the time of the next refill doesn't change, so that the client can tell refills from other
    /// gains.</summary>
    static void Refill(ref int amount, ref DateTime? next, int limit, TimeSpan period, DateTime now)
    {
        // the next refill is at most one period away, unless the clock was ahead for a while
        if (next is null || next > now + period)
            next = now + period;
        if (amount >= limit || now < next)
            return;
        var come = (int)Math.Min(limit - amount, (now - next.Value) / period + 1);
        amount += come;
        next += come * period;
    }
}
