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

    void OnFocusMapPin(TriggerFocusMapPin request)
    {
        auctionIdFocus = request.auctionId;
        pinIdFocus = request.pinId;
        immediateFocus = request.immediate;
        enterPin = request.enterPin;
        if (!hasPreloadedMap)
            MapLandscapeBuilder.PreloadModels();
        hasPreloadedMap = true;
        var cameraTrigger = enterPin ? triggerMapCameraTransition : triggerMapCamera;
        cameraTrigger.SetCallBack(request.callback);
        cameraTrigger.DipatchEvent();
    }

    public void ResetFocus()
    {
        auctionIdFocus = null;
        pinIdFocus = null;
        immediateFocus = false;
        enterPin = false;
    }

    BaseGameplayPin? FocusedPin => GetFocusMapPin(auctionIdFocus);

    /// <summary>
    /// Returns the pin whose ID is in <see cref="pinIdFocus"/>, even if the pin is locked. Without such an ID, returns an unlocked pin that offers the given
    /// auction.
    /// </summary>
    public BaseGameplayPin? GetFocusMapPin(string? auctionId) =>
        !string.IsNullOrEmpty(pinIdFocus) ? GameData.MapPins.GetPinOnMap(pinIdFocus, ignoreEnabled: true)
        : string.IsNullOrEmpty(auctionId) ? null
        : GameData.MapPins.gameplayPins.Find(pin => pin.gameplayPinSaveData.pinState == PinGameplayState.ENABLED && pin.gameplayPinData.HasAuction(auctionId));

    static void FocusCameraOn(BaseGameplayPin pin, bool immediate = false) => FocusCameraNear(pin, Vector3.Zero, immediate);

    /// <summary>Moves the camera to the point halfway between the player's latest map pin on the main trail and the pin before it.</summary>
    static void FocusCameraOnProgress(BaseGameplayPin latestPin, bool immediate = false)
    {
        var previousPin = GameData.MapPins.gameplayPins.Find(pin => pin.gameplayPinData.IsMainTrail()
            && pin.gameplayPinData.progressionPinNumber == latestPin.gameplayPinData.progressionPinNumber - 1);
        FocusCameraNear(latestPin, previousPin is null ? Vector3.Zero : (previousPin.Object.Position - latestPin.Object.Position) / 2, immediate);
    }

    /// <summary>Moves the camera to a map pin. Shifts it north or south so that the shortcut bar covers as few pins as possible.</summary>
    static void FocusCameraNear(BaseGameplayPin pin, Vector3 offset, bool immediate)
    {
        var zoom = GameData.Get<RuntimeCameraStateScriptable>().Data.GetCurrentZoom();
        var mapBounds = GameData.MapPins.mapCameraController!.mapBoundingBox;
        var pinOffsets = GameData.MapPins.gameplayPins.FindAll(static stop => stop.isShow).ConvertAll(stop => stop.Object.Position - pin.Object.Position);
        var offsetZ = Enumerable.Range(-MaxFocusOffset, 2 * MaxFocusOffset + 1).MinBy(metres => (CountCovered(metres), MathF.Abs(metres - offset.Z)));
        Send(new TriggerCameraFocusPosition(pin.Object, offsetPosition: new(offset.X, offsetZ), imediate: immediate));

        int CountCovered(int metres)
        {
            // calculates where the camera really looks, because it can't leave the bounds of the map
            var viewCentre = mapBounds.GetClosestPoint(pin.Object.Position + new Vector3(offset.X, 0, metres)) - pin.Object.Position;
            return pinOffsets.Count(pinOffset => shortcutBarArea.Contains(new Vector2(pinOffset.X - viewCentre.X, pinOffset.Z - viewCentre.Z) / zoom));
        }
    }

    void SetInitialMapPosition(bool immediate = false)
    {
        if (FocusedPin is { } requested)
            FocusCameraOn(requested, immediate);
        else if (GameData.MapPins.selectedPin is { } selected)
        {
            FocusCameraOn(selected, immediate);
            GameData.MapPins.ResetSelectedPin();
        }
        else if (GameData.MapPins.GetLastProgressionPinOnMap() is { } latestPin)
            FocusCameraOnProgress(latestPin, immediate);
    }

    /// <summary>Moves the camera back to the map pin whose panel has just been closed.</summary>
    public void SetClosedPinPosition()
    {
        if (FocusedPin is not null || GameData.MapPins.selectedPin is not { } closedPin)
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

    public void OpenMap()
    {
        if (FocusedPin is not { } pin)
        {
            triggerMapPage.TriggerGlobalPageEvent();
            // forgets the pin that was requested as the camera's target, because it may not exist on the map
            ResetFocus();
            return;
        }

        if (enterPin)
            pin.EnterPinPreAction(auctionIdFocus);
        else
        {
            // removes the current selection, because the animation of an upgraded pin may have set it
            GameData.MapPins.ResetSelectedPin();
            FocusCameraOn(pin);
            triggerMapPage.TriggerGlobalPageEvent();
        }

        ResetFocus();
    }

    // --- fixed positions

    /// <summary>Tries again to place the map pins that had to wait, because all fixed positions for their type were occupied.</summary>
    public void RefreshPinsNeedingPosition()
    {
        for (var remainingAttempts = GameData.MapPins.pinsNeedingPosition.Count; remainingAttempts >= 0
            && GameData.MapPins.pinsNeedingPosition is [var next, ..]; remainingAttempts--)
            next.SetPinPosition();
    }

    static List<PinShowLimit> GetFreePositions(MapPinType mapPinType)
    {
        var freePositions = GameData.MapPinSettings.GetLimitCanShowByPinType(mapPinType).ShowLimit?.showLimit.ToList() ?? [];
        foreach (var pin in GameData.MapPins.GetAmountPinType(mapPinType, PinGameplayState.ENABLED))
            if (freePositions.FindIndex(position => position.order == pin.gameplayPinSaveData.pinTypeOrder) is >= 0 and var takenIndex)
                freePositions.RemoveAt(takenIndex);
        return freePositions;
    }

    public int? GetAvailablePosition(MapPinType mapPinType) =>
        GetFreePositions(mapPinType) is { Count: > 0 } freePositions ? RandomUtils.GetRandomFromList(freePositions).order : null;

    /// <summary>Returns the number of the free position that is nearest to a pin, or null if no position is free.</summary>
    public int? GetAvailablePositionNearPin(MapPinType mapPinType, BaseGameplayPin referencePin)
    {
        var position = referencePin.Object.LocalPosition;
        return GetFreePositions(mapPinType).MinBy(limit => Vector2.DistanceSquared(limit.fixedPinPosition, new(position.X, position.Z)))?.order;
    }

    /// <summary>Returns whether another unlocked pin of this type already occupies the fixed map position with this number.</summary>
    public bool CheckRepeatedPosition(MapPinType mapPinType, int? pinTypeOrder, string? ignorePinId = null) => pinTypeOrder is not null
        && GameData.MapPins.GetAmountPinType(mapPinType, PinGameplayState.ENABLED).Exists(pin => pin.gameplayPinData.id != ignorePinId
            && pin.gameplayPinSaveData.pinTypeOrder == pinTypeOrder);
}
