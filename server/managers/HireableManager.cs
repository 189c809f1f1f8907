namespace Vantor.Server;

/// <summary>The manager of one type of building, whom the player can hire for a limited time. Derived classes are found by reflection.</summary>
public abstract class HireableManager
{
    public static readonly IReadOnlyList<HireableManager> AllManagers = ImplementationFinder.CreateAll<HireableManager>();

    public abstract BaseManagerConfig GetManagerConfig(SettingsBuffsData buffSettings);

    protected abstract bool ManagesBuilding(BuildingSaveData building);

    /// <summary>Returns the data of this building's manager; null if the player has none yet.</summary>
    protected abstract BaseManagerSaveData? FindSaveData(PlayerBuffs buffs, string playerBuildingId);

    protected abstract BaseManagerSaveData AddSaveData(PlayerBuffs buffs, string playerBuildingId);

    /// <summary>Shortens the waits that are already running in the building. Called when a manager is hired.</summary>
    protected abstract void ShortenWaits(Player player, ManagerDiscount manager, Settings settings, DateTime now);

    BuildingSaveData? FindBuilding(Player player) => player.GetReadOnly<PlayerCityData>().buildingsData.Find(ManagesBuilding);

    /// <summary>Adds the data of the manager before the player hires one, because the client only notices changes in data that it already has.</summary>
    public void EnsureManagerDataExists(Player player)
    {
        var building = FindBuilding(player);
        if (building is null)
            return;

        var hasData = FindSaveData(player.GetReadOnly<PlayerBuffs>(), building.playerBuildingId) is not null;
        if (!hasData)
            AddSaveData(player.Get<PlayerBuffs>(), building.playerBuildingId);
    }

    /// <summary>Extends the manager's current term by the unused time of the previous one.
    /// There is unused time if the previous term only seemed to have ended, because the system clock was ahead.</summary>
    public void AppendUnusedTime(Player player, DateTime now)
    {
        var building = FindBuilding(player);
        var manager = building is null ? null : FindSaveData(player.GetReadOnly<PlayerBuffs>(), building.playerBuildingId);
        var unusedTime = manager?.lastEnd - now;
        if (manager is not null && unusedTime > TimeSpan.Zero)
        {
            player.MarkAsChanged<PlayerBuffs>();
            manager.expirationDate += unusedTime;
            manager.lastEnd = null;
        }
    }

    /// <summary>Returns the data of the player's manager; null if the player doesn't have the building.</summary>
    BaseManagerSaveData? FindManager(Player player)
    {
        var building = FindBuilding(player);
        return building is null ? null : FindSaveData(player.Get<PlayerBuffs>(), building.playerBuildingId);
    }

    /// <summary>Returns by how much the manager shortens waits now. Without a hired manager, the discount is 0.</summary>
    public ManagerDiscount GetDiscountFromManager(Player player, Settings settings, DateTime now)
    {
        var manager = FindManager(player);
        if (manager is null)
            return default;

        return ManagerDiscount.Calculate(manager, GetManagerConfig(GetRules(settings)), settings.Get<SettingsIAPStoreScriptable>().Data.storeData, now);
    }

    public bool IsHired(Player player, DateTime now) => FindManager(player)?.IsActiveAt(now) == true;

    /// <summary>Returns whether the player can hire a manager now: the building can be used, the player meets the requirements, and no manager is hired
    /// yet.</summary>
    public bool CanHire(Player player, Settings settings, DateTime now)
    {
        var hasUsableBuilding = FindBuilding(player)?.IsUsable() == true;
        return hasUsableBuilding && !IsHired(player, now) && player.Status.CheckRequirements(GetManagerConfig(GetRules(settings)).showWhen);
    }

    /// <summary>Returns whether the player has the building, but has never hired a manager for it.</summary>
    public bool WasNeverHired(Player player) => FindManager(player)?.hasBoughtCounter == 0;

    /// <summary>Hires a manager. If the payment arrives late and a manager is already hired, extends the current term.</summary>
    public void HireManager(Player player, CurrencyType paidWith, int minutes, Settings settings, DateTime now)
    {
        var manager = FindManager(player);
        if (manager is null)
            return;

        manager.costType = paidWith;
        manager.hasBoughtCounter++;

        var isAlreadyHired = manager.IsActiveAt(now);
        if (isAlreadyHired)
        {
            manager.expirationDate = manager.expirationDate!.Value.AddMinutes(minutes);
            return;
        }

        // if the system clock is ahead, the previous term only seems to be over; its unused time is added later
        manager.lastEnd = manager.expirationDate;

        manager.hiredOn = now;
        manager.expirationDate = now.AddMinutes(minutes);
        ShortenWaits(player, GetDiscountFromManager(player, settings, now), settings, now);
    }

    static SettingsBuffsData GetRules(Settings settings) => settings.Get<SettingsBuffsScriptable>().Data;
}
