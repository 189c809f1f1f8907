namespace Vantor;

/// <summary>
/// A pin on the world map: a sign that offers one or more auctions. It decides whether it is hidden, locked or unlocked, and opens its panel.
/// </summary>
public partial class BaseGameplayPin : Component
{
    public const string PAGE_GAMEPLAY_INFO = MapPageNames.AuctionInfo;

    const float CameraSeconds = 1;

    /// <summary>
    /// Seconds after which the signs appear again when a pin's panel closes. Before that, the camera is so close that they would look very large.
    /// </summary>
    public const float SecondsUntilSignsReturn = 0.25f;

    /// <summary>The part of the difference to its target by which the map pin's scale changes in each frame.</summary>
    const float ScaleEasing = 0.4f;

    /// <summary>The only types of requirements that can lock this map pin. If the list is empty, all types can.</summary>
    public List<RequirementsType> onlyThisRequirementsToCanPlay = [];

    /// <summary>The types of map pins that play an upgrade animation when the player's progress has increased.</summary>
    public List<MapPinType> showUpgradeFeedback = [MapPinType.STORAGE, MapPinType.BIG_FIVE];
    public GameplayPinReferencesComponent pinReferences = null!;

    /// <summary>The map pin's current scale, which gradually approaches <see cref="targetPinScale"/>.</summary>
    public float pinScale = 1;

    /// <summary>The scale towards which pinScale gradually moves.</summary>
    public float targetPinScale = 1;

    public GameplayPinData gameplayPinData = new();

    /// <summary>The map pin's state that is saved on this device.</summary>
    public GameplayLocalPinSaveData gameplayPinSaveData = new();

    /// <summary>The types of requirements that can't lock this map pin, or null if all types can.</summary>
    RequirementsType[]? ignoreRequirements;

    /// <summary>The scale that the sign has now. It depends on <see cref="pinScale"/> and on the distance of the camera.</summary>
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

    /// <summary>The number of the fixed position that the map pin occupies, or null if it has none. This number is saved on this device.</summary>
    int? FixedPositionNumber
    {
        get => gameplayPinSaveData.pinTypeOrder;
        set => gameplayPinSaveData.pinTypeOrder = value;
    }

    /// <param name="saveRecord">The map pin's saved state, or null if this device hasn't saved one yet.</param>
    public virtual void Fill(GameplayPinData pinData, GameplayLocalPinSaveData? saveRecord)
    {
        gameplayPinData = pinData;
        pinReferences.houseModel.ModelName = GetHouseModelName(pinData);
        pinReferences.houseModel.Object.SetActive(false);
        InitializePin(saveRecord);
    }

    /// <summary>Returns the name of the 3D model behind the map pin's sign, or an empty text if the pin has only a sign.</summary>
    static string GetHouseModelName(GameplayPinData pin)
    {
        if (pin.cityPlace != CityPlace.NONE)
            return $"map_place_{pin.cityPlace}".ToLowerInvariant();

        // some collections and categories have a model with their own name
        return ModelLibrary.Shared.ContainsModel(pin.trackingId) ? pin.trackingId : "";
    }

    void InitializePin(GameplayLocalPinSaveData? saveRecord)
    {
        ignoreRequirements = GetIgnoredRequirementTypes();
        pinReferences.SetCallbacks(
            click: OnClickPin,
            startsInTimeUp: UpdateAvailability,
            endsInTimeUp: UpdateAvailability,
            upgradeAnimationEvent: EnableOrUpgradePin);
        gameplayPinData.InitializeReferencesRequirements();

        gameplayPinSaveData = saveRecord ?? AddNewSave();
        MovePinTo(gameplayPinData.pinPosition);
        GameData.MapPins.AddPinOnMap(this);

        ShowSavedState();
        UpdateAvailability();
        isInitialized = true;
    }

    /// <summary>Shows the map pin as the player last saw it. If it has been unlocked or upgraded since, the map can then show this with an animation.</summary>
    void ShowSavedState()
    {
        var wasVisible = PinState != PinGameplayState.DISABLED;
        if (!wasVisible)
            return;

        PlayAnimation(PinAnimation.IDLE);
        UpdatePinVisual();
    }

