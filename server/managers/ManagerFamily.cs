namespace Vantor.Server;

/// <summary>Handles requests under "buffs/": managers, who make a building faster for a limited time.</summary>
public sealed class ManagerFamily : Family
{
    readonly Settings settings;

    public ManagerFamily(Settings settings)
    {
        this.settings = settings;
        Post<FirstBuffRequest>(EndpointType.PostBuffsFirstBuff, HireForFree);
    }

    public override void Begin(Player player, DateTime now)
    {
        foreach (var house in ManagedHouse.All)
            house.Introduce(player, now);
    }

    /// <summary>Hires the first manager of a building for free. Repeated requests return the current term.</summary>
    GameResponseBase HireForFree(Player player, FirstBuffRequest request, DateTime now)
    {
        var rules = settings.Get<SettingsBuffsScriptable>().Data;
        var house = ManagedHouse.All.FirstOrDefault(house => house.OfferIn(rules).id == request.buffId) ?? throw Refusal.NotFound("Nobody like this is for hire");
        if (house.HasManager(player, now))
            return new() { playerBuffs = player.Get<PlayerBuffs>() };
        var free = house.OfferIn(rules).firstTimeFreeOptionConfig;
        Refusal.Unless(free.isActive && house.IsFirst(player) && house.IsVacant(player, settings, now), "The first hour isn't free any more, or not yet");
        house.Hire(player, CurrencyType.REAL_MONEY, free.durationInMinutes, settings, now);
        return new();
    }
}
