namespace Vantor;

/// <summary>The sign above a building, which shows what the building needs.</summary>
public partial class UIBuildingView : Component
{
    public const string NORMAL_BUILDING_VIEW_FORMAT = "{0}NormalBuildingView";

    /// <summary>Position of the notification badge while the building also shows the icon of its income.</summary>
    static readonly Vector2 besideIncome = new(-30, 0);

    /// <summary>Position of the notification badge while the building also shows a countdown.</summary>
    static readonly Vector2 aboveCountdown = new(0, 40);

    /// <summary>Types of buildings that never show notification badges.</summary>
    public static readonly HashSet<BuildingType> notShowNormalBuildingViewTypes = [BuildingType.DECORATION, BuildingType.RENT_HOUSE];

    public BuildingView buildingView = null!;

    BaseTransition? badgePanel;
    BuildingNotificationsTriggerComponent? badge;
    bool isNextRepair, isLoadingBadgePanel, showsRepairPin, isIncomeShown, isSignShown;

    /// <summary>The version of the player's data for which the sign was last updated.</summary>
    int knownPlayerDataVersion;

    /// <summary>The time from which the player can collect the building's income.</summary>
    DateTime? nextCollectTime;

    /// <summary>The time at which the player last collected the income.</summary>
    DateTime? lastCollectTime;

    /// <summary>The building's state for which the sign was last updated.</summary>
    BuildingStatus shownStatus;

    /// <summary>Whether the building needs the player's attention.</summary>
    public bool hasNotification { get; private set; }

    static bool IsVisiting => GameData.Player.isVisitingCity;

    BuildingStatus Status => buildingView.GetBuildingStatus();

    protected override void OnDestroyed() => LargeBadgeSelector.Find(World)?.RemoveRepairPrice(this);

    protected override void OnStarted()
    {
        LoadBadgePanel().Forget();
        if (buildingView.GetSettingBuildingPath() is not { } path)
            return;

        var missionLocation = HelperCore.BuildingTypeToMissionLocation(path);
        if (missionLocation != MissionNotificationLocation.NONE)
            AddMissionNotification(missionLocation);
    }

    public BuildingView GetBuildingView() => buildingView;

    public void OnTapBuilding() => buildingView.OnTapBuilding();

    /// <summary>Returns whether a notification of this type is active in the building.</summary>
    public bool CheckHasActiveNotificationType(CityNotificationType notificationType) =>
        badge?.CheckHasActiveNotificationType(notificationType) ?? false;

    /// <summary>Sets whether the building needs the player's attention. The portrait of a mission then moves aside.</summary>
    public void SetHasNotication(bool hasNotification)
    {
        if (this.hasNotification == hasNotification)
            return;

        this.hasNotification = hasNotification;
        PlaceMissionPortrait();
    }

    /// <summary>Shows or hides the building's sign. A visible sign shows what the building's current state requires.</summary>
    public void ShowUIView(bool show)
    {
        isSignShown = show;
        if (show)
            SetState();
        else
            ShowSign(false);
    }

    public void ForceSetState() => ShowUIView(true);

    /// <summary>Updates the whole sign. Called when the sign becomes visible and when the building's state has changed.</summary>
    protected virtual void SetState()
    {
        if (IsVisiting && Status != BuildingStatus.NORMAL)
        {
            ShowSign(false);
            return;
        }

        ResetSign();
        knownPlayerDataVersion = FloatingSignCanvas.PlayerDataVersion;
        switch (Status)
        {
            case BuildingStatus.BROKEN:
                ShowBrokenState();
                break;
            case BuildingStatus.BUILDING:
                SetStartBuildStatus();
                break;
            case BuildingStatus.NORMAL:
                ShowNormalState();
                break;
            case BuildingStatus.MAINTENANCE:
                SetStartMaintenanceStatus();
                break;
        }

        shownStatus = Status;
    }

    /// <summary>Hides all parts of the building's sign.</summary>
    void ResetSign()
    {
        if (shownStatus == BuildingStatus.NORMAL)
            SetHasNotication(false);
        showsRepairPin = isIncomeShown = isNextRepair = false;
        LargeBadgeSelector.Find(World)?.RemoveRepairPrice(this);
        badgePanel?.SetState(false);
        badge?.SetBadgeVisible(false);
        HideSignParts();
        ShowSign(false);
    }

