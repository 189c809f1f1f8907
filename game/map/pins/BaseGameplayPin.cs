namespace Vantor;

/// <summary>
/// A pin on the world map: a sign that offers one or more auctions. It decides whether it is hidden, locked or unlocked, and opens its panel.
/// </summary>
public partial class BaseGameplayPin : Component
{
    public const string PAGE_GAMEPLAY_INFO = MapPageNames.AuctionInfo;

    const float CameraSeconds = 1, ScaleEasing = 0.4f;

    /// <summary>The only types of requirements that can lock this map pin. If the list is empty, all types can.</summary>
    public List<RequirementsType> onlyThisRequirementsToCanPlay = [];
    public List<MapPinType> showUpgradeFeedback = [MapPinType.STORAGE, MapPinType.BIG_FIVE];
    public GameplayPinReferencesComponent pinReferences = null!;

    /// <summary>The map pin's current scale, which gradually approaches <see cref="targetPinScale"/>.</summary>
    public float pinScale = 1;

    /// <summary>The scale towards which pinScale gradually moves.</summary>
    public float targetPinScale = 1;

    public GameplayPinData gameplayPinData = new();

    /// <summary>The map pin's state that is saved on this device.</summary>
    public GameplayLocalPinSaveData gameplayPinSaveData = new();

    RequirementsType[]? ignoreRequirements;
    float currentScale;

    /// <summary>True if the pin should be visible on the map. Updated by <see cref="SetStatePin"/>.</summary>
    public bool isShow { get; set; }

    /// <summary>True if the player meets the requirements of at least one of the map pin's auctions. Updated by <see cref="SetStatePin"/>.</summary>
    public bool isPlayable { get; set; }

    /// <summary>The player's progress at this map pin, for example the number of found items. Null if this type of pin has no progress.</summary>
    protected int? countValue { get; private set; }

    protected bool isInitialized { get; private set; }

    PinGameplayState PinState
    {
        get => gameplayPinSaveData.pinState;
        set => gameplayPinSaveData.pinState = value;
    }

    /// <param name="saveRecord">The map pin's saved state, or null if this device hasn't saved one yet.</param>
    public virtual void Fill(GameplayPinData pinData, GameplayLocalPinSaveData? saveRecord)
    {
        gameplayPinData = pinData;
        pinReferences.houseModel.ModelName = pinData.cityPlace != CityPlace.NONE ? $"map_place_{pinData.cityPlace}".ToLowerInvariant()
            : ModelLibrary.Shared.ContainsModel(pinData.trackingId) ? pinData.trackingId : "";
        pinReferences.houseModel.Object.SetActive(false);
        InitializePin(saveRecord);
    }

    void InitializePin(GameplayLocalPinSaveData? saveRecord)
    {
        if (onlyThisRequirementsToCanPlay.Count > 0)
            ignoreRequirements = [.. Enum.GetValues<RequirementsType>()
                .Where(type => type is >= 0 and < RequirementsType.LENGTH && !onlyThisRequirementsToCanPlay.Contains(type))];
        pinReferences.SetCallbacks(OnClickPin, UpdateState, UpdateState, EnableOrUpgradePin);
        gameplayPinData.InitializeReferencesRequirements();
        if (saveRecord is null)
            GameData.MapPins.AddSavePinOnMap(saveRecord = GetNewSave());
        gameplayPinSaveData = saveRecord;
        MovePinTo(gameplayPinData.pinPosition);
        GameData.MapPins.AddPinOnMap(this);
        if (PinState != PinGameplayState.DISABLED)
        {
            PlayAnimation(PinAnimation.IDLE);
            UpdatePinVisual();
        }

        SetStatePin(ignoreFeedback: false);
        isInitialized = true;
    }

    protected virtual GameplayLocalPinSaveData GetNewSave() => new() { pinId = gameplayPinData.id, specificValues = null };

    void PlayAnimation(PinAnimation animation) => pinReferences.pinAnimator.Play(animation.ToString().ToLowerInvariant());

    // --- state

    void UpdateState() => SetStatePin(ignoreFeedback: false);

    /// <summary>
    /// Updates whether the pin is hidden, locked or unlocked. A pin that was unlocked or upgraded stays as it was until the map plays its animation.
    /// </summary>
    /// <param name="ignoreFeedback">True to apply the new state immediately, without an animation.</param>
    public void SetStatePin(bool ignoreFeedback)
    {
        isPlayable = GameData.MapPins.CanPlay(this, null, ignoreRequirements);
        isShow = GameData.MapPins.CanShow(this);
        countValue = GetCurrentPinCountValue();
        if (countValue < gameplayPinSaveData.countValue)
            gameplayPinSaveData.countValue = countValue;

        // removes the pin from the list of pending animations, where it may still be from an earlier visit to the map
        GameData.MapPins.RemoveOnNeedingDoFeedback(this);
        if (!isShow)
            HidePin();
        else if (!isPlayable)
            LockPin();
        else
        {
            var needsAnimation = CheckConditionsToIgnoreFeedback() && CheckNeedFeedbackUpdate();
            PlayAnimation(PinAnimation.IDLE);
            if (!needsAnimation || ignoreFeedback)
                EnablePin(isSkipped: needsAnimation);
            else
            {
                GameData.MapPins.AddPinOnNeedingDoFeedback(this);
                SetPinPosition();
            }
        }

        UpdatePinVisual();
    }

