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
    protected override void OnCreated() => listeners
        .Add<TriggerClosePopup>(_ =>
        {
            if (selectedBuilding?.CanCollect() == true || IsUpgradeReady(selectedBuilding))
                OnCanCollect();
        })
        .Add<OnPlayerDataChanged>(_ => upgradeNotifyObj.SetActive(HasUpgradeNotification));

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Shows what the player can do with the selected building. If that is only to enter it, enters it at once.</summary>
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

        // decorations are small, so that the menu would cover them without the closer view
        building.FocusCityCamera(zoomEffect: building.GetBuildingType() == BuildingType.DECORATION);
        buildingNameText.Content = building.GetNameWithLevel();
        ShowUpgrade(building);
        SetViews(building);
        ShowIncomeOrClose(building);

        var isMenuStillOpen = radialMenuPage.isPageEnabled;
        if (isMenuStillOpen)
            ShowRing(building);
    }

    /// <summary>Shows the buttons that the building offers now. The repair button follows later, if the building is damaged.</summary>
    void SetButtons(BuildingView building)
    {
        var isIntact = building.GetBuildingStatus() == BuildingStatus.NORMAL;
        upgradeButton.SetActive(isIntact && CanUpgrade(building));
        upgradeNotifyObj.SetActive(HasUpgradeNotification);
        SetCustomizeButton(building);

        // a building can't be stored while it is being built or upgraded
        var isInProgress = building.GetEndDateTime() is not null;
        archiveButton.SetActive(isIntact && CanBeStored(building) && !isInProgress);

        enterButton.SetActive(isIntact && CanBeEntered(building));
        // the button has a badge if the sign above the building has one
        var hasBadge = building.GetUIBaseBuildingView()?.CheckHasActiveNotificationType(CityNotificationType.NORMAL) ?? false;
        enterNotifyObj.SetActive(hasBadge);

        repairButton.Object.SetActive(false);
        ShowButtonBackground();
    }

    /// <summary>Shows the small background if there are only buttons to enter and to upgrade, and otherwise the wide one.</summary>
    void ShowButtonBackground()
    {
        var hasOtherButtons = customizeButton.IsActiveSelf || archiveButton.IsActiveSelf;
        var hasTwoMainButtons = upgradeButton.IsActiveSelf && enterButton.IsActiveSelf && !hasOtherButtons;
        var hasButtons = Array.Exists(buttonRing.buttonSlots, static slot => slot.IsActiveSelf);
        buttonLayout.SetActive(hasTwoMainButtons);
        buttonRing.buttonBackground.SetActive(hasButtons && !hasTwoMainButtons);
    }

    /// <summary>Shows how long the upgrade still takes.</summary>
    void ShowUpgrade(BuildingView building)
    {
        var isUpgrading = IsUpgradeInProgress(building) && !building.CheckEndDateTime();
        upgradeTimer.Object.Parent!.SetActive(isUpgrading);
        if (isUpgrading)
            // OnCanCollect closes the menu when the upgrade is ready
            upgradeTimer.SetTimer(building.GetEndDateTime(), OnCanCollect);
    }

    static bool IsUpgradeInProgress(BuildingView building) => building.buildingSaveData?.IsUpgradeInProgress() == true;

    static bool IsUpgradeReady(BuildingView? building) => building is not null && IsUpgradeInProgress(building) && building.CheckEndDateTime();

    bool HasOnlyEnterButton(BuildingView building)
    {
        var hasOtherButtons = archiveButton.IsActiveSelf || upgradeButton.IsActiveSelf || customizeButton.IsActiveSelf;
        return enterButton.IsActiveSelf && !hasOtherButtons && !CanBeStored(building);
    }

    // --- damage and income

    /// <summary>Hides the parts of the menu about damage and income. If the building is damaged, then shows the part about the damage.</summary>
    void SetViews(BuildingView building)
    {
        Send(new TriggerChangeSubPage(""));
        var isDamaged = building.GetBuildingStatus() == BuildingStatus.MAINTENANCE;
        if (isDamaged)
            ShowDamage(building).Forget();
    }

    /// <summary>Shows the building's growing income. If the income is ready, closes the menu instead, so that the next tap collects it.</summary>
    void ShowIncomeOrClose(BuildingView building)
    {
        var isIncomeReady = building.CanCollect();
        if (isIncomeReady)
        {
            // shows the sign above the building again
            building.UpdateUiBuildingView();
            Close();
        }
        else if (IsIncomeGrowing(building))
            ShowGrowingIncome(building);
        else
            ClearIncomeTimer();
    }

    /// <summary>Ends the countdown to the next income, because the building produces none now.</summary>
    void ClearIncomeTimer() => timeToCollect.StopTimer();

    static bool IsIncomeGrowing(BuildingView building)
    {
        var isIntact = building.GetBuildingStatus() == BuildingStatus.NORMAL;
        var hasIncome = building.HasCollect() && building.GetCollectDataStartTime() is not null;
        return isIntact && hasIncome && !building.CheckCollectEndDateTime();
    }

    /// <summary>Shows how much income the building has produced, and when it can be collected.</summary>
    void ShowGrowingIncome(BuildingView building)
    {
        var income = building.buildingSaveData?.GetIncomeTexts(includeIncomeText: true);
        if (income is null)
        {
            ClearIncomeTimer();
            return;
        }

        collectCurrentAmount.Content = income.currentAmount;
        collectPerMinute.Content = income.collectPerMinute;
        timeToCollect.SetTimer(income.collectEndDateTime, OnCanCollect, income.timeToCollect);

        // opens the part of the menu that contains these texts
        Send(new TriggerChangeSubPage(IncomeSubPage));
    }

    /// <summary>Shows the price of the repair, and the income that the damaged building has produced so far.</summary>
    async Task ShowDamage(BuildingView building)
    {
        repairButton.Object.SetActive(true);
        var hasPrice = FillRepairButton(building);
        if (!hasPrice)
            return;

        var incomeText = GetProducedIncomeText(building.buildingSaveData);
        if (incomeText is null)
        {
            ClearIncomeTimer();
            return;
        }

        repairCurrentAmount.Content = incomeText;
        await OpenMaintenanceSubPage(radialMenuPage, building);
    }

    /// <summary>Returns a text with the income that a building has produced so far, and its maximum. Null if the building has no income.</summary>
    static string? GetProducedIncomeText(BuildingSaveData? building)
    {
        var currency = building?.GetBuildingData()?.CollectType;
        var maxAmount = building?.GetCapCollectValue();
        var currentAmount = building?.GetCurrentCollectValue();
        if (currency is null || maxAmount is null || currentAmount is null)
            return null;

        // the currency's icon, followed by a text such as "120/500"
        var icon = HelperConvertAndFormat.GetTextIcon(currency.Value);
        return string.Format(REPAIR_TOTAL_CURRENT_INCOME_FORMAT, icon, currentAmount, maxAmount);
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
        HelperCity.EnterBuilding(GameData.City, GameData.CityAnimation);
    }

    public void EnterUpgrade() => OpenUpgrades(callbackClose: null, previousPage: null);

    /// <summary>Opens the page with details about the building.</summary>
    public void OpenSubMenu() => CityPages.OpenPage(CityPages.BuildingSubMenu);

    public void Close() => ReturnToCity();

    /// <summary>Closes the menu after a tap outside it. If the tap hit another building, opens that building.</summary>
    void HandleCityTap()
    {
        // the back key also closes the menu, but without a touch
        var isTap = World.Input.Touches.Count > 0;
        var tappedBuilding = isTap ? World.Scenes.Find<CitySelectSystem>()?.FindBuildingAt(World.Input.PointerPosition) : null;
        var otherBuilding = tappedBuilding == selectedBuilding ? null : tappedBuilding;
        Close();

        if (otherBuilding?.GetPlayerBuildingId() is { } otherBuildingId)
            Send(new TriggerOpenBuilding(otherBuildingId));
    }
}
