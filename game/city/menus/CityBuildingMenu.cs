namespace Vantor;

/// <summary>What the menus of a working building have in common: they offer what can be done with the selected one, and leave the doing to others.</summary>
public abstract class CityBuildingMenu : Component
{
    protected const string LOCALIZE_LEVEL_KEY = "level_amount", LOCALIZE_FIX_KEY = "fix_button";

    /// <summary>Sub-pages of both menus.</summary>
    protected const string MaintenanceView = "MAINTENANCE_VIEW";

    public SceneObject upgradeButton = null!, enterButton = null!, customizeButton = null!, customizeNotifyObj = null!, archiveButton = null!;
    public CostButtonUI repairButton = null!;

    /// <summary>The building that the menu was filled for.</summary>
    protected BuildingView? selectedBuilding { get => field.OrNone(); set; }

    protected static PlayerData Player => Containers.Get<RuntimePlayerDataScriptable>().Data;

    protected static CityReferencesData City => Containers.Get<RuntimeCityReferencesScriptable>().Data;

    protected static SelectedSaveBuildingData Selected => Containers.Get<RuntimeSelectedSaveBuildingScriptable>().Data;

    protected static UpgradingBuildingData Upgrading => Containers.Get<RuntimeUpgradingBuildingScriptable>().Data;

    protected static bool HasUpgradeNotification => ScenePages.Has(CityPages.Upgrade) && HelperCity.GetHasUpgradeWithMinorNotification(Selected, Player.playerStatus, Player.playerWallet);

    protected static bool CanUpgrade(BuildingView building) => !Player.isVisitingCity && building.buildingSaveData?.HasNextStep() == true;

    protected static bool IsKeptInStorage(BuildingView building) => building.GetBuildingType() is BuildingType.DECORATION or BuildingType.RENT_HOUSE;

    /// <summary>Only models that can wear skins, and only when there are any for their kind and a page to choose them.</summary>
    protected void SetCustomizeButton(BuildingView building)
    {
        var canCustomize = Enum.TryParse<SkinType>(building.GetBuildingType().ToString(), out var type) && ScenePages.Has(CityPages.Skins) && building.modelComponent?.customizationModelComponent is not null
            && Containers.Get<SettingsSkinsScriptable>().Data.GetSkinsByType(type, Player.playerSkins).Count > 0;
        customizeButton.SetActive(canCustomize);
        customizeNotifyObj.SetActive(canCustomize && NotificationHelper.CheckHasSkinNotification(type));
    }

    /// <summary>Prices the damage of a building; without any damage on record the button stays as it is.</summary>
    protected bool FillRepairButton(BuildingView building)
    {
        if (Player.playerCityMaintenance.GetBuildingActiveMaintenance(building.GetPlayerBuildingId() ?? "") is not { } damage)
            return false;
        repairButton.FillCheckCostsButton(RepairBuildingMaintenance, StringTables.Get(Texts.VisitAndMaintenance, LOCALIZE_FIX_KEY),
            Containers.Get<SettingsCityMaintenanceScriptable>().Data.GetCostById(damage.costReward));
        return true;
    }

    public void RepairBuildingMaintenance()
    {
        if (selectedBuilding is { } building)
            Send(new TriggerRepairBuildingMaintenance(building));
    }

    /// <summary>What has worn out since the menu opened has to be mended first.</summary>
    public virtual void ArchiveBuilding() => CityPages.OpenPopup(selectedBuilding?.GetBuildingStatus() == BuildingStatus.NORMAL ? CityPages.ArchiveWarning : CityPages.CannotDestroy);

    public void EnterCustomize() => CityPages.Open(CityPages.Skins);

    /// <summary>Opens the upgrades of the selected building over an empty city. As long as the game has none, it says so and answers false.</summary>
    /// <param name="callbackClose">Runs when they close.</param>
    protected static bool OpenUpgrades(Action? callbackClose, string? previousPage)
    {
        var hasUpgrades = ScenePages.Has(CityPages.Upgrade);
        if (hasUpgrades)
        {
            Send(new TriggerChangePage(CityPages.BuildingUpgrade));
            Upgrading.SetSelectedSaveBuilding(Selected.buildingSaveData, callbackClose, previousPage);
        }
        CityPages.OpenPopup(CityPages.Upgrade);
        return hasUpgrades;
    }

    protected static void ReturnToCity()
    {
        City.ResetSelectedBuilding(null, editCityStatus: true);
        HelperCity.ReturnCameraToCity();
        Send(new TriggerChangePage(CityPages.Main));
    }
}
