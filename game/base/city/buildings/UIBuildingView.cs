namespace Vantor;

/// <summary>The sign above a building, which shows what the building needs.</summary>
public partial class UIBuildingView : Component
{
    public const string NORMAL_BUILDING_VIEW_FORMAT = "{0}NormalBuildingView";

    const string BadgeAddressFormat = NORMAL_BUILDING_VIEW_FORMAT;

    /// <summary>Types of buildings that never show notification badges.</summary>
    public static readonly HashSet<BuildingType> notShowNormalBuildingViewTypes = [BuildingType.DECORATION, BuildingType.RENT_HOUSE];

    public BuildingView buildingView = null!;

    /// <summary>The notification badge, which only an intact building shows.</summary>
    BuildingNotificationsTriggerComponent? buildingNotificationsTriggerComponent;

    /// <summary>Shows and hides the notification badge.</summary>
    BaseTransition? normalView;

    /// <summary>Whether the notification badge is still being loaded.</summary>
    bool loadingNormalView;

    /// <summary>Whether the sign shows the pin of a broken building.</summary>
    bool hasEnteredBrokenView;
    bool hasLargeRepairPin, isIncomeShown, isSignShown;

    /// <summary>The version of the player's data for which the sign was last updated.</summary>
    int knownPlayerDataVersion;

    /// <summary>The time from which the player can collect the building's income.</summary>
    DateTime? incomeReadyTime;

    /// <summary>The time at which the player last collected the income. <see cref="incomeReadyTime"/> changes with it.</summary>
    DateTime? lastCollectTime;

    /// <summary>The building's state for which the sign was last updated.</summary>
    BuildingStatus popupStatus;

    /// <summary>Whether the building needs the player's attention.</summary>
    public bool hasNotification { get; private set; }

    static bool IsVisiting => GameData.Player.isVisitingCity;

    BuildingStatus Status => buildingView.GetBuildingStatus();

    protected override void OnDestroyed() => LargeBadgeSelector.Find(World)?.RemoveRepairPrice(this);

    protected override void OnStarted()
    {
        LoadBadge().Forget();
        if (buildingView.GetSettingBuildingPath() is not { } building)
            return;

        var missionLocation = HelperCore.BuildingTypeToMissionLocation(building);
        var canHaveMissions = missionLocation != MissionNotificationLocation.NONE;
        if (canHaveMissions)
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
        UpdateMissionPortraitPosition();
    }

    void SetNeedsAttention(bool needsAttention) => SetHasNotication(needsAttention);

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

    void UpdateWholeSign() => SetState();

    /// <summary>Updates the whole sign. Called when the sign becomes visible and when the building's state has changed.</summary>
    protected virtual void SetState()
    {
        // visitors only see the signs of intact buildings
        if (IsVisiting && Status != BuildingStatus.NORMAL)
        {
            ShowSign(false);
            return;
        }

        EndState();
        switch (Status)
        {
            case BuildingStatus.BROKEN:
                ShowBrokenState();
                break;
            case BuildingStatus.BUILDING:
                ShowConstructionProgress();
                break;
            case BuildingStatus.NORMAL:
                ShowNormalState();
                break;
            case BuildingStatus.MAINTENANCE:
                ShowMaintenanceState();
                break;
        }

        // UpdateView compares these values with the current ones
        popupStatus = Status;
        knownPlayerDataVersion = FloatingSignCanvas.PlayerDataVersion;
    }

    /// <summary>Hides all parts of the building's sign, before SetState shows those for the current state.</summary>
    void EndState()
    {
        // an intact building needs attention only if ShowNormalState finds something to show
        var wasIntact = popupStatus == BuildingStatus.NORMAL;
        if (wasIntact)
            SetNeedsAttention(false);

        hasEnteredBrokenView = isIncomeShown = hasLargeRepairPin = false;
        LargeBadgeSelector.Find(World)?.RemoveRepairPrice(this);
        normalView?.SetTransitionOff();
        buildingNotificationsTriggerComponent?.SetBadgeAllowed(false);
        HideSignParts();
        ShowSign(false);
    }

    // --- working buildings

    /// <summary>Shows what an intact building offers: its income or the time of its upgrade, and its notification badge.</summary>
    void ShowNormalState()
    {
        UpdateIncomeReadyTime(buildingView.buildingSaveData);

        // the end time of a statue square is that of its income, and not that of an upgrade
        var hasUpgrade = !IsStatueSquare && buildingView.GetEndDateTime() is not null;
        if (buildingView.CanCollect())
            ShowIncome();
        else if (hasUpgrade)
            ShowUpgradeProgress();
        ShowBadge(hasUpgrade);
    }