    /// <summary>Returns all types of requirements that aren't in <see cref="onlyThisRequirementsToCanPlay"/>, or null if that list is empty.</summary>
    RequirementsType[]? GetIgnoredRequirementTypes()
    {
        if (onlyThisRequirementsToCanPlay.Count == 0)
            return null;

        var allTypes = Enum.GetValues<RequirementsType>().Where(static type => type is >= 0 and < RequirementsType.LENGTH);
        return [.. allTypes.Where(type => !onlyThisRequirementsToCanPlay.Contains(type))];
    }

    GameplayLocalPinSaveData AddNewSave()
    {
        var saveRecord = GetNewSave();
        GameData.MapPins.AddSavePinOnMap(saveRecord);
        return saveRecord;
    }

    protected virtual GameplayLocalPinSaveData GetNewSave() => new() { pinId = gameplayPinData.id, specificValues = null };

    void PlayAnimation(PinAnimation animation) => pinReferences.pinAnimator.Play(animation.ToString().ToLowerInvariant());

    // --- state

    /// <summary>Hides, locks or unlocks the map pin, as the player's progress and the time require.</summary>
    void UpdateAvailability() => SetStatePin(ignoreFeedback: false);

    /// <summary>
    /// Updates whether the pin is hidden, locked or unlocked. A pin that was unlocked or upgraded stays as it was until the map plays its animation.
    /// </summary>
    /// <param name="ignoreFeedback">True to apply the new state immediately, without an animation.</param>
    public void SetStatePin(bool ignoreFeedback)
    {
        isPlayable = GameData.MapPins.CanPlay(this, extraParameter: null, ignoreSubTypes: ignoreRequirements);
        isShow = GameData.MapPins.CanShow(this);
        UpdateProgress();

        // UnlockPin decides again whether the pin waits for an animation
        GameData.MapPins.StopWaitingForAnimation(this);

        if (!isShow)
            HidePin();
        else if (!isPlayable)
            LockPin();
        else
            UnlockPin(skipsAnimation: ignoreFeedback);
        UpdatePinVisual();
    }

    /// <summary>Updates the player's progress. If it has decreased, also saves it, so that the next increase is shown as an upgrade.</summary>
    void UpdateProgress()
    {
        countValue = GetCurrentPinCountValue();
        if (countValue < gameplayPinSaveData.countValue)
            gameplayPinSaveData.countValue = countValue;
    }

    /// <summary>Unlocks or upgrades the map pin. If the map must show this with an animation, the pin only begins to wait for the animation.</summary>
    void UnlockPin(bool skipsAnimation)
    {
        var hasAnimation = HasUnlockOrUpgradeAnimation();
        PlayAnimation(PinAnimation.IDLE);

        if (hasAnimation && !skipsAnimation)
        {
            // the map unlocks or upgrades the pin when it plays the animation
            GameData.MapPins.StartWaitingForAnimation(this);
            SetPinPosition();
        }
        else
            EnablePin(savesUpdateDate: hasAnimation);
    }

    /// <summary>Returns whether the map should play an animation, because the pin has been unlocked or upgraded since the player last saw it.</summary>
    bool HasUnlockOrUpgradeAnimation() => CheckConditionsToIgnoreFeedback() && CheckNeedFeedbackUpdate();

    /// <summary>Unlocks the map pin without an animation, and saves the player's progress.</summary>
    /// <param name="savesUpdateDate">True to save the current time as that of the pin's last update.</param>
    void EnablePin(bool savesUpdateDate)
    {
        PinState = PinGameplayState.ENABLED;
        SaveFirstUnlockDate();
        if (savesUpdateDate)
            gameplayPinSaveData.SetLastUpdatedDate();
        SaveProgress();
        SetPinPosition();
    }