    void EnablePin(bool isSkipped)
    {
        PinState = PinGameplayState.ENABLED;
        SetEnabledPinDate();
        if (isSkipped)
            gameplayPinSaveData.SetLastUpdatedDate();
        SaveProgress();
        SetPinPosition();
    }

    void LockPin()
    {
        PlayAnimation(PinAnimation.IDLE);
        PinState = PinGameplayState.BLOCKED;
        gameplayPinSaveData.SetAppearedDate();
        gameplayPinSaveData.ResetEnabledDate();
        gameplayPinSaveData.ResetlastUpdateDate();
        gameplayPinSaveData.newNotification = false;
        SetPinPosition();
    }

    void HidePin()
    {
        if (PinState != PinGameplayState.DISABLED)
            PlayAnimation(PinAnimation.HIDE);
        pinReferences.houseModel.Object.SetActive(false);
        PinState = PinGameplayState.DISABLED;
        gameplayPinSaveData.ResetApparedDate();
        gameplayPinSaveData.ResetEnabledDate();
        gameplayPinSaveData.ResetlastUpdateDate();
        gameplayPinSaveData.ResetPinSavedValues();
    }

    public (bool IsPlayable, bool IsShow) GetPinState() => (isPlayable, isShow);

    public bool CheckHidePin() => !isShow;

    public bool CheckSetLockedPin() => isShow && !isPlayable;

    public bool IsScoutPin() => GameData.MapPins.IsScoutPin(this);

    /// <summary>
    /// Despite its name, returns true if the map pin may play an animation when its state changes. Storage pins of the lowest investment type appear on the map
    /// without an animation, unless the tutorial stage Haul is running.
    /// </summary>
    bool CheckConditionsToIgnoreFeedback() => HelperCore.CheckTutorial(TutorialStageType.Haul) || PinState != PinGameplayState.DISABLED
        || gameplayPinData.mapPinType != MapPinType.STORAGE
        || !Enum.TryParse<InvestmentType>(gameplayPinData.trackingId, out var investment) || investment != InvestmentType.LOW;

    bool CheckNeedFeedbackUpdate() => PinState != PinGameplayState.ENABLED && gameplayPinSaveData.enabledDate is null || CheckChangeSavedValueUpdate();

    bool CheckChangeSavedValueUpdate() => PinState == PinGameplayState.ENABLED && showUpgradeFeedback.Contains(gameplayPinData.mapPinType)
        && countValue is not (null or 0) && gameplayPinSaveData.countValue < countValue;

    // --- overridden by the types of pins

    protected virtual int? GetCurrentPinCountValue() => null;

