namespace Vantor;

/// <summary>A pin of the world map. It decides whether it is hidden, locked or unlocked, and opens its panel.</summary>
public partial class BaseGameplayPin : Component
{
    public const string PAGE_GAMEPLAY_INFO = MapPages.Info;

    const float CameraTime = 1, Easing = 0.4f;

    /// <summary>If the list isn't empty, only these requirements can lock the pin.</summary>
    public List<RequirementsType> onlyThisRequirementsToCanPlay = [];
    public List<MapPinType> showUpgradeFeedback = [MapPinType.STORAGE, MapPinType.BIG_FIVE];
    public GameplayPinReferencesComponent pinReferences = null!;

    /// <summary>The pin's current scale factor and the one that it moves towards.</summary>
    public float pinScale = 1, targetPinScale = 1;

    public GameplayPinData gameplayPinData = new();

    /// <summary>State of the pin that is saved on this device.</summary>
    public GameplayLocalPinSaveData gameplayPinSaveData = new();

    RequirementsType[]? ignoreRequirements;
    float currentScale;

    /// <summary>True if the pin was visible on the map at the last check of the player's progress.</summary>
    public bool isShow { get; set; }

    /// <summary>True if the pin's requirements were met at that check.</summary>
    public bool isPlayable { get; set; }

    /// <summary>Progress that this type of pin counts; null if it counts nothing.</summary>
    protected int? countValue { get; private set; }

    protected bool isInitialized { get; private set; }

    protected static PlayerMapLocalGameplayPinsData Map => DataContainers.Get<RuntimePlayerMapGameplaysPinsScriptable>().Data;

    protected static MapGameplayPinsData MapSettings => DataContainers.Get<SettingsMapGameplayPinsScriptable>().Data;

    protected static PlayerData Player => DataContainers.Get<RuntimePlayerDataScriptable>().Data;

    protected static RuntimeCatalogScriptableData Catalog => DataContainers.Get<RuntimeCatalogScriptable>().Data;

    PinGameplayState State
    {
        get => gameplayPinSaveData.pinState;
        set => gameplayPinSaveData.pinState = value;
    }

    /// <param name="saveRecord">null for a pin that this device hasn't saved yet.</param>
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
            ignoreRequirements = [.. Enum.GetValues<RequirementsType>()
                .Where(one => one is >= 0 and < RequirementsType.LENGTH && !onlyThisRequirementsToCanPlay.Contains(one))];
        pinReferences.SetCallbacks(OnClickPin, UpdateState, UpdateState, EnableOrUpgradePin);
        gameplayPinData.InitializeReferencesRequirements();
        if (saveRecord is null)
            Map.AddSavePinOnMap(saveRecord = GetNewSave());
        gameplayPinSaveData = saveRecord;
        MoveTo(gameplayPinData.pinPosition);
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