    /// <summary>Shows the map pin as locked, even if the player had unlocked it before.</summary>
    void LockPin()
    {
        PlayAnimation(PinAnimation.IDLE);
        PinState = PinGameplayState.BLOCKED;
        gameplayPinSaveData.SetAppearedDate();
        gameplayPinSaveData.ForgetUnlockDates();
        gameplayPinSaveData.newNotification = false;
        SetPinPosition();
    }

    void HidePin()
    {
        var wasVisible = PinState != PinGameplayState.DISABLED;
        if (wasVisible)
            PlayAnimation(PinAnimation.HIDE);

        // the animation only hides the sign
        pinReferences.houseModel.Object.SetActive(false);

        PinState = PinGameplayState.DISABLED;
        gameplayPinSaveData.ResetApparedDate();
        gameplayPinSaveData.ForgetUnlockDates();
        gameplayPinSaveData.ResetPinSavedValues();
    }

    public (bool IsPlayable, bool IsShow) GetPinState() => (isPlayable, isShow);

    public bool CheckHidePin() => !isShow;

    public bool CheckSetLockedPin() => isShow && !isPlayable;

    public bool IsScoutPin() => GameData.MapPins.IsScoutPin(this);

    /// <summary>Returns true if the map pin may play an animation when its state changes, and false if the animation must be left out.</summary>
    bool CheckConditionsToIgnoreFeedback() => !AppearsWithoutAnimation();

    /// <summary>Returns whether this is a cheap storage pin that is about to appear on the map. Returns false in the tutorial stage Haul.</summary>
    bool AppearsWithoutAnimation()
    {
        var isAppearing = PinState == PinGameplayState.DISABLED;
        var isCheapStoragePin = gameplayPinData.mapPinType == MapPinType.STORAGE && gameplayPinData.GetInvestmentType() == InvestmentType.LOW;
        return isAppearing && isCheapStoragePin && !HelperCore.CheckTutorial(TutorialStageType.Haul);
    }

    /// <summary>Returns whether the map pin has been unlocked or upgraded since the player last saw it.</summary>
    bool CheckNeedFeedbackUpdate()
    {
        var isUnlockedNow = PinState != PinGameplayState.ENABLED && gameplayPinSaveData.enabledDate is null;
        return isUnlockedNow || CheckChangeSavedValueUpdate();
    }

    /// <summary>Returns whether the player's progress at this map pin has increased, for types of pins that show this as an upgrade.</summary>
    bool CheckChangeSavedValueUpdate()
    {
        var showsUpgrades = PinState == PinGameplayState.ENABLED && showUpgradeFeedback.Contains(gameplayPinData.mapPinType);
        var hasMoreProgress = countValue > 0 && gameplayPinSaveData.countValue < countValue;
        return showsUpgrades && hasMoreProgress;
    }

    // --- overridden by the types of pins

    /// <summary>Returns the player's progress at this map pin, or null if this type of pin has no progress.</summary>
    protected virtual int? GetCurrentPinCountValue() => null;

    /// <summary>
    /// Returns additional requirements for showing the map pin, and whether each of them is met. Pins for collections can have one, because the number of
    /// collections on the map is limited.
    /// </summary>
    public virtual List<(RequirementsType Type, bool Holds)> CheckSpecificPinRequirementsToShow()
    {
        var maxCollections = GameData.MapPinSettings.GetLimitCanShowByPinType(gameplayPinData.mapPinType).Limit;
        var hasLimit = maxCollections >= 0;
        return hasLimit ? CheckCollectionLimit(maxCollections) : [];
    }

    /// <summary>
    /// Checks whether one of the limited places on the map is left for the pin's collection. The unfinished collections that the player began first take these
    /// places. The result is empty if the pin's collection needs no place, and places are left.
    /// </summary>
    List<(RequirementsType Type, bool Holds)> CheckCollectionLimit(int maxCollections)
    {
        var freePlaces = maxCollections;
        foreach (var (collection, record) in GameData.MapPins.mapCollectionsUnlockedInOrder)
        {
            if (freePlaces == 0)
                return [(RequirementsType.PIN_LIMIT_ORDER, Holds: false)];

            var isUnfinished = collection.collectionType == CollectionType.NORMAL && !record.HasCompletedAtLeastOnceTime();
            if (!isUnfinished)
                continue;

            var isCollectionOfPin = collection.collectionId == gameplayPinData.trackingId;
            if (isCollectionOfPin)
                return [(RequirementsType.PIN_LIMIT_ORDER, Holds: true)];
            freePlaces--;
        }

        return [];
    }