    /// <summary>
    /// Returns additional requirements for showing the map pin, and whether each of them is met. Pins for collections can have one: the map shows only a
    /// limited number of unfinished collections, in the order in which the player began them.
    /// </summary>
    public virtual List<(RequirementsType Type, bool Holds)> CheckSpecificPinRequirementsToShow()
    {
        var limit = GameData.MapPinSettings.GetLimitCanShowByPinType(gameplayPinData.mapPinType).Limit;
        var shown = 0;
        foreach (var (collection, record) in limit < 0 ? [] : GameData.MapPins.mapCollectionsUnlockedInOrder)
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

    protected virtual (PinTypeShowLimitData? ShowLimit, int Limit) GetLimitCanShow() =>
        GameData.MapPinSettings.GetLimitCanShowByPinType(gameplayPinData.mapPinType);

    protected virtual int? CheckFixedPositions() => GameData.MapPins.mapController?.GetAvailablePosition(gameplayPinData.mapPinType);

    // --- animations

    /// <summary>
    /// Saves the player's current progress at this map pin. An upgrade animation is played when the progress has increased since it was saved.
    /// </summary>
    protected virtual void SaveProgress() => gameplayPinSaveData.countValue = countValue;

    public void DoEnableFeedBackAndUpdate()
    {
        PlayAnimation(PinAnimation.ENABLE);
        EnableOrUpgradePin();
    }

    /// <summary>Starts the animation of an upgraded map pin. The pin itself is updated in the middle of this animation.</summary>
    public void DoUpgradeFeedbackAndUpdate() => PlayAnimation(PinAnimation.UPGRADE);

    protected virtual void EnableOrUpgradePin()
    {
        if (PinState == PinGameplayState.ENABLED)
            pinReferences.textUpgradeFeedback.SetActive(true);
        PinState = PinGameplayState.ENABLED;
        SaveProgress();
        gameplayPinSaveData.newNotification = true;
        SetEnabledPinDate();
        gameplayPinSaveData.SetLastUpdatedDate();
        UpdatePinVisual();
        SetPinPosition();
    }

    // --- position

    /// <summary>Moves the pin to its position on the map. Returns false if the pin must wait, because all fixed positions for its type are occupied.</summary>
    public bool SetPinPosition()
    {
        if (PinState == PinGameplayState.DISABLED)
            return false;

        var position = gameplayPinData.pinPosition;
        var hasPosition = true;
        var (showLimit, limit) = GetLimitCanShow();
        if (limit != -1 && showLimit is { useFixedPinPosition: true })
        {
            if (gameplayPinSaveData.pinTypeOrder > limit
                || GameData.MapPins.mapController?.CheckRepeatedPosition(gameplayPinData.mapPinType,
                    gameplayPinSaveData.pinTypeOrder, gameplayPinData.id) == true)
                gameplayPinSaveData.pinTypeOrder = null;
            gameplayPinSaveData.pinTypeOrder ??= CheckFixedPositions();
            var fixedPosition = showLimit.GetFixedPinPositionByOrder(gameplayPinSaveData.pinTypeOrder)
                ?? (IsScoutPin() ? showLimit.scoutShowLimit?.fixedPinPosition : null);
            position = fixedPosition ?? position;
            hasPosition = fixedPosition is not null;
        }

        if (hasPosition)
            GameData.MapPins.RemoveOnNeedingPosition(this);
        else
            GameData.MapPins.AddPinOnNeedingPosition(this);
        MovePinTo(position);
        pinReferences.houseModel.Object.SetActive(hasPosition);
        return hasPosition;
    }

    void MovePinTo(Vector2 position) => Object.LocalPosition = new(position.X, 0, position.Y);

    public void HideScalePin(bool hide) => pinReferences.pinScaleTransition.DoTween(!hide);

    public VirtualCamera GetPinCamera() => pinReferences.pinCamera;

    public GameplayPinReferencesComponent GetPinReferences() => pinReferences;

    public void SetCameraPin() => HelperCore.ShowSecondaryCamera(pinReferences.pinCamera, pinReferences.mapPinCameraOffset,
        secondsUntilArrival: CameraSeconds);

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

    /// <summary>Opens the panel that shows the map pin's auctions. For a locked pin, the panel shows what the player still needs.</summary>
    public void EnterPinPreAction(string? requestedAuction = null)
    {
        GameData.MapPins.SetSelectedPin(this, requestedAuction);
        Send(new TriggerChangePage(PAGE_GAMEPLAY_INFO));
    }

    /// <summary>Highlights this map pin and hides all others while its panel is open.</summary>
    public void ShowAsSelected()
    {
        GameData.MapPins.HideUnselectedPins(true);
        isPanelOpen = true;
        UpdateSelectElements();
    }

    /// <summary>Ends the highlight of the map pin when its panel is closed.</summary>
    public void EndSelection()
    {
        isPanelOpen = false;
        UpdateSelectElements();
    }

    /// <summary>Starts the first auction in the map pin's list, without showing the panel on which the player normally presses the entry button.</summary>
    public void GoAuctionDirectly()
    {
        if (gameplayPinData.auctionsData is not [{ auction: { } auction } first, ..])
            return;
        GameData.MapPins.SetSelectedPin(this);
        Send(new OnAuctionEnterButtonPressed(first.auctionId, auction, hasDiscount: false, nameof(CurrencyType.ENERGY)));
    }

    // --- size

    protected override void OnStep()
    {
        if (!isInitialized || GameData.MapPins.mapCameraController is not { } camera)
            return;

        var farScale = camera.GetMinMaxPinSize.X;
        var nearScale = camera.GetMinMaxPinSize.Y;
        var zoomFraction = GameData.Get<RuntimeCameraStateScriptable>().Data.GetZoomPercentDistance(camera.GetMinMaxZoom);
        var scale = Maths.Lerp(farScale, nearScale, 1 - zoomFraction) * GetPinScale();
        if (scale != currentScale)
            pinReferences.pinParent.LocalScale = new(currentScale = scale);
        ShrinkCityImage();
    }

    public float GetPinScale() => pinScale += (targetPinScale - pinScale) * ScaleEasing;

    protected override void OnDestroyed()
    {
        if (isInitialized)
            ReleasePictures();
        isInitialized = false;
    }
}
