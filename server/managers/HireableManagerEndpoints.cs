namespace Vantor.Server;

/// <summary>Handles requests under "buffs/", for hiring managers. A manager speeds up the work in a building for a limited time.</summary>
public sealed class HireableManagerEndpoints : FeatureEndpoints
{
    readonly Settings settings;

    public HireableManagerEndpoints(Settings settings)
    {
        this.settings = settings;
        MapPost<HireFreeManagerRequest>(EndpointType.PostBuffsFirstBuff, HireForFree);
    }

    public override void UpdateBeforeEachRequest(Player player, DateTime now)
    {
        foreach (var manager in HireableManager.AllManagers)
        {
            manager.EnsureManagerDataExists(player);
            manager.AppendUnusedTime(player, now);
        }
    }

    /// <summary>Hires the first manager of a building for free. If the manager is already hired, only returns the hired managers.</summary>
    GameResponseBase HireForFree(Player player, HireFreeManagerRequest request, DateTime now)
    {
        var rules = settings.Get<SettingsBuffsScriptable>().Data;
        var manager = HireableManager.AllManagers.FirstOrDefault(candidate => candidate.GetManagerConfig(rules).id == request.buffId)
            ?? throw ApiException.NotFound("Nobody like this is for hire");

        // unchanged data isn't added to the response automatically
        if (manager.IsHired(player, now))
            return new() { playerBuffs = player.Get<PlayerBuffs>() };

        var freeOption = manager.GetManagerConfig(rules).firstTimeFreeOptionConfig;
        var isFree = freeOption.isActive && manager.WasNeverHired(player);
        ApiException.ThrowUnless(isFree && manager.CanHire(player, settings, now), "The first hour isn't free any more, or not yet");

        // counts as paid with money, because the manager's discount depends on the currency
        manager.HireManager(player, CurrencyType.REAL_MONEY, freeOption.durationInMinutes, settings, now);
        return new();
    }
}