    /// <summary>Returns additional reasons for hiding the map pin, and whether each of them applies. Pins that are shown for a limited time have one.</summary>
    public virtual List<(RequirementsType Type, bool Holds)> CheckSpecificPinRequirementsToHide()
    {
        List<(RequirementsType Type, bool Holds)> results = [];
        foreach (var requirement in gameplayPinData.hideWhen)
            if (requirement.requirementSubType == RequirementsType.PIN_DURATION)
                results.Add((RequirementsType.PIN_DURATION, PlayerMapLocalGameplayPinsData.CheckTimerDurationCanHide(gameplayPinSaveData)));
        return results;
    }

    void SaveFirstUnlockDate() => SetEnabledPinDate();

    /// <summary>Saves when the map pin appeared and when it was unlocked, unless this has already been saved.</summary>
    protected virtual void SetEnabledPinDate()
    {
        gameplayPinSaveData.SetAppearedDate();
        gameplayPinSaveData.SetEnabledDate(gameplayPinData.hideWhen);
    }

    protected virtual (PinTypeShowLimitData? ShowLimit, int Limit) GetLimitCanShow() =>
        GameData.MapPinSettings.GetLimitCanShowByPinType(gameplayPinData.mapPinType);

    int? FindFreePositionNumber() => CheckFixedPositions();

    /// <summary>Returns the number of a free fixed position for this map pin, or null if all are occupied.</summary>
    protected virtual int? CheckFixedPositions() => GameData.MapPins.mapController?.GetAvailablePosition(gameplayPinData.mapPinType);

    // --- animations

    /// <summary>
    /// Saves the player's current progress at this map pin. An upgrade animation is played when the progress has increased since it was saved.
    /// </summary>
    protected virtual void SaveProgress() => gameplayPinSaveData.countValue = countValue;

    /// <summary>Unlocks the map pin, and starts the animation in which it appears.</summary>
    public void DoEnableFeedBackAndUpdate()
    {
        PlayAnimation(PinAnimation.ENABLE);
        EnableOrUpgradePin();
    }

    /// <summary>Starts the animation of an upgraded map pin. The pin itself is updated in the middle of this animation.</summary>
    public void DoUpgradeFeedbackAndUpdate() => PlayAnimation(PinAnimation.UPGRADE);

    /// <summary>Unlocks the map pin, or updates its progress if it is already unlocked. Marks it as new in both cases.</summary>
    protected virtual void EnableOrUpgradePin()
    {
        // an arrow rises from the sign of an upgraded pin
        var isUpgrade = PinState == PinGameplayState.ENABLED;
        if (isUpgrade)
            pinReferences.textUpgradeFeedback.SetActive(true);

        PinState = PinGameplayState.ENABLED;
        SaveProgress();
        gameplayPinSaveData.newNotification = true;
        SaveFirstUnlockDate();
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

        var position = ChoosePosition();
        var hasPosition = position is not null;
        GameData.MapPins.SetWaitsForPosition(this, isWaiting: !hasPosition);

        // a waiting pin is at the position from its settings, without its house
        MovePinTo(position ?? gameplayPinData.pinPosition);
        pinReferences.houseModel.Object.SetActive(hasPosition);
        return hasPosition;
    }

    /// <summary>
    /// Returns the position from the map pin's settings. Pins of some types share a few fixed positions instead. For them, returns one of these, or null if
    /// all are occupied.
    /// </summary>
    Vector2? ChoosePosition()
    {
        var (showLimit, maxPins) = GetLimitCanShow();

        // -1 means that any number of such pins can be on the map
        var usesFixedPositions = maxPins != -1 && showLimit?.useFixedPinPosition == true;
        return usesFixedPositions ? OccupyFixedPosition(showLimit!, maxPins) : gameplayPinData.pinPosition;
    }