    /// <summary>Shows that the player can collect the building's income. Visitors don't see it.</summary>
    void ShowIncome()
    {
        if (IsVisiting)
            return;

        isIncomeShown = true;
        var currency = buildingView.GetCollectData()?.collectType ?? CurrencyType.SC;
        var kindOfIncome = IsStatueSquare ? "net_worth" : currency.ToString();
        ShowIncomeIcon(kindOfIncome);
        SetNeedsAttention(true);
    }

    void ShowUpgradeProgress() => SetStartUpgradeStatus();

    /// <summary>Shows the time that an upgrade still takes, or that it is finished.</summary>
    protected virtual void SetStartUpgradeStatus()
    {
        var isFinished = buildingView.CheckEndDateTime();
        if (isFinished)
            ReplaceTimerWithPin(PinType.Finished);
        else
            ShowTimer(onEnded: ShowUpgradeProgress);
        PlaceBadge(hasUpgrade: true);
        SetNeedsAttention(isFinished);
    }

    /// <summary>Shows the notification badge, beside the income icon or the countdown of an upgrade if there is one.</summary>
    void ShowBadge(bool hasUpgrade)
    {
        // if the badge is still being loaded, SetUpBadge updates the whole sign again later
        if (loadingNormalView || normalView is null)
            return;

        // the income and the countdown have already made the sign visible
        var isBadgeAlone = !isIncomeShown && !hasUpgrade;
        if (isBadgeAlone)
            ShowSign(true);

        PlaceBadge(hasUpgrade);
        buildingNotificationsTriggerComponent?.SetBadgeAllowed(true);
        normalView.Show();
    }

    void PlaceBadge(bool hasUpgrade) => buildingNotificationsTriggerComponent?.BadgeOffset = GetBadgeOffset(hasUpgrade);

    /// <summary>Returns how far the notification badge is moved aside to make room for the other parts of the sign.</summary>
    Vector2 GetBadgeOffset(bool hasUpgrade)
    {
        if (isIncomeShown)
            return badgeBesideIncome;
        if (IsPinShown(PinType.Finished))
            return badgeAboveFinishedPin;
        return hasUpgrade ? badgeAboveCountdown : Vector2.Zero;
    }

    /// <summary>Loads the building's notification badge. Does nothing if this type of building never shows one.</summary>
    async Task LoadBadge()
    {
        var settings = buildingView.settingsBuilding?.Data;
        if (settings is null || notShowNormalBuildingViewTypes.Contains(settings.buildingType))
            return;

        var address = FindBadgeAddress(settings);
        if (address is null)
            return;

        loadingNormalView = true;
        var badgeObject = await HelperCity.LoadModelAndAwait(address, SignCanvas);
        loadingNormalView = false;
        if (badgeObject is not null && !IsDestroyed)
            SetUpBadge(badgeObject);
    }

    void SetUpBadge(SceneObject badgeObject)
    {
        normalView = badgeObject.Get<BaseTransition>();
        if (normalView is null)
            return;

        normalView.SetTransitionOff();
        buildingNotificationsTriggerComponent = badgeObject.Get<BuildingNotificationsTriggerComponent>();
        buildingNotificationsTriggerComponent?.OnCheckActiveNotification += OnBadgeChecked;
        buildingNotificationsTriggerComponent?.SetUIBuildingView(this);

        // the sign was already updated without the badge
        if (isSignShown && Status == BuildingStatus.NORMAL)
            UpdateWholeSign();
    }

    /// <summary>Returns the asset address of the building's own badge or, if it has none, of the default badge. Returns null if neither exists.</summary>
    string? FindBadgeAddress(BuildingData data)
    {
        var buildingName = HelperConvertAndFormat.ToCapitalization(data.GetSuffixBuildingPath());
        var ownBadge = string.Format(BadgeAddressFormat, buildingName);
        if (World.Assets.Exists(ownBadge))
            return ownBadge;

        // the address of the default badge contains no building's name
        var defaultBadge = string.Format(BadgeAddressFormat, "");
        return World.Assets.Exists(defaultBadge) ? defaultBadge : null;
    }

    /// <summary>Called when the badge has checked whether the building needs the player's attention.</summary>
    void OnBadgeChecked(bool hasBadge)
    {
        if (normalView!.Object.IsActiveInHierarchy)
            SetNeedsAttention(hasBadge || isIncomeShown || IsPinShown(PinType.Finished));
    }

