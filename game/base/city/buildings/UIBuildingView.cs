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

    BaseTransition? normalView;
    BuildingNotificationsTriggerComponent? buildingNotificationsTriggerComponent;
    bool isNextRepair, loadingNormalView, hasEnteredBrokenView, isCollectShown, isSignShown;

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
        LoadNormalView().Forget();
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
        buildingNotificationsTriggerComponent?.CheckHasActiveNotificationType(notificationType) ?? false;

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

        EndState();
        knownPlayerDataVersion = FloatingSignCanvas.SignContentVersion;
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
    void EndState()
    {
        if (shownStatus == BuildingStatus.NORMAL)
            SetHasNotication(false);
        hasEnteredBrokenView = isCollectShown = isNextRepair = false;
        LargeBadgeSelector.Find(World)?.RemoveRepairPrice(this);
        normalView?.SetState(false);
        buildingNotificationsTriggerComponent?.SetBadgeVisible(false);
        HideSignParts();
        ShowSign(false);
    }

    // --- working buildings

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

        if (isCollectShown)
            ShowNormalView(besideIncome);
        else if (hasUpgrade)
            ShowNormalView(aboveCountdown);
        else
            ShowNormalView(badgeOffset: default);
    }

    void ShowIncome()
    {
        if (IsVisiting)
            return;

        isCollectShown = true;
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
    void ShowNormalView(Vector2 badgeOffset)
    {
        if (loadingNormalView || normalView is null)
            return;

        if (badgeOffset == default)
            ShowSign(true);
        buildingNotificationsTriggerComponent?.BadgeOffset = badgeOffset;
        buildingNotificationsTriggerComponent?.SetBadgeVisible(true);
        normalView.DoTween(true);
    }

    /// <summary>Loads the panel that contains the building's notification badge. Some features have their own panel for their building.</summary>
    async Task LoadNormalView()
    {
        if (buildingView.settingsBuilding?.Data is not { } data || notShowNormalBuildingViewTypes.Contains(data.buildingType))
            return;

        if (FindNormalViewAddress(data) is not { } address)
            return;

        loadingNormalView = true;
        var panel = await HelperCity.LoadModelAndAwait(address, SignCanvas);
        loadingNormalView = false;
        if (panel?.Get<BaseTransition>() is not { } transition || IsDestroyed)
            return;

        normalView = transition;
        normalView.SetState(false);
        buildingNotificationsTriggerComponent = panel.Get<BuildingNotificationsTriggerComponent>();
        buildingNotificationsTriggerComponent?.OnCheckActiveNotification += OnBadgeChecked;
        buildingNotificationsTriggerComponent?.SetUIBuildingView(this);
        if (isSignShown && Status == BuildingStatus.NORMAL)
            SetState();
    }

    /// <summary>Returns the asset address of the building's own panel or, if it has none, of the default panel. Returns null if neither exists.</summary>
    string? FindNormalViewAddress(BuildingData data)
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
        if (normalView!.Object.IsActiveInHierarchy)
            SetHasNotication(hasBadge || isCollectShown || IsPinShown(PinType.Finished));
    }

    // --- building sites

    /// <summary>
    /// Shows the time that the construction still takes. When it is over, shows whether the player can pay for the completion. Called when the construction starts,
    /// when its time is over, and when the player's data has changed.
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
        hasEnteredBrokenView = true;
        UpdateRepairPin();
    }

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
        if (hasEnteredBrokenView)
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

        var canGetIncomeIcon = shownStatus == BuildingStatus.NORMAL && !isCollectShown && !IsVisiting;
        if (canGetIncomeIcon && IsIncomeReady())
        {
            SetState();
            return;
        }

        // the player's money or level decides what a building site or a broken building shows
        if (knownPlayerDataVersion == FloatingSignCanvas.SignContentVersion)
            return;

        knownPlayerDataVersion = FloatingSignCanvas.SignContentVersion;
        if (hasEnteredBrokenView)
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
