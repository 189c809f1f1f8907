namespace Vantor;

/// <summary>Offers one building: a new one, or the highest of its kind that the player keeps in storage.</summary>
public class BuildingButton : BaseBuildBuildingButton
{
    const string ARCHIVE_LOCATION_KEY = "archive_building_card";

    public SceneObject objArchiveAmount = null!;
    public Text txtArchiveAmount = null!;
    public CostsGridView costsGridView = null!;

    /// <summary>The level that a new building begins with.</summary>
    public SettingsBuildingScriptable? settingsBuilding;

    /// <summary>How many of its kind are in storage, and the highest of them.</summary>
    public int amountArchived { get; private set; }

    public BuildingSaveData? lastLevelArchived { get; private set; }

    public bool IsFree => amountArchived == 0 && FirstHouse.IsFree(GetBuildingType());

    BuildingData Shown => lastLevelArchived?.GetBuildingData() ?? GetSettingBuildingData();

    public override void Fill(string settingsBuildingId)
    {
        settingsBuilding = Containers.Get<DatabaseBuildingsScriptable>().GetEntryById(settingsBuildingId);
        UpdateVisual();
        UpdateCanPlace(false);
    }

    public override void UpdateVisual()
    {
        GetArchivedData();
        base.UpdateVisual();
        costsGridView.Fill(GetFinalCosts());
        txtPrice.Content = IsFree ? StringTables.Get(Texts.Base, "free").ToUpperInvariant() : PlayerWalletData.GetCostsText(GetInitialCosts(), useSpaceFix: true);
        LoadIcon(Shown.addressableId).Forget();
    }

    protected override void SetCanPlace(bool editNotices)
    {
        GetArchivedData();
        base.SetCanPlace(editNotices);
        var isArchived = amountArchived > 0;
        objArchiveAmount.SetActive(isArchived);
        if (isArchived)
        {
            // what is the player's already can stand again, whatever the limits say
            canPlace = true;
            txtArchiveAmount.Content = TextFormat.Fill(StringTables.Get(Texts.Base, ARCHIVE_LOCATION_KEY), amountArchived);
            txtPrice.Object.SetActive(false);
            txtLockedRequired.Object.SetActive(false);
            ShowLocked();
        }
        costsGridView.Object.SetActive(canPlace && !isArchived);
    }

    /// <summary>Whoever can't pay doesn't lift the card; what comes out of storage costs nothing, nor does the first house.</summary>
    protected override bool CheckItemDrag() => (amountArchived > 0 || IsFree || Player.playerWallet.CheckCosts(GetInitialCosts())) && base.CheckItemDrag();

    /// <summary>Looks into the storage anew.</summary>
    public void GetArchivedData()
    {
        (amountArchived, lastLevelArchived) = (0, null);
        foreach (var kept in City.archivedBuildingsData)
        {
            if (kept.buildingConfigId != GetSettingBuildingData().GetBuildingPathId())
                continue;
            amountArchived++;
            if (lastLevelArchived is null || kept.level > lastLevelArchived.level)
                lastLevelArchived = kept;
        }
    }

    public int GetArchivedAmount() => amountArchived;

    public BuildingData GetSettingBuildingData() => settingsBuilding!.Data;

    public override string GetSettingBuildingId() => GetSettingBuildingData().id;

    public override BuildingType GetBuildingType() => GetSettingBuildingData().buildingType;

    public override GridCell GetBuildingSize() => GetSettingBuildingData().GetSizeBuilding();

    public override string GetBuildingLocalizedName() =>
        Shown.GetBuildingLocalizedName() + (lastLevelArchived is { } kept && Shown.HasMoreThanOneLevel() ? " " + HelperCity.BuildingFormatedLevel(kept.level) : "");

    public override string GetBuildingLocalizedDescription() =>
        lastLevelArchived is null ? GetSettingBuildingData().GetBuildingLocalizedDescriptionConstruction() : Shown.GetBuildingLocalizedDescription();

    public override int GetAmountByTypeBuilding() => City.GetAmountTypeBuilding(GetBuildingType(), GetSettingBuildingData().GetBuildingPathId());

    public override int GetUnlockLevelBuilding() =>
        GetRequirements().FirstOrDefault(static one => one.GetRequirementSubType() == RequirementsType.LEVEL)?.GetIntValue() ?? 0;

    public override RequirementDataWithString[] GetRequirements() => GetSettingBuildingData().requirementsData;

    public override int GetBuildSecondsToBuild() => GetSettingBuildingData().secondsToBuild;

    public override int GetNetworth() => Shown.networth;

    public override CostData[] GetInitialCosts() => Shown.initialCost;

    public override CostData[] GetFinalCosts() => Shown.finalCost;

    public override LimitsBuildingData[] GetLimits() => GetSettingBuildingData().GetLimitsBuildingData();

    public override void SendAddBuilding() => Send(new TriggerAddBuilding(Shown.id, lastLevelArchived?.playerBuildingId, GetBuildingType()));
}
