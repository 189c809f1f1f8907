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
    int knownPlayerDataVersion;
    DateTime? nextCollectTime, lastCollectTime;

    /// <summary>The building's state for which the sign was last updated.</summary>
    BuildingStatus popupStatus;

    /// <summary>Whether the building needs the player's attention.</summary>
    public bool hasNotification { get; private set; }

    static bool IsVisiting => GameData.Player.isVisitingCity;

    BuildingStatus Status => buildingView.GetBuildingStatus();

    protected override void OnDestroyed() => LargeBadgeSelector.Find(World)?.SetRepairPrice(this, null);

    protected override void OnStarted()
    {
        LoadNormalView().Forget();
        if (buildingView.GetSettingBuildingPath() is { } path
            && HelperCore.BuildingTypeToMissionLocation(path) is not MissionNotificationLocation.NONE and var place)
            AddMissionNotification(place);
    }

    public BuildingView GetBuildingView() => buildingView;

    public void OnTapBuilding() => buildingView.OnTapBuilding();

    /// <summary>Returns whether a notification of this type is active in the building.</summary>
    public bool CheckHasActiveNotificationType(CityNotificationType notificationType) =>
        buildingNotificationsTriggerComponent?.CheckHasActiveNotificationType(notificationType) ?? false;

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

        popupStatus = Status;
    }

    /// <summary>Hides all parts of the building's sign.</summary>
    void EndState()
    {
        if (popupStatus == BuildingStatus.NORMAL)
            SetHasNotication(false);
        hasEnteredBrokenView = isCollectShown = isNextRepair = false;
        LargeBadgeSelector.Find(World)?.SetRepairPrice(this, null);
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
        var hasEnd = !IsStatueSquare && buildingView.GetEndDateTime() is not null;
        if (buildingView.CanCollect())
            ShowIncome();
        else if (hasEnd)
            SetStartUpgradeStatus();
        ShowNormalView(isCollectShown ? besideIncome : hasEnd ? aboveCountdown : default);
    }

    void ShowIncome()
    {
        if (IsVisiting)
            return;

        isCollectShown = true;
        ShowIncomeIcon(IsStatueSquare ? "net_worth" : (buildingView.GetCollectData()?.collectType ?? CurrencyType.SC).ToString());
        SetHasNotication(true);
    }

    protected virtual void SetStartUpgradeStatus()
    {
        var hasEnded = buildingView.CheckEndDateTime();
        ShowTimer(hasEnded ? null : buildingView.GetEndDateTime(), buildingView.GetBuildSecondsToBuild(), SetStartUpgradeStatus);
        if (hasEnded)
            ShowPin(PinType.Finished);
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

        var address = string.Format(NORMAL_BUILDING_VIEW_FORMAT, HelperConvertAndFormat.ToCapitalization(data.GetSuffixBuildingPath()));

        // uses the default panel if the building has no panel of its own
        if (!World.Assets.Exists(address) && !World.Assets.Exists(address = string.Format(NORMAL_BUILDING_VIEW_FORMAT, "")))
            return;

        loadingNormalView = true;
        var panel = await HelperCity.LoadModelAndAwait(address, SignCanvas);
        loadingNormalView = false;
        if (panel?.Get<BaseTransition>() is not { } transition || IsDestroyed)
            return;

        normalView = transition;
        normalView.SetState(false);
        buildingNotificationsTriggerComponent = panel.Get<BuildingNotificationsTriggerComponent>();
        buildingNotificationsTriggerComponent?.OnCheckActiveNotification += hasNotification =>
        {
            if (panel.IsActiveInHierarchy)
                SetHasNotication(hasNotification || isCollectShown || IsPinShown(PinType.Finished));
        };
        buildingNotificationsTriggerComponent?.SetUIBuildingView(this);
        if (isSignShown && Status == BuildingStatus.NORMAL)
            SetState();
    }

    // --- building sites

    protected virtual void SetStartBuildStatus()
    {
        var hasEnded = buildingView.CheckEndDateTime();
        var canPay = GameData.Wallet.CheckCosts(buildingView.GetFinalCosts());
        ShowTimer(hasEnded ? null : buildingView.GetEndDateTime(), buildingView.GetBuildSecondsToBuild(), SetStartBuildStatus, showsWarning: !canPay);
        if (hasEnded)
            ShowPin(canPay ? PinType.Finished : PinType.MissingMaterials);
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
        var isMet = buildingView.CheckRequirements();
        var costs = buildingView.GetInitialCosts();
        var canRepair = isMet && GameData.Wallet.CheckCosts(costs);
        ShowPin(!isMet ? PinType.Locked : !canRepair ? PinType.RepairTooExpensive : isNextRepair ? PinType.RepairNow : PinType.RepairLater);
        LargeBadgeSelector.Find(World)?.SetRepairPrice(this, canRepair ? costs.Sum(static cost => cost.price) : null);
        SetHasNotication(isMet);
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

    protected virtual void UpdateView()
    {
        if (popupStatus != Status)
            SetState();
        else if (popupStatus == BuildingStatus.NORMAL && !isCollectShown && !IsVisiting && IsIncomeReady())
            SetState();
        else if (knownPlayerDataVersion != FloatingSignCanvas.SignContentVersion)
        {
            knownPlayerDataVersion = FloatingSignCanvas.SignContentVersion;
            if (hasEnteredBrokenView)
                UpdateRepairPin();
            else if (popupStatus == BuildingStatus.BUILDING)
                SetStartBuildStatus();
        }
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
