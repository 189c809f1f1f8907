namespace Vantor;

/// <summary>Moves the map's camera to pins, and assigns fixed positions to pins that need one.</summary>
public partial class MapController
{
    /// <summary>Maximum distance from a focused map pin to the centre of the view, in metres to the north or south.</summary>
    const int MaxFocusOffset = 18;

    /// <summary>
    /// The area of the map that the shortcut bar covers, measured from the point at which the camera looks. The unit is the distance of the camera from that
    /// point.
    /// </summary>
    static readonly Box2 shortcutBarArea = new(new(-0.24f, 0.22f), new(0.3f, 0.38f));

    /// <summary>Switches to the map. Remembers the requested pin, to which the camera moves as soon as the map is open.</summary>
    void OnFocusMapPin(TriggerFocusMapPin request)
    {
        auctionIdFocus = request.auctionId;
        pinIdFocus = request.pinId;
        SkipsPinAnimations = request.immediate;
        enterPin = request.enterPin;

        PreloadMap();
        SwitchToMapCamera(request.callback);
    }

    /// <summary>Loads the models of the map, unless this has already happened.</summary>
    void PreloadMap()
    {
        if (!hasPreloadedMap)
            MapLandscapeBuilder.PreloadModels();
        hasPreloadedMap = true;
    }

    void SwitchToMapCamera(Action? callback)
    {
        // both triggers do the same
        var trigger = enterPin ? triggerMapCameraTransition : triggerMapCamera;
        trigger.SetCallBack(callback);
        trigger.DipatchEvent();
    }

    public void ResetFocus()
    {
        auctionIdFocus = null;
        pinIdFocus = null;
        SkipsPinAnimations = false;
        enterPin = false;
    }

    /// <summary>The pin to which the camera must move, or null if none was requested or found.</summary>
    BaseGameplayPin? RequestedPin => GetFocusMapPin(auctionIdFocus);

    /// <summary>Returns the requested pin. If only an auction was requested, returns an unlocked pin that offers it.</summary>
    /// <param name="auctionId">The ID of the requested auction, or null if none was requested.</param>
    public BaseGameplayPin? GetFocusMapPin(string? auctionId)
    {
        var requestedPinId = pinIdFocus;
        if (!string.IsNullOrEmpty(requestedPinId))
            return FindPin(requestedPinId);

        return string.IsNullOrEmpty(auctionId) ? null : FindUnlockedPinWithAuction(auctionId);
    }

    static BaseGameplayPin? FindUnlockedPinWithAuction(string auctionId) => GameData.MapPins.gameplayPins.Find(pin =>
        pin.gameplayPinSaveData.pinState == PinGameplayState.ENABLED && pin.gameplayPinData.HasAuction(auctionId));

    /// <summary>Returns the pin with this ID, whether or not it is unlocked.</summary>
    static BaseGameplayPin? FindPin(string pinId) => GameData.MapPins.GetPinOnMap(pinId, ignoreEnabled: true);

    static void FocusCameraOn(BaseGameplayPin pin, bool immediate = false) => FocusCameraNear(pin, preferredOffset: Vector3.Zero, immediate);

    /// <summary>Moves the camera to the point halfway between the player's latest map pin and the one before it.</summary>
    static void FocusCameraOnProgress(BaseGameplayPin latestPin, bool immediate = false)
    {
        var previousPin = FindPreviousPin(latestPin);
        var offsetToMiddle = previousPin is null ? Vector3.Zero : (previousPin.Object.Position - latestPin.Object.Position) / 2;
        FocusCameraNear(latestPin, offsetToMiddle, immediate);
    }

    /// <summary>Returns the pin before this one on the main trail. For a pin beside the trail, returns the player's latest pin on it.</summary>
    static BaseGameplayPin? FindPreviousPin(BaseGameplayPin pin)
    {
        if (!pin.gameplayPinData.IsMainTrail())
            return GameData.MapPins.GetLastProgressionPinOnMap();

        var previousNumber = pin.gameplayPinData.progressionPinNumber - 1;
        return GameData.MapPins.gameplayPins.Find(other =>
            other.gameplayPinData.IsMainTrail() && other.gameplayPinData.progressionPinNumber == previousNumber);
    }

    /// <summary>Moves the camera to a map pin. Shifts it north or south so that the shortcut bar covers as few pins as possible.</summary>
    /// <param name="preferredOffset">Offset from the pin to the point at which the camera looks if the bar covers no pins there.</param>
    static void FocusCameraNear(BaseGameplayPin pin, Vector3 preferredOffset, bool immediate)
    {
        // X increases to the east, and Z to the south
        var maxMetresEast = GetMaxMetresEast();
        var metresEast = Math.Clamp(preferredOffset.X, -maxMetresEast, maxMetresEast);
        var metresSouth = FindBestMetresSouth(pin, metresEast, preferredMetresSouth: preferredOffset.Z);
        Send(new TriggerCameraFocusPosition(pin.Object, offsetPosition: new(metresEast, metresSouth), imediate: immediate));
    }