    /// <summary>Updates the pin's state from the player's progress. If the pin was unlocked or upgraded, it waits until the map plays its animation.</summary>
    /// <param name="ignoreFeedback">Applies the new state at once, without an animation.</param>
    public void SetStatePin(bool ignoreFeedback)
    {
        isPlayable = Map.CanPlay(this, null, ignoreRequirements);
        isShow = Map.CanShow(this);
        countValue = GetCurrentPinCountValue();
        if (countValue < gameplayPinSaveData.countValue)
            gameplayPinSaveData.countValue = countValue;
        // an earlier visit to the map may have ended before the pin's animation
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
        SaveProgress();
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

    /// <summary>
    /// Returns whether the pin may play an animation. The first pin of the game is unlocked without one, except in the tutorial that introduces it.
    /// </summary>
    bool CheckConditionsToIgnoreFeedback() => HelperCore.CheckTutorial(TutorialStageType.Haul) || State != PinGameplayState.DISABLED
        || gameplayPinData.mapPinType != MapPinType.STORAGE
        || !Enum.TryParse<InvestmentType>(gameplayPinData.trackingId, out var investment) || investment != InvestmentType.LOW;

    bool CheckNeedFeedbackUpdate() => State != PinGameplayState.ENABLED && gameplayPinSaveData.enabledDate is null || CheckChangeSavedValueUpdate();

    bool CheckChangeSavedValueUpdate() => State == PinGameplayState.ENABLED && showUpgradeFeedback.Contains(gameplayPinData.mapPinType)
        && countValue is not (null or 0) && gameplayPinSaveData.countValue < countValue;

    // --- overridden by the types of pins

    protected virtual int? GetCurrentPinCountValue() => null;

    /// <summary>Of the collections that the player has begun, only the first ones have a pin on the map. The settings limit their number.</summary>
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

    // --- animations

    /// <summary>Stores the current progress. An upgrade animation is due when the progress has grown beyond it.</summary>
    protected virtual void SaveProgress() => gameplayPinSaveData.countValue = countValue;

    public void DoEnableFeedBackAndUpdate()
    {
        Play(PinAnimation.ENABLE);
        EnableOrUpgradePin();
    }

    /// <summary>Starts the upgrade animation, which updates the pin when it reaches its event.</summary>
    public void DoUpgradeFeedbackAndUpdate() => Play(PinAnimation.UPGRADE);

    protected virtual void EnableOrUpgradePin()
    {
        if (State == PinGameplayState.ENABLED)
            pinReferences.textUpgradeFeedback.SetActive(true);
        State = PinGameplayState.ENABLED;
        SaveProgress();
        gameplayPinSaveData.newNotification = true;
        SetEnabledPinDate();
        gameplayPinSaveData.SetLastUpdatedDate();
        UpdatePinVisual();
        SetPinPosition();
    }

    // --- position

    /// <summary>Moves the pin to its position. Returns false if it has to wait for one of the fixed positions of its type.</summary>
    public bool SetPinPosition()
    {
        if (State == PinGameplayState.DISABLED)
            return false;
        var (position, hasPlace) = (gameplayPinData.pinPosition, true);
        var (showLimit, limit) = GetLimitCanShow();
        if (limit != -1 && showLimit is { useFixedPinPosition: true })
        {
            if (gameplayPinSaveData.pinTypeOrder > limit
                || Map.mapController?.CheckRepeatedPosition(gameplayPinData.mapPinType, gameplayPinSaveData.pinTypeOrder, gameplayPinData.id) == true)
                gameplayPinSaveData.pinTypeOrder = null;
            gameplayPinSaveData.pinTypeOrder ??= CheckFixedPositions();
            var found = showLimit.GetFixedPinPositionByOrder(gameplayPinSaveData.pinTypeOrder)
                ?? (IsScoutPin() ? showLimit.scoutShowLimit?.fixedPinPosition : null);
            (position, hasPlace) = (found ?? position, found is not null);
        }
        if (hasPlace)
            Map.RemoveOnNeedingPosition(this);
        else
            Map.AddPinOnNeedingPosition(this);
        MoveTo(position);
        pinReferences.landmark.Object.SetActive(hasPlace);
        return hasPlace;
    }

    void MoveTo(Vector2 position) => Object.LocalPosition = new(position.X, 0, position.Y);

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

    /// <summary>Opens the pin's panel. For a locked pin, the panel shows what is missing.</summary>
    public void EnterPinPreAction(string? wantedAuction = null)
    {
        Map.SetSelectedPin(this, wantedAuction);
        Send(new TriggerChangePage(PAGE_GAMEPLAY_INFO));
    }

    /// <summary>Highlights this pin while its panel is open and hides the others.</summary>
    public void HighlightPin()
    {
        Map.HideUnselectedPins(true);
        isPanelOpen = true;
        UpdateSelectElements();
    }

    /// <summary>Ends the highlight when the panel closes.</summary>
    public void LeavePinPreAction()
    {
        isPanelOpen = false;
        UpdateSelectElements();
    }

    /// <summary>Starts the pin's first auction without opening the panel.</summary>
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
        var share = DataContainers.Get<RuntimeCameraStateScriptable>().Data.GetZoomPercentDistance(camera.GetMinMaxZoom);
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