    // --- working buildings

    /// <summary>Shows what an intact building offers: its income or the time of its upgrade, and its notification badge.</summary>
    void ShowNormalState()
    {
        var record = buildingView.buildingSaveData;
        nextCollectTime = GetCollectTime(record);
        lastCollectTime = record?.collectDataStartTime;

        var hasUpgrade = !IsStatueSquare && buildingView.GetEndDateTime() is not null;
        if (buildingView.CanCollect())
            ShowIncome();
        else if (hasUpgrade)
            SetStartUpgradeStatus();

        if (isIncomeShown)
            ShowBadgePanel(besideIncome);
        else if (hasUpgrade)
            ShowBadgePanel(aboveCountdown);
        else
            ShowBadgePanel(badgeOffset: default);
    }

    /// <summary>Shows that the player can collect the building's income. Visitors don't see it.</summary>
    void ShowIncome()
    {
        if (IsVisiting)
            return;

        isIncomeShown = true;
        var currency = buildingView.GetCollectData()?.collectType ?? CurrencyType.SC;
        ShowIncomeIcon(IsStatueSquare ? "net_worth" : currency.ToString());
        SetHasNotication(true);
    }

    /// <summary>Shows the time that an upgrade still takes, or that it is finished. Called when the upgrade starts and when its time is over.</summary>
    protected virtual void SetStartUpgradeStatus()
    {
        var hasEnded = buildingView.CheckEndDateTime();
        if (hasEnded)
            ReplaceTimerWithPin(PinType.Finished);
        else
            ShowTimer(onEnded: SetStartUpgradeStatus);
        SetHasNotication(hasEnded);
    }

    /// <summary>Shows the notification badge. The offset moves it aside, so that it doesn't overlap the income icon or the countdown.</summary>
    void ShowBadgePanel(Vector2 badgeOffset)
    {
        if (isLoadingBadgePanel || badgePanel is null)
            return;

        // otherwise the sign is already visible, because it shows the income icon or the countdown
        if (badgeOffset == default)
            ShowSign(true);
        badge?.BadgeOffset = badgeOffset;
        badge?.SetBadgeVisible(true);
        badgePanel.Show();
    }

    /// <summary>
    /// Loads the panel that contains the building's notification badge. The badge then informs this sign whenever its notification may have changed.
    /// </summary>
    async Task LoadBadgePanel()
    {
        var settings = buildingView.settingsBuilding?.Data;
        if (settings is null || notShowNormalBuildingViewTypes.Contains(settings.buildingType))
            return;

        var address = FindBadgePanelAddress(settings);
        if (address is null)
            return;

        isLoadingBadgePanel = true;
        var panel = await HelperCity.LoadModelAndAwait(address, SignCanvas);
        isLoadingBadgePanel = false;
        if (panel is null || IsDestroyed)
            return;

        badgePanel = panel.Get<BaseTransition>();
        if (badgePanel is null)
            return;

        badgePanel.SetState(false);
        badge = panel.Get<BuildingNotificationsTriggerComponent>();
        badge?.OnCheckActiveNotification += OnBadgeChecked;
        badge?.SetUIBuildingView(this);
        if (isSignShown && Status == BuildingStatus.NORMAL)
            SetState();
    }

    /// <summary>Returns the asset address of the building's own panel or, if it has none, of the default panel. Returns null if neither exists.</summary>
    string? FindBadgePanelAddress(BuildingData data)
    {
        var buildingName = HelperConvertAndFormat.ToCapitalization(data.GetSuffixBuildingPath());
        var ownPanel = string.Format(NORMAL_BUILDING_VIEW_FORMAT, buildingName);
        if (World.Assets.Exists(ownPanel))
            return ownPanel;

        var defaultPanel = string.Format(NORMAL_BUILDING_VIEW_FORMAT, "");
        return World.Assets.Exists(defaultPanel) ? defaultPanel : null;
    }

    void OnBadgeChecked(bool hasBadge)
    {
        if (badgePanel!.Object.IsActiveInHierarchy)
            SetHasNotication(hasBadge || isIncomeShown || IsPinShown(PinType.Finished));
    }

