namespace Vantor;

/// <summary>One pin of the world map: decides whether it is hidden, closed or open, and leads to what it offers.</summary>
public partial class BaseGameplayPin : Component
{
    public const string PAGE_GAMEPLAY_INFO = MapPages.Info;

    const float CameraTime = 1, Easing = 0.4f;

    /// <summary>When there are any, nothing else keeps the pin closed.</summary>
    public List<RequirementsType> onlyThisRequirementsToCanPlay = [];
    public List<MapPinType> showUpgradeFeedback = [MapPinType.STORAGE, MapPinType.BIG_FIVE];
    public GameplayPinReferencesComponent pinReferences = null!;

    /// <summary>A factor of its size, and the one to which it glides.</summary>
    public float pinScale = 1, targetPinScale = 1;

    public GameplayPinData gameplayPinData = new();

    /// <summary>What this device remembers of it.</summary>
    public GameplayLocalPinSaveData gameplayPinSaveData = new();

    RequirementsType[]? ignoreRequirements;
    float currentScale;

    /// <summary>What the last look at the player's progress has found.</summary>
    public bool isShow { get; set; }
    public bool isPlayable { get; set; }

    /// <summary>What the kind counts; none for one that counts nothing.</summary>
    protected int? countValue { get; private set; }

    protected bool isInitialized { get; private set; }

    protected static PlayerMapLocalGameplayPinsData Map => Containers.Get<RuntimePlayerMapGameplaysPinsScriptable>().Data;

    protected static MapGameplayPinsData MapSettings => Containers.Get<SettingsMapGameplayPinsScriptable>().Data;

    protected static PlayerData Player => Containers.Get<RuntimePlayerDataScriptable>().Data;

    protected static RuntimeCatalogScriptableData Catalog => Containers.Get<RuntimeCatalogScriptable>().Data;

    PinGameplayState State
    {
        get => gameplayPinSaveData.pinState;
        set => gameplayPinSaveData.pinState = value;
    }

    /// <param name="saveRecord">None for a pin that this device has never seen.</param>
    public virtual void Fill(GameplayPinData pinData, GameplayLocalPinSaveData? saveRecord)
    {
        gameplayPinData = pinData;
        pinReferences.landmark.ModelName = pinData.cityPlace != CityPlace.NONE ? $"map_place_{pinData.cityPlace}".ToLowerInvariant()
            : ModelLibrary.Content.Exists(pinData.trackingId) ? pinData.trackingId : "";
        pinReferences.landmark.Object.SetActive(false);
        InitializePin(saveRecord);
    }

    void InitializePin(GameplayLocalPinSaveData? saveRecord)
    {
        if (onlyThisRequirementsToCanPlay.Count > 0)
            ignoreRequirements = [.. Enum.GetValues<RequirementsType>().Where(one => one is >= 0 and < RequirementsType.LENGTH && !onlyThisRequirementsToCanPlay.Contains(one))];
        pinReferences.SetCallbacks(OnClickPin, UpdateState, UpdateState, EnableOrUpgradePin);
        gameplayPinData.InitializeReferencesRequirements();
        if (saveRecord is null)
            Map.AddSavePinOnMap(saveRecord = GetNewSave());
        gameplayPinSaveData = saveRecord;
        Stand(gameplayPinData.pinPosition);
        Map.AddPinOnMap(this);
        if (State != PinGameplayState.DISABLED)
        {
            Play(PinAnimation.IDLE);
            UpdatePinVisual();
        }
        SetStatePin(ignoreFeedback: false);
        isInitialized = true;
    }

    protected virtual GameplayLocalPinSaveData GetNewSave() => new() { pinId = gameplayPinData.id, specificValues = null };

    void Play(PinAnimation animation) => pinReferences.pinAnimator.Play(animation.ToString().ToLowerInvariant());

    // --- state

    void UpdateState() => SetStatePin(ignoreFeedback: false);

    /// <summary>Looks at the player's progress. A pin that has opened or grown waits until the map shows that.</summary>
    /// <param name="ignoreFeedback">Takes the new state at once, as if it had been shown.</param>
    public void SetStatePin(bool ignoreFeedback)
    {
        isPlayable = Map.CanPlay(this, null, ignoreRequirements);
        isShow = Map.CanShow(this);
        countValue = GetCurrentPinCountValue();
        if (countValue < gameplayPinSaveData.countValue)
            gameplayPinSaveData.countValue = countValue;
        // it may have waited since a visit that broke off
        Map.RemoveOnNeedingDoFeedback(this);
        if (!isShow)
            Disable();
        else if (!isPlayable)
            Block();
        else
        {
            var isDue = CheckConditionsToIgnoreFeedback() && CheckNeedFeedbackUpdate();
            Play(PinAnimation.IDLE);
            if (!isDue || ignoreFeedback)
                Enable(isSkipped: isDue);
            else
            {
                Map.AddPinOnNeedingDoFeedback(this);
                SetPinPosition();
            }
        }
        UpdatePinVisual();
    }

