namespace Vantor.Server;

/// <summary>Energy and bus tickets come back with time, up to a limit.</summary>
public sealed class Refills(Settings settings)
{
    /// <summary>Adds what has come since the last time, and starts the wait when the operation spends of what was full.</summary>
    public object Around(Player player, DateTime now, Func<object> operation)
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

    /// <summary>When all are there the time of the next one stands still, so that the client can tell what came by itself.</summary>
    static void Refill(ref int amount, ref DateTime? next, int limit, TimeSpan period, DateTime now)
    {
        // more than a period away it only is when the clock was ahead for a while
        if (next is null || next > now + period)
            next = now + period;
        if (amount >= limit || now < next)
            return;
        var come = (int)Math.Min(limit - amount, (now - next.Value) / period + 1);
        amount += come;
        next += come * period;
    }
}
