namespace Vantor.Server;

/// <summary>A house for which a manager can be hired. Each is found by itself.</summary>
public abstract class ManagedHouse
{
    public static readonly IReadOnlyList<ManagedHouse> All = Kinds.Make<ManagedHouse>();

    public abstract BaseManagerConfig OfferIn(SettingsBuffsData rules);

    protected abstract bool IsIn(BuildingSaveData building);

    /// <summary>The manager of the player's house; none while there is no record of him.</summary>
    protected abstract BaseManagerSaveData? FindIn(PlayerBuffs buffs, string playerBuildingId);

    protected abstract BaseManagerSaveData BeginIn(PlayerBuffs buffs, string playerBuildingId);

    /// <summary>Waits that run there when he comes end sooner.</summary>
    protected abstract void Hurry(Player player, ManagerDiscount manager, Settings settings, DateTime now);

    BuildingSaveData? FindBuilding(Player player) => player.Look<PlayerCityData>().buildingsData.Find(IsIn);

    /// <summary>The game must know him before he is hired: it looks for changes of what it knows.</summary>
    public void Introduce(Player player, DateTime now)
    {
        if (FindBuilding(player) is not { } building)
            return;
        var known = FindIn(player.Look<PlayerBuffs>(), building.playerBuildingId);
        if (known is null)
            BeginIn(player.Get<PlayerBuffs>(), building.playerBuildingId);
        else if (known.lastEnd > now)
            GoOn(FindManager(player)!, now);
    }

    /// <summary>The clock was ahead when he was hired anew: what he still had to serve follows.</summary>
    static void GoOn(BaseManagerSaveData manager, DateTime now)
    {
        manager.expirationDate += manager.lastEnd - now;
        manager.lastEnd = null;
    }

    BaseManagerSaveData? FindManager(Player player) => FindBuilding(player) is { } building ? FindIn(player.Get<PlayerBuffs>(), building.playerBuildingId) : null;

    public ManagerDiscount GetDiscount(Player player, Settings settings, DateTime now) => FindManager(player) is { } manager
        ? ManagerDiscount.Of(manager, OfferIn(RulesOf(settings)), settings.Get<SettingsIAPStoreScriptable>().Data.storeData, now)
        : default;

    public bool HasManager(Player player, DateTime now) => FindManager(player)?.IsActiveAt(now) == true;

    /// <summary>The house is at work, the player has come far enough, and nobody manages it.</summary>
    public bool IsVacant(Player player, Settings settings, DateTime now) =>
        FindBuilding(player)?.IsAtWork() == true && !HasManager(player, now) && player.Status.CheckRequirements(OfferIn(RulesOf(settings)).showWhen);

    /// <summary>Nobody was ever hired.</summary>
    public bool IsFirst(Player player) => FindManager(player) is { hasBoughtCounter: 0 };

    /// <summary>Who is hired while another one works, since his payment was late, stays after him.</summary>
    public void Hire(Player player, CurrencyType paidWith, int minutes, Settings settings, DateTime now)
    {
        if (FindManager(player) is not { } manager)
            return;
        var isNew = !manager.IsActiveAt(now);
        if (isNew)
            (manager.hiredOn, manager.lastEnd) = (now, manager.expirationDate);
        manager.expirationDate = (isNew ? now : manager.expirationDate!.Value).AddMinutes(minutes);
        manager.costType = paidWith;
        manager.hasBoughtCounter++;
        if (isNew)
            Hurry(player, GetDiscount(player, settings, now), settings, now);
    }

    static SettingsBuffsData RulesOf(Settings settings) => settings.Get<SettingsBuffsScriptable>().Data;
}
