namespace Vantor;

/// <summary>
/// Card in the build menu for one kind of building. If the player has stored such buildings, it offers the one with the highest level instead of a new one.
/// </summary>
public class BuildingButton : BaseBuildBuildingButton
{
    const string ARCHIVE_LOCATION_KEY = "archive_building_card";

    public SceneObject objArchiveAmount = null!;
    public Text txtArchiveAmount = null!;
    public CostsGridView costsGridView = null!;

    /// <summary>Settings of the building's first level.</summary>
    public SettingsBuildingScriptable? settingsBuilding;

    /// <summary>Number of buildings of this kind that the player has in storage.</summary>
    public int amountArchived { get; private set; }

    /// <summary>The building with the highest level among those of this kind that the player has put into storage; null if there are none.</summary>
    public BuildingSaveData? lastLevelArchived { get; private set; }

    public bool IsFree => amountArchived == 0 && FreeFirstHouseRules.IsNextPurchaseFree(GetBuildingType());

    /// <summary>Level of the building that the card offers: the highest stored one, or the first level of a new building.</summary>
    BuildingData ShownLevel => lastLevelArchived?.GetBuildingData() ?? GetSettingBuildingData();

    public override void Fill(string settingsBuildingId)
    {
        settingsBuilding = GameData.Get<DatabaseBuildingsScriptable>().GetEntryById(settingsBuildingId);
        UpdateVisual();
        UpdateCanPlace(editNotices: false);
    }

    /// <summary>Shows the building's name and picture, the price of placing it, and below it the costs of completing its construction.</summary>
    public override void UpdateVisual()
    {
        UpdateStoredBuildings();
        base.UpdateVisual();
        costsGridView.Fill(GetFinalCosts());
        txtPrice.Content = IsFree
            ? StringTables.Get(TextTables.Common, "free").ToUpperInvariant()
            : PlayerWalletData.GetCostsText(GetInitialCosts(), useSpaceFix: true);
        LoadIcon(ShownLevel.addressableId).Forget();
    }

    /// <summary>Shows whether a new building can be placed, or how many are in the storage.</summary>
    protected override void SetCanPlace(bool isCardVisible)
    {
        UpdateStoredBuildings();
        base.SetCanPlace(isCardVisible);

        // a building from the storage is offered instead of a new one
        var hasStoredBuilding = amountArchived > 0;
        objArchiveAmount.SetActive(hasStoredBuilding);
        if (hasStoredBuilding)
            OfferStoredBuilding();
        costsGridView.Object.SetActive(canPlace && !hasStoredBuilding);
    }

    /// <summary>Shows how many buildings are in the storage. They can always be placed again, whatever the limits are.</summary>
    void OfferStoredBuilding()
    {
        canPlace = true;
        txtArchiveAmount.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Common, ARCHIVE_LOCATION_KEY), amountArchived);
        txtPrice.Object.SetActive(false);
        txtLockedRequired.Object.SetActive(false);
        UpdateLockedStyle();
    }

    /// <summary>
    /// Returns whether the card can be dragged. The player must be able to pay, unless the building comes from the storage or is the free first house.
    /// </summary>
    protected override bool CheckItemDrag()
    {
        var canPay = amountArchived > 0 || IsFree || GameData.Wallet.CheckCosts(GetInitialCosts());
        return canPay && base.CheckItemDrag();
    }

    void UpdateStoredBuildings() => GetArchivedData();

    /// <summary>Updates the number of stored buildings of this kind, and which of them has the highest level.</summary>
    public void GetArchivedData()
    {
        amountArchived = 0;
        lastLevelArchived = null;
        foreach (var storedBuilding in GameData.PlayerCity.archivedBuildingsData)
        {
            var isSameKind = storedBuilding.buildingConfigId == GetSettingBuildingData().GetBuildingPathId();
            if (!isSameKind)
                continue;

            amountArchived++;
            if (lastLevelArchived is null || storedBuilding.level > lastLevelArchived.level)
                lastLevelArchived = storedBuilding;
        }
    }

    public int GetArchivedAmount() => amountArchived;

    public BuildingData GetSettingBuildingData() => settingsBuilding!.Data;

    public override string GetSettingBuildingId() => GetSettingBuildingData().id;

    public override BuildingType GetBuildingType() => GetSettingBuildingData().buildingType;

    public override GridCell GetBuildingSize() => GetSettingBuildingData().GetSizeBuilding();

    /// <summary>Returns the building's name. For a building from the storage, its level follows if it can have several levels.</summary>
    public override string GetBuildingLocalizedName()
    {
        var name = ShownLevel.GetBuildingLocalizedName();
        if (lastLevelArchived is null || !ShownLevel.HasMoreThanOneLevel())
            return name;
        return $"{name} {HelperCity.BuildingFormatedLevel(lastLevelArchived.level)}";
    }

    public override string GetBuildingLocalizedDescription() =>
        lastLevelArchived is null ? GetSettingBuildingData().GetBuildingLocalizedDescriptionConstruction() : ShownLevel.GetBuildingLocalizedDescription();

    public override int GetAmountByTypeBuilding() => GameData.PlayerCity.GetAmountTypeBuilding(GetBuildingType(), GetSettingBuildingData().GetBuildingPathId());

    public override int GetUnlockLevelBuilding()
    {
        var requiredLevel = Array.Find(GetRequirements(), static requirement => requirement.GetRequirementSubType() == RequirementsType.LEVEL);
        return requiredLevel?.GetIntValue() ?? 0;
    }

    public override RequirementDataWithString[] GetRequirements() => GetSettingBuildingData().requirementsData;

    public override int GetBuildSecondsToBuild() => GetSettingBuildingData().secondsToBuild;

    public override int GetNetworth() => ShownLevel.networth;

    public override CostData[] GetInitialCosts() => ShownLevel.initialCost;

    public override CostData[] GetFinalCosts() => ShownLevel.finalCost;

    public override LimitsBuildingData[] GetLimits() => GetSettingBuildingData().GetLimitsBuildingData();

    public override void SendAddBuilding() => Send(new TriggerAddBuilding(ShownLevel.id, lastLevelArchived?.playerBuildingId, GetBuildingType()));
}
