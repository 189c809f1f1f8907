namespace Vantor;

/// <summary>Offers one building to the player: a new one, or the highest of its kind that he keeps in storage.</summary>
public class BuildingButton : Component
{
    public Image icon = null!;

    /// <summary>The level that a new building begins with.</summary>
    public SettingsBuildingScriptable? settingsBuilding;

    AddressableAsset<Picture>? loadedIcon;

    /// <summary>How many of its kind are in storage, and the highest of them.</summary>
    public int amountArchived { get; private set; }

    public BuildingSaveData? lastLevelArchived { get; private set; }

    static PlayerCityData City => Containers.Get<RuntimePlayerCityScriptable>().Data;

    BuildingData Shown => lastLevelArchived?.GetBuildingData() ?? GetSettingBuildingData();

    public void Fill(string settingsBuildingId)
    {
        settingsBuilding = Containers.Get<DatabaseBuildingsScriptable>().GetEntryById(settingsBuildingId);
        GetArchivedData();
        LoadIcon().Forget();
    }

    async Task LoadIcon()
    {
        var loaded = await HelperCity.LoadIcon(Shown.addressableId, icon, loadedIcon);
        if (IsDestroyed)
            loaded.Dispose();
        else
            loadedIcon = loaded;
    }

    protected override void OnDestroyed() => loadedIcon?.Dispose();

    /// <summary>Looks into the storage anew.</summary>
    public void GetArchivedData()
    {
        var kept = City.archivedBuildingsData.FindAll(one => one.buildingConfigId == GetSettingBuildingData().GetBuildingPathId());
        (amountArchived, lastLevelArchived) = (kept.Count, kept.MaxBy(static one => one.level));
    }

    public BuildingData GetSettingBuildingData() => settingsBuilding!.Data;

    public Picture? GetLoadedIcon() => loadedIcon?.GetResult();

    public BuildingType GetBuildingType() => GetSettingBuildingData().buildingType;

    public string GetBuildingLocalizedName() => Shown.GetBuildingLocalizedName();

    public string GetBuildingLocalizedDescription() =>
        lastLevelArchived is null ? GetSettingBuildingData().GetBuildingLocalizedDescriptionConstruction() : Shown.GetBuildingLocalizedDescription();

    /// <summary>How many of its path stand in the city.</summary>
    public int GetAmountByTypeBuilding() => City.GetAmountTypeBuilding(GetBuildingType(), GetSettingBuildingData().GetBuildingPathId());

    public RequirementDataWithString[] GetRequirements() => GetSettingBuildingData().requirementsData;

    public int GetBuildSecondsToBuild() => GetSettingBuildingData().secondsToBuild;

    public CostData[] GetInitialCosts() => Shown.initialCost;

    public CostData[] GetFinalCosts() => Shown.finalCost;

    public LimitsBuildingData[] GetLimits() => GetSettingBuildingData().GetLimitsBuildingData();

    /// <summary>Begins to place the building on the selected lot.</summary>
    public void SendAddBuilding() =>
        Send(new TriggerAddBuilding(Shown.id, lastLevelArchived?.playerBuildingId, GetBuildingType()));

    public void OnClick() => Send(new TriggerInfoBuilding(GetBuildingType(), Object));
}