    void Enable(bool isSkipped)
    {
        State = PinGameplayState.ENABLED;
        SetEnabledPinDate();
        if (isSkipped)
            gameplayPinSaveData.SetLastUpdatedDate();
        KeepProgress();
        SetPinPosition();
    }

    void Block()
    {
        Play(PinAnimation.IDLE);
        State = PinGameplayState.BLOCKED;
        gameplayPinSaveData.SetAppearedDate();
        gameplayPinSaveData.ResetEnabledDate();
        gameplayPinSaveData.ResetlastUpdateDate();
        gameplayPinSaveData.newNotification = false;
        SetPinPosition();
    }

    void Disable()
    {
        if (State != PinGameplayState.DISABLED)
            Play(PinAnimation.HIDE);
        pinReferences.landmark.Object.SetActive(false);
        State = PinGameplayState.DISABLED;
        gameplayPinSaveData.ResetApparedDate();
        gameplayPinSaveData.ResetEnabledDate();
        gameplayPinSaveData.ResetlastUpdateDate();
        gameplayPinSaveData.ResetPinSavedValues();
    }

    public (bool IsPlayable, bool IsShow) GetPinState() => (isPlayable, isShow);

    public bool CheckHidePin() => !isShow;

    public bool CheckSetLockedPin() => isShow && !isPlayable;

    public bool IsScoutPin() => Map.IsScoutPin(this);

    /// <summary>The player's very first pin is simply there, except in the lesson that presents it.</summary>
    bool CheckConditionsToIgnoreFeedback() => HelperCore.CheckTutorial(TutorialStageType.Haul) || State != PinGameplayState.DISABLED
        || gameplayPinData.mapPinType != MapPinType.STORAGE || !Enum.TryParse<InvestmentType>(gameplayPinData.trackingId, out var investment) || investment != InvestmentType.LOW;

    bool CheckNeedFeedbackUpdate() => State != PinGameplayState.ENABLED && gameplayPinSaveData.enabledDate is null || CheckChangeSavedValueUpdate();

    bool CheckChangeSavedValueUpdate() => State == PinGameplayState.ENABLED && showUpgradeFeedback.Contains(gameplayPinData.mapPinType)
        && countValue is not (null or 0) && gameplayPinSaveData.countValue < countValue;

    // --- what the kind decides

    protected virtual int? GetCurrentPinCountValue() => null;

    /// <summary>Of the pins for begun collections only the first ones show.</summary>
    public virtual List<(RequirementsType Type, bool Holds)> CheckSpecificPinRequirementsToShow()
    {
        var limit = MapSettings.GetLimitCanShowByPinType(gameplayPinData.mapPinType).Limit;
        var shown = 0;
        foreach (var (collection, record) in limit < 0 ? [] : Map.mapCollectionsUnlockedInOrder)
        {
            if (shown == limit)
                return [(RequirementsType.PIN_LIMIT_ORDER, false)];
            if (collection.collectionType != CollectionType.NORMAL || record.HasCompletedAtLeastOnceTime())
                continue;
            if (collection.collectionId == gameplayPinData.trackingId)
                return [(RequirementsType.PIN_LIMIT_ORDER, true)];
            shown++;
        }
        return [];
    }

    public virtual List<(RequirementsType Type, bool Holds)> CheckSpecificPinRequirementsToHide() =>
        [.. gameplayPinData.hideWhen.Where(static one => one.requirementSubType == RequirementsType.PIN_DURATION)
            .Select(_ => (RequirementsType.PIN_DURATION, PlayerMapLocalGameplayPinsData.CheckTimerDurationCanHide(gameplayPinSaveData)))];

    protected virtual void SetEnabledPinDate()
    {
        gameplayPinSaveData.SetAppearedDate();
        gameplayPinSaveData.SetEnabledDate(gameplayPinData.hideWhen);
    }

    protected virtual (PinTypeShowLimitData? ShowLimit, int Limit) GetLimitCanShow() => MapSettings.GetLimitCanShowByPinType(gameplayPinData.mapPinType);

    protected virtual int? CheckFixedPositions() => Map.mapController?.GetAvailablePosition(gameplayPinData.mapPinType);

    // --- feedback

    /// <summary>Notes how far the player is: what comes after that is news.</summary>
    protected virtual void KeepProgress() => gameplayPinSaveData.countValue = countValue;

    public void DoEnableFeedBackAndUpdate()
    {
        Play(PinAnimation.ENABLE);
        EnableOrUpgradePin();
    }

