namespace Vantor;

/// <summary>
/// Base of the menus for a finished building. They show what the player can do with the selected building and send the commands to other systems.
/// </summary>
public abstract class CityBuildingMenu : Component
{
    protected const string LOCALIZE_LEVEL_KEY = "level_amount", LOCALIZE_FIX_KEY = "fix_button";

    /// <summary>Name of the part of the menu that is shown only for a damaged building.</summary>
    protected const string MaintenanceSubPage = "MAINTENANCE_VIEW";

    public SceneObject upgradeButton = null!, enterButton = null!, customizeButton = null!, customizeNotifyObj = null!, archiveButton = null!;
    public CostButtonUI repairButton = null!;

    /// <summary>The building that the menu currently shows.</summary>
    protected BuildingView? selectedBuilding { get => field.NullIfDestroyed(); set; }

    protected static bool HasUpgradeNotification =>
        ScenePages.HasPage(CityPages.UpgradePopup)
        && HelperCity.GetHasUpgradeWithMinorNotification(GameData.SelectedBuilding, GameData.PlayerStatus, GameData.Wallet);

    protected static bool CanUpgrade(BuildingView building) => !GameData.Player.isVisitingCity && building.buildingSaveData?.HasNextUpgrade() == true;

    protected static bool CanBeStored(BuildingView building) => building.GetBuildingType() is BuildingType.DECORATION or BuildingType.RENT_HOUSE;

    /// <summary>Shows the button for skins if the building's model supports skins and the player can choose at least one.</summary>
    protected void SetCustomizeButton(BuildingView building)
    {
        // the types of skins have the same names as the types of buildings
        var isSkinnableType = Enum.TryParse<SkinType>(building.GetBuildingType().ToString(), out var skinType);
        var hasSkinPage = ScenePages.HasPage(CityPages.BuildingSkins);
        var isSkinnableModel = building.modelComponent?.customizationModelComponent is not null;
        var canCustomize = isSkinnableType && hasSkinPage && isSkinnableModel && HasSkins(skinType);
        customizeButton.SetActive(canCustomize);
        customizeNotifyObj.SetActive(canCustomize && NotificationHelper.CheckHasSkinNotification(skinType));
    }

    static bool HasSkins(SkinType type) => GameData.Get<SettingsSkinsScriptable>().Data.GetSkinsByType(type, GameData.Player.playerSkins).Count > 0;

    /// <summary>Shows the price of the building's repair. Returns false and leaves the button as it is if no damage is recorded.</summary>
    protected bool FillRepairButton(BuildingView building)
    {
        var damage = GameData.Player.playerCityMaintenance.GetBuildingActiveMaintenance(building.GetPlayerBuildingId() ?? "");
        if (damage is null)
            return false;

        var label = StringTables.Get(TextTables.VisitAndMaintenance, LOCALIZE_FIX_KEY);
        var price = GameData.Get<SettingsCityMaintenanceScriptable>().Data.GetCostById(damage.costReward);
        repairButton.FillCheckCostsButton(RepairBuildingMaintenance, label, price);
        return true;
    }

    public void RepairBuildingMaintenance()
    {
        if (selectedBuilding is { } building)
            Send(new TriggerRepairBuildingMaintenance(building));
    }

    /// <summary>Asks whether to move the building into the storage. If the building is damaged, a popup says instead that it can't be removed.</summary>
    public virtual void ArchiveBuilding()
    {
        var isIntact = selectedBuilding?.GetBuildingStatus() == BuildingStatus.NORMAL;
        CityPages.OpenPopup(isIntact ? CityPages.ArchiveWarning : CityPages.CannotDestroyPopup);
    }

    public void EnterCustomize() => CityPages.OpenPage(CityPages.BuildingSkins);

    /// <summary>Opens the upgrade page of the selected building. Returns false if the game has no such page.</summary>
    /// <param name="callbackClose">Closes the page from which the player opened the upgrade page. Not called if the player returns there.</param>
    protected static bool OpenUpgrades(Action? callbackClose, string? previousPage)
    {
        var hasUpgrades = ScenePages.HasPage(CityPages.UpgradePopup);
        if (hasUpgrades)
        {
            Send(new TriggerChangePage(CityPages.UpgradeBackground));
            GameData.UpgradingBuilding.SetSelectedSaveBuilding(GameData.SelectedBuilding.buildingSaveData, callbackClose, previousPage);
        }

        // without this page, the popup "coming soon" opens instead
        CityPages.OpenPopup(CityPages.UpgradePopup);
        return hasUpgrades;
    }

    protected static void ReturnToCity()
    {
        GameData.City.DeselectBuilding();
        HelperCity.ReturnCameraToCity();
        Send(new TriggerChangePage(CityPages.Main));
    }
}
