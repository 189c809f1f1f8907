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

    /// <summary>Returns whether the building has a page inside.</summary>
    protected static bool CanBeEntered(BuildingView building) =>
        HelperCity.IsBuildingEnterable(building.GetBuildingType()) && building.IsFeatureBuilding();

    /// <summary>Shows the button for skins if the building's model supports skins and the player can choose at least one.</summary>
    protected void SetCustomizeButton(BuildingView building)
    {
        // a type of skin has the same name as the type of building for which it is made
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

    /// <summary>
    /// Opens the part about the damage one frame later, unless the player has closed the menu or selected another building by then.
    /// </summary>
    protected async Task OpenMaintenanceSubPage(UIPage menuPage, BuildingView building)
    {
        await HelperCore.WaitAtLeastOneFrame();
        if (!IsDestroyed && menuPage.isPageEnabled && selectedBuilding == building)
            Send(new TriggerChangeSubPage(MaintenanceSubPage));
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

    /// <summary>Opens the upgrade popup for the selected building. If the game has no such popup, says "coming soon".</summary>
    /// <param name="callbackClose">Closes the page from which the player opened the popup. Not called if the player returns there.</param>
    /// <param name="previousPage">Page to which the player returns from the popup; null to stay in the city.</param>
    protected static void OpenUpgrades(Action? callbackClose, string? previousPage)
    {
        if (!ScenePages.HasPage(CityPages.UpgradePopup))
        {
            CityPages.OpenPopup(ComingSoonPopup.PageName);
            return;
        }

        // hides all pages, so that the popup lies directly over the city
        Send(new TriggerChangePage(CityPages.UpgradeBackground));
        GameData.UpgradingBuilding.SetSelectedSaveBuilding(GameData.SelectedBuilding.buildingSaveData, callbackClose, previousPage);
        CityPages.OpenPopup(CityPages.UpgradePopup);
    }

    protected static void ReturnToCity()
    {
        GameData.City.DeselectBuilding();
        HelperCity.ReturnCameraToCity();
        Send(new TriggerChangePage(CityPages.Main));
    }
}