    /// <summary>The animation says when the sign changes.</summary>
    public void DoUpgradeFeedbackAndUpdate() => Play(PinAnimation.UPGRADE);

    protected virtual void EnableOrUpgradePin()
    {
        if (State == PinGameplayState.ENABLED)
            pinReferences.textUpgradeFeedback.SetActive(true);
        State = PinGameplayState.ENABLED;
        KeepProgress();
        gameplayPinSaveData.newNotification = true;
        SetEnabledPinDate();
        gameplayPinSaveData.SetLastUpdatedDate();
        UpdatePinVisual();
        SetPinPosition();
    }

    // --- place

    /// <summary>False while a pin waits for one of the places of its kind.</summary>
    public bool SetPinPosition()
    {
        if (State == PinGameplayState.DISABLED)
            return false;
        var (position, hasPlace) = (gameplayPinData.pinPosition, true);
        var (showLimit, limit) = GetLimitCanShow();
        if (limit != -1 && showLimit is { useFixedPinPosition: true })
        {
            if (gameplayPinSaveData.pinTypeOrder > limit || Map.mapController?.CheckRepeatedPosition(gameplayPinData.mapPinType, gameplayPinSaveData.pinTypeOrder, gameplayPinData.id) == true)
                gameplayPinSaveData.pinTypeOrder = null;
            gameplayPinSaveData.pinTypeOrder ??= CheckFixedPositions();
            var found = showLimit.GetFixedPinPositionByOrder(gameplayPinSaveData.pinTypeOrder) ?? (IsScoutPin() ? showLimit.scoutShowLimit?.fixedPinPosition : null);
            (position, hasPlace) = (found ?? position, found is not null);
        }
        if (hasPlace)
            Map.RemoveOnNeedingPosition(this);
        else
            Map.AddPinOnNeedingPosition(this);
        Stand(position);
        pinReferences.landmark.Object.SetActive(hasPlace);
        return hasPlace;
    }

    void Stand(Vector2 position) => Object.LocalPosition = new(position.X, 0, position.Y);

    public void HideScalePin(bool hide) => pinReferences.pinScaleTransition.DoTween(!hide);

    public VirtualCamera GetPinCamera() => pinReferences.pinCamera;

    public GameplayPinReferencesComponent GetPinReferences() => pinReferences;

    public void SetCameraPin() => Send(new TriggerChangeSecondaryVirtualCamera(pinReferences.pinCamera, null, CameraTime, pinReferences.mapPinCameraOffset));

    // --- taps

    void OnClickPin()
    {
        if (gameplayPinSaveData.newNotification)
        {
            gameplayPinSaveData.newNotification = false;
            SetNewNotification();
        }
        EnterPinPreAction();
    }

    /// <summary>Opens what the pin offers; a closed one tells what is missing.</summary>
    public void EnterPinPreAction(string? wantedAuction = null)
    {
        Map.SetSelectedPin(this, wantedAuction);
        Send(new TriggerChangePage(PAGE_GAMEPLAY_INFO));
    }

    /// <summary>What it offers is shown, perhaps again after another page: the others make way.</summary>
    public void TakeStage()
    {
        Map.HideUnselectedPins(true);
        isEntered = true;
        UpdateSelectElements();
    }

    /// <summary>What it offers has closed, wherever the player goes from there.</summary>
    public void LeavePinPreAction()
    {
        isEntered = false;
        UpdateSelectElements();
    }

    /// <summary>Starts the first auction without showing what it is.</summary>
    public void GoAuctionDirectly()
    {
        if (gameplayPinData.auctionsData is not [{ auction: { } auction } first, ..])
            return;
        Map.SetSelectedPin(this);
        Send(new OnAuctionEnterButtonPressed(first.auctionId, auction, hasDiscount: false, nameof(CurrencyType.ENERGY)));
    }

    // --- size

    protected override void OnStep()
    {
        if (!isInitialized || Map.mapCameraController is not { } camera)
            return;
        var (far, near) = (camera.GetMinMaxPinSize.X, camera.GetMinMaxPinSize.Y);
        var share = Containers.Get<RuntimeCameraStateScriptable>().Data.GetZoomPercentDistance(camera.GetMinMaxZoom);
        var scale = Maths.Lerp(far, near, 1 - share) * GetPinScale();
        if (scale != currentScale)
            pinReferences.pinParent.LocalScale = new(currentScale = scale);
        FitCityImage();
    }

    public float GetPinScale() => pinScale += (targetPinScale - pinScale) * Easing;

    protected override void OnDestroyed()
    {
        if (isInitialized)
            ReleasePictures();
        isInitialized = false;
    }
}
