namespace Vantor.Server;

/// <summary>Handles requests under "buffs/": managers, who make a building faster for a limited time.</summary>
public sealed class ManagerEndpoints : FeatureEndpoints
{
    readonly Settings settings;

    public ManagerEndpoints(Settings settings)
    {
        this.settings = settings;
        Post<FirstBuffRequest>(EndpointType.PostBuffsFirstBuff, HireForFree);
    }

    public override void BeforeOperation(Player player, DateTime now)
    {
        foreach (var house in BuildingManager.All)
            house.EnsureSaveData(player, now);
    }

    /// <summary>Hires the first manager of a building for free. Repeated requests return the current term.</summary>
    GameResponseBase HireForFree(Player player, FirstBuffRequest request, DateTime now)
    {
        var rules = settings.Get<SettingsBuffsScriptable>().Data;
        var house = BuildingManager.All.FirstOrDefault(house => house.GetConfig(rules).id == request.buffId)
            ?? throw ApiException.NotFound("Nobody like this is for hire");
        if (house.IsHired(player, now))
            return new() { playerBuffs = player.Get<PlayerBuffs>() };
        var free = house.GetConfig(rules).firstTimeFreeOptionConfig;
        ApiException.ThrowUnless(free.isActive && house.WasNeverHired(player) && house.CanHire(player, settings, now),
            "The first hour isn't free any more, or not yet");
        house.Hire(player, CurrencyType.REAL_MONEY, free.durationInMinutes, settings, now);
        return new();
    }
}