    /// <summary>Returns the fixed position that this map pin occupies. If it has none yet, occupies a free one. Returns null if none is free.</summary>
    /// <param name="positionCount">The fixed positions have numbers up to this one.</param>
    Vector2? OccupyFixedPosition(PinTypeShowLimitData showLimit, int positionCount)
    {
        var stillExists = FixedPositionNumber <= positionCount;
        if (!stillExists || IsPositionTakenByOtherPin())
            FixedPositionNumber = null;

        FixedPositionNumber ??= FindFreePositionNumber();
        var position = showLimit.GetFixedPinPositionByOrder(FixedPositionNumber);

        // if all positions are occupied, there is an additional one for the pin where the scout searches
        if (position is null && IsScoutPin())
            return showLimit.scoutShowLimit?.fixedPinPosition;
        return position;
    }

    bool IsPositionTakenByOtherPin() => GameData.MapPins.mapController?.CheckRepeatedPosition(
        gameplayPinData.mapPinType, FixedPositionNumber, ignorePinId: gameplayPinData.id) == true;

    void MovePinTo(Vector2 position) => Object.LocalPosition = new(position.X, 0, position.Y);

    /// <summary>Shows or hides the map pin's sign with an animation.</summary>
    /// <param name="delaySeconds">Seconds until the animation begins.</param>
    public void SetSignVisible(bool isVisible, float delaySeconds = 0)
    {
        pinReferences.pinScaleTransition.enterDelay = delaySeconds;
        pinReferences.pinScaleTransition.exitDelay = delaySeconds;
        HideScalePin(hide: !isVisible);
    }

    public void HideScalePin(bool hide) => GrowOrShrink(pinReferences.pinScaleTransition, isVisible: !hide);

    /// <summary>Lets a part of the map pin grow or shrink. It shrinks quickly, because the camera is on its way to the pin, and the part would look large.</summary>
    static void GrowOrShrink(TweenTransition part, bool isVisible)
    {
        const float growSeconds = 0.35f, shrinkSeconds = 0.18f;
        part.movementTime = isVisible ? growSeconds : shrinkSeconds;
        part.tweenType = isVisible ? Ease.BackOut : Ease.QuadIn;
        part.DoTween(isVisible);
    }

    public VirtualCamera GetPinCamera() => pinReferences.pinCamera;

    public GameplayPinReferencesComponent GetPinReferences() => pinReferences;

    /// <summary>Moves the camera to the map pin, so that the pin is beside its panel or, in a tall window, above it.</summary>
    public void SetCameraPin()
    {
        // a tall window is so narrow that the whole house is only visible from farther away
        const float distanceFactorInTallWindow = 1.5f;
        var isWindowTall = World.Ui.IsScreenTall;
        var distanceFactor = isWindowTall ? distanceFactorInTallWindow : 1;
        pinReferences.pinCamera.FollowOffset = MapPinFactory.CameraOffsetFromPin * distanceFactor;

        // where the pin is on the screen, as fractions of its size
        var positionAbovePanel = new Vector2(0.5f, 0.57f);
        var positionBesidePanel = pinReferences.mapPinCameraOffset;
        var positionOnScreen = isWindowTall ? positionAbovePanel : positionBesidePanel;
        HelperCore.ShowSecondaryCamera(pinReferences.pinCamera, positionOnScreen, CameraSeconds);
    }

    // --- taps

    /// <summary>Opens the panel of the map pin. The pin is then no longer marked as new.</summary>
    void OnClickPin()
    {
        if (gameplayPinSaveData.newNotification)
        {
            gameplayPinSaveData.newNotification = false;
            SetNewNotification();
        }

        OpenPanel();
    }

    /// <summary>Opens the panel that shows the map pin's auctions.</summary>
    /// <param name="requestedAuction">The ID of the auction that the panel should show, or null to let the panel choose one.</param>
    public void OpenPanel(string? requestedAuction = null) => EnterPinPreAction(requestedAuction);