    /// <summary>Returns how far east or west of a pin the camera can look without moving the pin too close to the edge of the screen.</summary>
    static float GetMaxMetresEast()
    {
        // on a square screen, the player sees 0.34 metres to each side for each metre between the camera and the map. The pin's sign needs a part of this
        const float maxOffsetPerMetre = 0.2f;
        var screen = World.Current.Ui.ScreenSizeInPixels;
        return GameData.Get<RuntimeCameraStateScriptable>().Data.GetCurrentZoom() * maxOffsetPerMetre * screen.X / screen.Y;
    }

    /// <summary>Returns how far south of a pin the camera must look so that the shortcut bar covers as few pins as possible. North is negative.</summary>
    /// <param name="preferredMetresSouth">If several distances are equally good, the one nearest to this value is returned.</param>
    static int FindBestMetresSouth(BaseGameplayPin pin, float metresEast, float preferredMetresSouth)
    {
        var possibleMetresSouth = Enumerable.Range(-MaxFocusOffset, 2 * MaxFocusOffset + 1);
        return possibleMetresSouth
            .OrderBy(metresSouth => CountPinsUnderShortcutBar(pin, offsetToView: new(metresEast, 0, metresSouth)))
            .ThenBy(metresSouth => MathF.Abs(metresSouth - preferredMetresSouth))
            .First();
    }

    /// <summary>Returns how many pins the shortcut bar covers if the camera looks at a point near the focused pin.</summary>
    /// <param name="offsetToView">The offset from the focused pin to this point.</param>
    static int CountPinsUnderShortcutBar(BaseGameplayPin focusedPin, Vector3 offsetToView)
    {
        var fromFocusToView = LimitToMap(focusedPin, offsetToView);
        var visiblePins = GameData.MapPins.gameplayPins.Where(static pin => pin.isShow);
        return visiblePins.Count(pin =>
        {
            var fromFocusToPin = pin.Object.Position - focusedPin.Object.Position;
            var fromViewToPin = fromFocusToPin - fromFocusToView;
            return IsUnderShortcutBar(fromViewToPin);
        });
    }

    /// <summary>Shortens the offset from a pin to a point at which the camera should look, because the camera can't leave the bounds of the map.</summary>
    static Vector3 LimitToMap(BaseGameplayPin pin, Vector3 offset)
    {
        var pinPosition = pin.Object.Position;
        var mapBounds = GameData.MapPins.mapCameraController!.mapBoundingBox;
        return mapBounds.GetClosestPoint(pinPosition + offset) - pinPosition;
    }

    /// <summary>Returns whether the shortcut bar covers a point of the map.</summary>
    /// <param name="offsetFromViewCentre">The offset to this point from the one at which the camera looks, in metres.</param>
    static bool IsUnderShortcutBar(Vector3 offsetFromViewCentre)
    {
        // the farther away the camera is, the more metres of the map the bar covers
        var cameraDistance = GameData.Get<RuntimeCameraStateScriptable>().Data.GetCurrentZoom();
        var metresOnMap = new Vector2(offsetFromViewCentre.X, offsetFromViewCentre.Z);
        return shortcutBarArea.Contains(metresOnMap / cameraDistance);
    }

    /// <summary>
    /// Moves the camera to the requested pin. Without a request, moves it to the pin whose animation is about to begin, the selected pin, or else the player's
    /// latest pin.
    /// </summary>
    void SetInitialMapPosition(bool immediate = false)
    {
        var requestedPin = RequestedPin;
        var animatedPin = FindMainAnimatedPin();
        var selectedPin = GameData.MapPins.selectedPin;
        var latestPin = GameData.MapPins.GetLastProgressionPinOnMap();

        if (requestedPin is not null)
        {
            FocusCameraOn(requestedPin, immediate);
            return;
        }

        if (animatedPin is not null)
            FocusCameraOnProgress(animatedPin, immediate);
        else if (selectedPin is not null)
            FocusCameraOn(selectedPin, immediate);
        else if (latestPin is not null)
            FocusCameraOnProgress(latestPin, immediate);

        // when the map's page opens, it would move the camera to a pin that is still selected
        GameData.MapPins.ResetSelectedPin();
    }