    // --- building sites

    void ShowConstructionProgress() => SetStartBuildStatus();

    /// <summary>Shows the time that the construction still takes. When it is over, shows whether the player can pay for the completion.</summary>
    protected virtual void SetStartBuildStatus()
    {
        var isFinished = buildingView.CheckEndDateTime();
        var canPay = GameData.Wallet.CheckCosts(buildingView.GetFinalCosts());
        if (isFinished)
            ReplaceTimerWithPin(canPay ? PinType.Finished : PinType.MissingMaterials);
        else
            ShowTimer(onEnded: ShowConstructionProgress, showsWarning: !canPay);
        SetNeedsAttention(isFinished);
    }

    // --- broken buildings

    void ShowBrokenState()
    {
        hasEnteredBrokenView = true;
        UpdateRepairPin();
    }

    /// <summary>Shows on a pin whether the player can repair the broken building now.</summary>
    void UpdateRepairPin()
    {
        var isUnlocked = buildingView.CheckRequirements();
        var costs = buildingView.GetInitialCosts();
        var canRepair = isUnlocked && GameData.Wallet.CheckCosts(costs);
        if (canRepair)
        {
            ShowPin(hasLargeRepairPin ? PinType.LargeRepair : PinType.SmallRepair);

            // the selector gives the building with the lowest price a large pin
            LargeBadgeSelector.Find(World)?.SetRepairPrice(this, costs.Sum(static cost => cost.price));
        }
        else
        {
            ShowPin(isUnlocked ? PinType.RepairTooExpensive : PinType.Locked);
            LargeBadgeSelector.Find(World)?.RemoveRepairPrice(this);
        }

        SetNeedsAttention(isUnlocked);
    }

    /// <summary>Sets whether the pin is large, because the player should repair this building before all other broken ones.</summary>
    public void SetHasLargeRepairPin(bool isLarge)
    {
        if (isLarge == hasLargeRepairPin)
            return;

        hasLargeRepairPin = isLarge;
        if (hasEnteredBrokenView)
            ShowPin(isLarge ? PinType.LargeRepair : PinType.SmallRepair);
    }

    void ShowMaintenanceState() => SetStartMaintenanceStatus();

    /// <summary>Shows that the building needs maintenance.</summary>
    protected virtual void SetStartMaintenanceStatus()
    {
        ShowPin(PinType.Maintenance);
        SetNeedsAttention(false);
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
        var isWholeSignOutdated = popupStatus != Status || HasNewIncome();
        if (isWholeSignOutdated)
        {
            UpdateWholeSign();
            return;
        }

        // the signs of building sites and broken buildings also depend on the player's money and level
        var hasPlayerDataChanged = knownPlayerDataVersion != FloatingSignCanvas.PlayerDataVersion;
        if (!hasPlayerDataChanged)
            return;

        knownPlayerDataVersion = FloatingSignCanvas.PlayerDataVersion;
        if (hasEnteredBrokenView)
            UpdateRepairPin();
        else if (popupStatus == BuildingStatus.BUILDING)
            ShowConstructionProgress();
    }

    /// <summary>Returns whether the player can collect income that the sign doesn't show yet.</summary>
    bool HasNewIncome() => popupStatus == BuildingStatus.NORMAL && !isIncomeShown && !IsVisiting && IsIncomeReady();

    /// <summary>Returns whether the player can collect the building's income.</summary>
    bool IsIncomeReady()
    {
        UpdateIncomeReadyTimeAfterCollection();

        // CanCollect is slow, so it is only called when the time has come
        var isTimeReached = incomeReadyTime < GameTimeController.GetServerCurrentTime();
        return isTimeReached && buildingView.CanCollect();
    }

    void UpdateIncomeReadyTimeAfterCollection()
    {
        var record = buildingView.buildingSaveData;
        var wasCollected = record is not null && record.collectDataStartTime != lastCollectTime;
        if (wasCollected)
            UpdateIncomeReadyTime(record);
    }

    void UpdateIncomeReadyTime(BuildingSaveData? record)
    {
        incomeReadyTime = GetCollectTime(record);
        lastCollectTime = record?.collectDataStartTime;
    }

    bool IsStatueSquare => buildingView.GetBuildingType() == BuildingType.STATUE_SQUARE;

    /// <summary>Returns the time from which the player can collect the building's income. For a statue square, this is the end of its countdown.</summary>
    DateTime? GetCollectTime(BuildingSaveData? saveData) => IsStatueSquare ? saveData?.endDateTime : saveData?.GetCanCollectDateTime();
}
