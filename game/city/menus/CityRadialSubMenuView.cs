namespace Vantor;

/// <summary>Menu around a building that is finished or damaged. It shows what the player can do there and what the building has earned.</summary>
public partial class CityRadialSubMenuView : CityBuildingMenu
{
    const string REPAIR_TOTAL_CURRENT_INCOME_FORMAT = "{0} {1}/{2}", IncomeSubPage = "COLLECT_VIEW";

    public UIPage radialMenuPage = null!;
    public SceneObject upgradeNotifyObj = null!, enterNotifyObj = null!;

    /// <summary>Background of the buttons for upgrading and entering the building. Hidden if the menu also has buttons for customizing or storing it.</summary>
    public SceneObject buttonLayout = null!;
    public Text buildingNameText = null!, repairCurrentAmount = null!, collectCurrentAmount = null!, collectPerMinute = null!;
    public TimerUI timeToCollect = null!, upgradeTimer = null!;

    readonly Listeners listeners = new();

    /// <summary>
    /// When a popup closes and the building's income or upgrade has become ready meanwhile, this menu closes, so that the next tap on the building collects it.
    /// </summary>
    protected override void OnCreated() => listeners.Add<TriggerClosePopup>(_ =>
    {
        if (selectedBuilding is { } building
            && (building.CanCollect() || building.buildingSaveData?.IsUpgradeInProgress() == true && building.CheckEndDateTime()))
            OnCanCollect();
    }).Add<OnPlayerDataChanged>(_ => upgradeNotifyObj.SetActive(HasUpgradeNotification));

    protected override void OnDestroyed() => listeners.RemoveAll();

    public void Fill()
    {
        if (GameData.City.SelectedBuilding is not { } building)
        {
            Close();
            return;
        }

        selectedBuilding = building;
        SetButtons(building);
        if (HasOnlyEnterButton(building))
        {
            EnterBuilding();
            return;
        }

        Send(new TriggerCameraFocusPosition(building.Object));
        buildingNameText.Content = building.GetNameWithLevel();
        ShowUpgrade(building);
        SetViews(building);
        if (radialMenuPage.isPageEnabled)
            ShowRing(building);
    }

    void SetButtons(BuildingView building)
    {
        var isNormal = building.GetBuildingStatus() == BuildingStatus.NORMAL;
        upgradeButton.SetActive(isNormal && CanUpgrade(building));
        upgradeNotifyObj.SetActive(HasUpgradeNotification);
        SetCustomizeButton(building);
        archiveButton.SetActive(isNormal && CanBeStored(building) && building.GetEndDateTime() is null);
        enterButton.SetActive(isNormal && HelperCity.IsBuildingEnterable(building.GetBuildingType()) && building.IsFeatureBuilding());
        enterNotifyObj.SetActive(building.GetUIBaseBuildingView()?.CheckHasActiveNotificationType(CityNotificationType.NORMAL) ?? false);
        buttonLayout.SetActive(upgradeButton.IsActiveSelf && enterButton.IsActiveSelf && !customizeButton.IsActiveSelf && !archiveButton.IsActiveSelf);
        buttonRing.buttonBackground.SetActive(!buttonLayout.IsActiveSelf && Array.Exists(buttonRing.buttonSlots, static slot => slot.IsActiveSelf));
        repairButton.Object.SetActive(false);
    }

    /// <summary>Shows how long the upgrade still takes.</summary>
    void ShowUpgrade(BuildingView building)
    {
        var isUpgrading = building.buildingSaveData?.IsUpgradeInProgress() == true && !building.CheckEndDateTime();
        upgradeTimer.Object.Parent!.SetActive(isUpgrading);
        if (isUpgrading)
            upgradeTimer.SetTimer(building.GetEndDateTime(), OnCanCollect);
    }

    bool HasOnlyEnterButton(BuildingView building) =>
        enterButton.IsActiveSelf && !archiveButton.IsActiveSelf && !upgradeButton.IsActiveSelf && !customizeButton.IsActiveSelf && !CanBeStored(building);

    // --- damage and income

    void SetViews(BuildingView building)
    {
        Send(new TriggerChangeSubPage(""));
        if (building.GetBuildingStatus() == BuildingStatus.MAINTENANCE)
            SetMaintenance(building).Forget();
        if (building.CanCollect())
        {
            building.UpdateUiBuildingView();
            Close();
        }
        else if (building.GetBuildingStatus() == BuildingStatus.NORMAL && building.HasCollect()
            && building.GetCollectDataStartTime() is not null && !building.CheckCollectEndDateTime())
            OpenCollectView(building);
        else
            timeToCollect.StopTimer();
    }

    void OpenCollectView(BuildingView building)
    {
        if (building.buildingSaveData?.GetIncomeTexts(includeIncomeText: true) is not { } income)
        {
            timeToCollect.StopTimer();
            return;
        }

        collectCurrentAmount.Content = income.currentAmount;
        collectPerMinute.Content = income.collectPerMinute;
        timeToCollect.SetTimer(income.collectEndDateTime, OnCanCollect, income.timeToCollect);
        Send(new TriggerChangeSubPage(IncomeSubPage));
    }

    async Task SetMaintenance(BuildingView building)
    {
        repairButton.Object.SetActive(true);
        if (!FillRepairButton(building))
            return;

        if (building.buildingSaveData is not { } record || record.GetBuildingData()?.CollectType is not { } currency
            || record.GetCapCollectValue() is not { } cap || record.GetCurrentCollectValue() is not { } current)
        {
            timeToCollect.StopTimer();
            return;
        }

        repairCurrentAmount.Content = string.Format(REPAIR_TOTAL_CURRENT_INCOME_FORMAT, HelperConvertAndFormat.GetTextIcon(currency), current, cap);
        await HelperCore.WaitAtLeastOneFrame();
        if (!IsDestroyed && radialMenuPage.isPageEnabled && selectedBuilding == building)
            Send(new TriggerChangeSubPage(MaintenanceSubPage));
    }

    /// <summary>Closes the menu when the building's income or upgrade is ready, unless a popup is open.</summary>
    public void OnCanCollect()
    {
        if (radialMenuPage.isPageEnabled && !GameData.Pages.HasPopupOpen)
            Close();
    }

    // --- buttons

    public void EnterBuilding()
    {
        enterButton.SetActive(false);
        HelperCity.EnterBuilding(GameData.City, GameData.CityAnimation, cameraTime: 0);
    }

    public void EnterUpgrade() => OpenUpgrades(callbackClose: null, previousPage: null);

    /// <summary>Opens the page with details about the building.</summary>
    public void OpenSubMenu() => CityPages.OpenPage(CityPages.BuildingSubMenu);

    public void Close() => ReturnToCity();

    /// <summary>Closes the menu after a tap outside it. If the tap hit another building, opens that building.</summary>
    void HandleCityTap()
    {
        // the back key also closes the menu; there is no touch then, so no other building was tapped
        var next = World.Input.Touches.Count > 0 ? World.Scenes.Find<CitySelectSystem>()?.FindBuildingAt(World.Input.PointerPosition) : null;
        var previous = selectedBuilding;
        Close();
        if (next?.GetPlayerBuildingId() is { } id && next != previous)
            Send(new TriggerOpenBuilding(id));
    }
}