    /// <summary>
    /// Returns the pin that the camera should show while the map plays the animations of new and upgraded pins. Prefers new pins, and among them the one that
    /// is farthest along the main trail. Returns null if no pin waits for its animation.
    /// </summary>
    static BaseGameplayPin? FindMainAnimatedPin() =>
        GameData.MapPins.PinsWaitingForAnimation.MaxBy(static pin => (IsNewPin(pin), pin.gameplayPinData.progressionPinNumber));

    /// <summary>Moves the camera back to the map pin whose panel has just been closed, unless another pin is requested.</summary>
    public void SetClosedPinPosition()
    {
        var closedPin = GameData.MapPins.selectedPin;
        if (closedPin is null || RequestedPin is not null)
            return;

        FocusCameraOn(closedPin);
        GameData.MapPins.ResetSelectedPin();
    }

    public void FocusOnLastEnabledMainPin()
    {
        if (GameData.MapPins.GetLastProgressionPinOnMap() is { } pin)
            FocusCameraOn(pin);
    }

    public void FocusOnLastEnabledPin()
    {
        if (GameData.MapPins.GetLastPinOnMap() is { } pin)
            FocusCameraOn(pin);
    }

    /// <summary>Opens the map's page, or the panel of the requested pin.</summary>
    public void OpenMap()
    {
        var requestedPin = RequestedPin;
        if (requestedPin is not null && enterPin)
            requestedPin.OpenPanel(auctionIdFocus);
        else
            OpenMapPage(requestedPin);
        ResetFocus();
    }

    /// <summary>Opens the map's page, and moves the camera to the requested pin if there is one.</summary>
    void OpenMapPage(BaseGameplayPin? requestedPin)
    {
        if (requestedPin is not null)
        {
            // when the page opens, it would move the camera to a pin that is still selected
            GameData.MapPins.ResetSelectedPin();
            FocusCameraOn(requestedPin);
        }

        triggerMapPage.TriggerGlobalPageEvent();
    }

    // --- fixed positions

    void PlaceWaitingPins() => RefreshPinsNeedingPosition();

    /// <summary>Tries again to place the map pins that had to wait, because all fixed positions for their type were occupied.</summary>
    public void RefreshPinsNeedingPosition()
    {
        // a pin leaves this list when it gets a position. The number of attempts is limited, because the first pin may have to wait longer
        var waitingPins = GameData.MapPins.pinsNeedingPosition;
        var maxAttempts = waitingPins.Count + 1;
        for (var attempt = 0; attempt < maxAttempts && waitingPins.Count > 0; attempt++)
            waitingPins[0].SetPinPosition();
    }

    /// <summary>Returns the fixed positions for a type of pin that no unlocked pin occupies.</summary>
    static List<PinShowLimit> GetFreePositions(MapPinType mapPinType)
    {
        var positions = GameData.MapPinSettings.GetLimitCanShowByPinType(mapPinType).ShowLimit?.showLimit ?? [];
        var unlockedPins = GameData.MapPins.GetAmountPinType(mapPinType, PinGameplayState.ENABLED);
        return positions.FindAll(position => !unlockedPins.Exists(pin => pin.gameplayPinSaveData.pinTypeOrder == position.order));
    }

    /// <summary>Returns the number of a random free position, or null if no position is free.</summary>
    public int? GetAvailablePosition(MapPinType mapPinType)
    {
        var freePositions = GetFreePositions(mapPinType);
        return freePositions.Count > 0 ? RandomUtils.GetRandomFromList(freePositions).order : null;
    }

    /// <summary>Returns the number of the free position that is nearest to a pin, or null if no position is free.</summary>
    public int? GetAvailablePositionNearPin(MapPinType mapPinType, BaseGameplayPin referencePin)
    {
        var pinPosition = new Vector2(referencePin.Object.LocalPosition.X, referencePin.Object.LocalPosition.Z);
        var nearestPosition = GetFreePositions(mapPinType).MinBy(position => Vector2.DistanceSquared(position.fixedPinPosition, pinPosition));
        return nearestPosition?.order;
    }

    /// <summary>Returns whether another unlocked pin of this type already occupies the fixed map position with this number.</summary>
    /// <param name="ignorePinId">The ID of the pin for which the position is checked.</param>
    public bool CheckRepeatedPosition(MapPinType mapPinType, int? pinTypeOrder, string? ignorePinId = null)
    {
        if (pinTypeOrder is null)
            return false;

        var unlockedPins = GameData.MapPins.GetAmountPinType(mapPinType, PinGameplayState.ENABLED);
        return unlockedPins.Exists(pin => pin.gameplayPinData.id != ignorePinId && pin.gameplayPinSaveData.pinTypeOrder == pinTypeOrder);
    }
}
