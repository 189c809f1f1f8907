namespace Vantor;

/// <summary>Moves the map's camera to pins.</summary>
public partial class MapController
{
    /// <summary>Largest distance in metres by which a focused pin may lie north or south of the centre of the view.</summary>
    const int MaxFocusOffset = 18;

    /// <summary>Ground that the shortcut bar covers, measured from the point that the camera looks at, as a fraction of the camera's distance.</summary>
    static readonly Box2 shortcutBarArea = new(new(-0.24f, 0.22f), new(0.3f, 0.38f));

    void OnFocusMapPin(TriggerFocusMapPin focus)
    {
        (auctionIdFocus, pinIdFocus) = (focus.auctionId, focus.pinId);
        (immediateFocus, enterPin) = (focus.immediate, focus.enterPin);
        if (!hasPreloadedMap)
            MapLandscapeBuilder.PreloadModels();
        hasPreloadedMap = true;
        var way = enterPin ? triggerMapCameraTransition : triggerMapCamera;
        way.SetCallBack(focus.callback);
        way.DipatchEvent();
    }

    public void ResetFocus()
    {
        (auctionIdFocus, pinIdFocus) = (null, null);
        (immediateFocus, enterPin) = (false, false);
    }

    BaseGameplayPin? FocusedPin => GetFocusMapPin(auctionIdFocus);

    /// <summary>Returns the pin with the requested id, even if it is locked. Without an id, returns an unlocked pin that offers the auction.</summary>
    public BaseGameplayPin? GetFocusMapPin(string? auctionId) =>
        !string.IsNullOrEmpty(pinIdFocus) ? Map.GetPinOnMap(pinIdFocus, ignoreEnabled: true)
        : string.IsNullOrEmpty(auctionId) ? null
        : Map.gameplayPins.Find(pin => pin.gameplayPinSaveData.pinState == PinGameplayState.ENABLED && pin.gameplayPinData.Offers(auctionId));

    static void FocusCameraOn(BaseGameplayPin pin, bool immediate = false) => FocusCameraNear(pin, Vector3.Zero, immediate);

    /// <summary>Points the camera between the player's current progression pin and the pin before it.</summary>
    static void FocusCameraOnProgress(BaseGameplayPin reached, bool immediate = false)
    {
        var before = Map.gameplayPins.Find(pin => pin.gameplayPinData.IsMainTrail()
            && pin.gameplayPinData.progressionPinNumber == reached.gameplayPinData.progressionPinNumber - 1);
        FocusCameraNear(reached, before is null ? Vector3.Zero : (before.Object.Position - reached.Object.Position) / 2, immediate);
    }

    /// <summary>Points the camera at a pin, moved north or south so that the shortcut bar covers as few pins as possible.</summary>
    static void FocusCameraNear(BaseGameplayPin pin, Vector3 offset, bool immediate)
    {
        var (zoom, country) = (DataContainers.Get<RuntimeCameraStateScriptable>().Data.GetCurrentZoom(), Map.mapCameraController!.mapBoundingBox);
        var stops = Map.gameplayPins.FindAll(static stop => stop.isShow).ConvertAll(stop => stop.Object.Position - pin.Object.Position);
        var south = Enumerable.Range(-MaxFocusOffset, 2 * MaxFocusOffset + 1).MinBy(metres => (CountCovered(metres), MathF.Abs(metres - offset.Z)));
        Send(new TriggerCameraFocusPosition(pin.Object, offsetPosition: new(offset.X, south), imediate: immediate));

        int CountCovered(int metres)
        {
            // the camera can't leave the bounds of the map
            var middle = country.ClosestPoint(pin.Object.Position + new Vector3(offset.X, 0, metres)) - pin.Object.Position;
            return stops.Count(stop => shortcutBarArea.Contains(new Vector2(stop.X - middle.X, stop.Z - middle.Z) / zoom));
        }
    }

    void SetInitialMapPosition(bool immediate = false)
    {
        if (FocusedPin is { } asked)
            FocusCameraOn(asked, immediate);
        else if (Map.selectedPin is { } selected)
        {
            FocusCameraOn(selected, immediate);
            Map.ResetSelectedPin();
        }
        else if (Map.GetLastProgressionPinOnMap() is { } reached)
            FocusCameraOnProgress(reached, immediate);
    }

    /// <summary>Keeps the camera at the pin whose panel has just been closed.</summary>
    public void SetClosedPinPosition()
    {
        if (FocusedPin is not null || Map.selectedPin is not { } closed)
            return;
        FocusCameraOn(closed);
        Map.ResetSelectedPin();
    }

    public void FocusOnLastEnabledMainPin()
    {
        if (Map.GetLastProgressionPinOnMap() is { } pin)
            FocusCameraOn(pin);
    }

    public void FocusOnLastEnabledPin()
    {
        if (Map.GetLastPinOnMap() is { } pin)
            FocusCameraOn(pin);
    }

    public void OpenMap()
    {
        if (FocusedPin is not { } pin)
        {
            triggerMapPage.TriggerGlobalPageEvent();
            // also drops a request for a pin that the map doesn't have
            ResetFocus();
            return;
        }
        if (enterPin)
            pin.EnterPinPreAction(auctionIdFocus);
        else
        {
            // an upgrade animation may have left its pin selected
            Map.ResetSelectedPin();
            FocusCameraOn(pin);
            triggerMapPage.TriggerGlobalPageEvent();
        }
        ResetFocus();
    }

    // --- fixed positions

    /// <summary>Tries again to place the pins that wait for a free position.</summary>
    public void RefreshPinsNeedingPosition()
    {
        for (var tries = Map.pinsNeedingPosition.Count; tries >= 0 && Map.pinsNeedingPosition is [var next, ..]; tries--)
            next.SetPinPosition();
    }

    static List<PinShowLimit> GetFreePositions(MapPinType mapPinType)
    {
        var free = Settings.GetLimitCanShowByPinType(mapPinType).ShowLimit?.showLimit.ToList() ?? [];
        foreach (var pin in Map.GetAmountPinType(mapPinType, PinGameplayState.ENABLED))
            if (free.FindIndex(place => place.order == pin.gameplayPinSaveData.pinTypeOrder) is >= 0 and var taken)
                free.RemoveAt(taken);
        return free;
    }

    public int? GetAvailablePosition(MapPinType mapPinType) =>
        GetFreePositions(mapPinType) is { Count: > 0 } free ? RandomUtils.GetRandomFromList(free).order : null;

    /// <summary>Returns the free position that is nearest to a pin, or null if none is free.</summary>
    public int? GetAvailablePositionNearPin(MapPinType mapPinType, BaseGameplayPin referencePin)
    {
        var place = referencePin.Object.LocalPosition;
        return GetFreePositions(mapPinType).MinBy(one => Vector2.DistanceSquared(one.fixedPinPosition, new(place.X, place.Z)))?.order;
    }

    /// <summary>Returns whether another unlocked pin of this type has the same position.</summary>
    public bool CheckRepeatedPosition(MapPinType mapPinType, int? pinTypeOrder, string? ignorePinId = null) => pinTypeOrder is not null
        && Map.GetAmountPinType(mapPinType, PinGameplayState.ENABLED).Exists(pin => pin.gameplayPinData.id != ignorePinId
            && pin.gameplayPinSaveData.pinTypeOrder == pinTypeOrder);
}