    // --- building sites

    /// <summary>
    /// Shows the time that the construction still takes. When it is over, shows whether the player can pay for the completion. Called when the construction
    /// starts, when its time is over, and when the player's data has changed.
    /// </summary>
    protected virtual void SetStartBuildStatus()
    {
        var hasEnded = buildingView.CheckEndDateTime();
        var canPay = GameData.Wallet.CheckCosts(buildingView.GetFinalCosts());
        if (hasEnded)
            ReplaceTimerWithPin(canPay ? PinType.Finished : PinType.MissingMaterials);
        else
            ShowTimer(onEnded: SetStartBuildStatus, showsWarning: !canPay);
        SetHasNotication(hasEnded);
    }

    // --- broken buildings

    void ShowBrokenState()
    {
        showsRepairPin = true;
        UpdateRepairPin();
    }

    /// <summary>Shows on a pin whether the player can repair the broken building now.</summary>
    void UpdateRepairPin()
    {
        var meetsRequirements = buildingView.CheckRequirements();
        var costs = buildingView.GetInitialCosts();
        var canRepair = meetsRequirements && GameData.Wallet.CheckCosts(costs);
        if (canRepair)
        {
            ShowPin(isNextRepair ? PinType.RepairNow : PinType.RepairLater);
            LargeBadgeSelector.Find(World)?.SetRepairPrice(this, costs.Sum(static cost => cost.price));
        }
        else
        {
            ShowPin(meetsRequirements ? PinType.RepairTooExpensive : PinType.Locked);
            LargeBadgeSelector.Find(World)?.RemoveRepairPrice(this);
        }

        SetHasNotication(meetsRequirements);
    }

    /// <summary>Shows a large repair pin if the player should repair this building before all other broken ones, otherwise a small pin.</summary>
    public void SetIsNextToRepair(bool isNext)
    {
        if (isNext == isNextRepair)
            return;

        isNextRepair = isNext;
        if (showsRepairPin)
            ShowPin(isNext ? PinType.RepairNow : PinType.RepairLater);
    }

    /// <summary>Shows that the building needs maintenance.</summary>
    protected virtual void SetStartMaintenanceStatus()
    {
        ShowPin(PinType.Maintenance);
        SetHasNotication(false);
    }

    // --- updates

    protected override void OnStep()
    {
        if (!isSignShown || !HelperCore.IsFrameToUpdate())
            return;
        buildingView.CompleteFinishedUpgrade();
        UpdateView();
    }

    /// <summary>Updates the parts of the sign that have changed. Called several times a second while the sign is visible.</summary>
    protected virtual void UpdateView()
    {
        if (shownStatus != Status)
        {
            SetState();
            return;
        }

        var canGetIncomeIcon = shownStatus == BuildingStatus.NORMAL && !isIncomeShown && !IsVisiting;
        if (canGetIncomeIcon && IsIncomeReady())
        {
            SetState();
            return;
        }

        // the player's money or level decides what a building site or a broken building shows
        if (knownPlayerDataVersion == FloatingSignCanvas.PlayerDataVersion)
            return;

        knownPlayerDataVersion = FloatingSignCanvas.PlayerDataVersion;
        if (showsRepairPin)
            UpdateRepairPin();
        else if (shownStatus == BuildingStatus.BUILDING)
            SetStartBuildStatus();
    }

    /// <summary>
    /// Returns whether the player can collect the building's income. Remembers the time from which the income may be ready, because the full check is slow.
    /// </summary>
    bool IsIncomeReady()
    {
        if (buildingView.buildingSaveData is { } record && record.collectDataStartTime != lastCollectTime)
        {
            nextCollectTime = GetCollectTime(record);
            lastCollectTime = record.collectDataStartTime;
        }

        return nextCollectTime < GameTimeController.GetServerCurrentTime() && buildingView.CanCollect();
    }

    bool IsStatueSquare => buildingView.GetBuildingType() == BuildingType.STATUE_SQUARE;

    /// <summary>Returns the time from which the player can collect the building's income. For a statue square, this is the end of its countdown.</summary>
    DateTime? GetCollectTime(BuildingSaveData? saveData) => IsStatueSquare ? saveData?.endDateTime : saveData?.GetCanCollectDateTime();
}