    /// <summary>Selects the map pin, and opens its panel. For a locked pin, the panel shows what the player still needs.</summary>
    public void EnterPinPreAction(string? requestedAuction = null)
    {
        GameData.MapPins.SetSelectedPin(this, requestedAuction);
        Send(new TriggerChangePage(PAGE_GAMEPLAY_INFO));
    }

    /// <summary>Highlights this map pin and hides all others while its panel is open.</summary>
    public void ShowAsSelected()
    {
        GameData.MapPins.HideUnselectedPins(hide: true);
        isPanelOpen = true;
        UpdateSelectElements();
    }

    /// <summary>Ends the highlight of the map pin when its panel is closed.</summary>
    public void EndSelection()
    {
        isPanelOpen = false;
        UpdateSelectElements();
    }

    /// <summary>Starts the map pin's first auction without opening the pin's panel. The player pays with energy.</summary>
    public void GoAuctionDirectly()
    {
        var offer = gameplayPinData.auctionsData.FirstOrDefault();
        if (offer?.auction is null)
            return;

        GameData.MapPins.SetSelectedPin(this);
        Send(new OnAuctionEnterButtonPressed(offer.auctionId, offer.auction, hasDiscount: false, paymentCurrency: nameof(CurrencyType.ENERGY)));
    }

    // --- size

    protected override void OnStep()
    {
        var camera = GameData.MapPins.mapCameraController;
        if (!isInitialized || camera is null)
            return;

        UpdateScale(camera);
        KeepPlacePictureOnScreen();
    }

    /// <summary>Adapts the size of the sign to the distance of the camera.</summary>
    void UpdateScale(MapCameraControllerNew camera)
    {
        var scaleIfFar = camera.GetMinMaxPinSize.X;
        var scaleIfNear = camera.GetMinMaxPinSize.Y;

        // 0 if the camera is as far away as possible, and 1 if it is as near as possible
        var nearness = 1 - GameData.Get<RuntimeCameraStateScriptable>().Data.GetZoomPercentDistance(camera.GetMinMaxZoom);
        var scale = Maths.Lerp(scaleIfFar, scaleIfNear, nearness) * GetPinScale();
        scale *= GetScaleBelowTopBar(scale);
        if (scale == currentScale)
            return;

        currentScale = scale;
        pinReferences.pinParent.LocalScale = new(scale);
        PlaceLabels();
    }

    /// <summary>Returns a factor with which the sign ends below the bar at the top of the screen: 1 if it has enough space, and 0 if it would be tiny.</summary>
    float GetScaleBelowTopBar(float signScale)
    {
        const float minFraction = 0.4f;
        var signHeight = new Vector3(0, pinReferences.signModel.Model.Bounds.Max.Y * signScale, 0);
        var lowerY = World.Cameras.WorldToScreen(Object.Position).Y;
        var upperY = World.Cameras.WorldToScreen(Object.Position + signHeight).Y;

        // behind the camera, everything is upside down
        var isInFrontOfCamera = upperY > lowerY;
        if (!isInFrontOfCamera)
            return 1;

        // how much of the sign's height is below the top bar, from 0 to 1
        var availableHeight = MapSignLabels.GetTopBarPixelY(World) - lowerY;
        var fittingFraction = Math.Clamp(availableHeight / (upperY - lowerY), 0, 1);

        // a sign that doesn't fit becomes even smaller than necessary, until it is gone at minFraction
        var extraScale = Maths.InverseLerp(minFraction, 1, fittingFraction);
        return fittingFraction * extraScale;
    }

    /// <summary>Moves <see cref="pinScale"/> a little closer to its target, and returns it. Called once in each frame.</summary>
    public float GetPinScale()
    {
        pinScale += (targetPinScale - pinScale) * ScaleEasing;
        return pinScale;
    }

    protected override void OnDestroyed()
    {
        if (isInitialized)
            ReleasePictures();
        isInitialized = false;
    }
}
