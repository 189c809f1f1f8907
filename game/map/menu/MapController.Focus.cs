namespace Vantor;

/// <summary>Where the map's camera goes.</summary>
public partial class MapController
{
    /// <summary>Metres by which a stop that is looked at may lie above or below the middle of the picture.</summary>
    const int FromMiddle = 18;

    /// <summary>The ground under the shortcuts, from where the camera looks, in parts of its distance.</summary>
    static readonly Box2 underShortcuts = new(new(-0.24f, 0.22f), new(0.3f, 0.38f));

    void OnFocusMapPin(TriggerFocusMapPin focus)
    {
        (auctionIdFocus, pinIdFocus) = (focus.auctionId, focus.pinId);
        (immediateFocus, enterPin) = (focus.immediate, focus.enterPin);
        if (!hasPrepared)
            MapCountry.Prepare();
        hasPrepared = true;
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

    /// <summary>A pin that was asked for by its id, also a closed one; else an open one that offers the auction.</summary>
    public BaseGameplayPin? GetFocusMapPin(string? auctionId) =>
        !string.IsNullOrEmpty(pinIdFocus) ? Map.GetPinOnMap(pinIdFocus, ignoreEnabled: true)
        : string.IsNullOrEmpty(auctionId) ? null
        : Map.gameplayPins.Find(pin => pin.gameplayPinSaveData.pinState == PinGameplayState.ENABLED && pin.gameplayPinData.Offers(auctionId));

    static void FocusCameraOn(BaseGameplayPin pin, bool immediate = false) => FocusCameraNear(pin, Vector3.Zero, immediate);

    /// <summary>The stop before the reached one is seen as well, unless it is far.</summary>
    static void FocusCameraOnReached(BaseGameplayPin reached, bool immediate = false)
    {
        var before = Map.gameplayPins.Find(pin => pin.gameplayPinData.IsMainTrail() && pin.gameplayPinData.progressionPinNumber == reached.gameplayPinData.progressionPinNumber - 1);
        FocusCameraNear(reached, before is null ? Vector3.Zero : (before.Object.Position - reached.Object.Position) / 2, immediate);
    }

    /// <summary>Looks a little farther north or south where shortcuts would cover a stop.</summary>
    static void FocusCameraNear(BaseGameplayPin pin, Vector3 offset, bool immediate)
    {
        var (zoom, country) = (Containers.Get<RuntimeCameraStateScriptable>().Data.GetCurrentZoom(), Map.mapCameraController!.mapBoundingBox);
        var stops = Map.gameplayPins.FindAll(static stop => stop.isShow).ConvertAll(stop => stop.Object.Position - pin.Object.Position);
        var south = Enumerable.Range(-FromMiddle, 2 * FromMiddle + 1).MinBy(metres => (CountCovered(metres), MathF.Abs(metres - offset.Z)));
        Send(new TriggerCameraFocusPosition(pin.Object, offsetPosition: new(offset.X, south), imediate: immediate));

        int CountCovered(int metres)
        {
            // at the border of the country the camera stays behind
            var middle = country.ClosestPoint(pin.Object.Position + new Vector3(offset.X, 0, metres)) - pin.Object.Position;
            return stops.Count(stop => underShortcuts.Contains(new Vector2(stop.X - middle.X, stop.Z - middle.Z) / zoom));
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
            FocusCameraOnReached(reached, immediate);
    }

    /// <summary>Back from the popup of a pin, the camera stays at that.</summary>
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
            // nobody can fulfil a wish for a pin that the map doesn't have
            ResetFocus();
            return;
        }
        if (enterPin)
            pin.EnterPinPreAction(auctionIdFocus);
        else
        {
            // one that has just grown is no longer meant
            Map.ResetSelectedPin();
            FocusCameraOn(pin);
            triggerMapPage.TriggerGlobalPageEvent();
        }
        ResetFocus();
    }

    // --- fixed positions

    /// <summary>Each waiting pin tries once more: another one may have left its place.</summary>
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

    public int? GetAvailablePosition(MapPinType mapPinType) => GetFreePositions(mapPinType) is { Count: > 0 } free ? RandomUtils.GetRandomFromList(free).order : null;

    /// <summary>The nearest free one.</summary>
    public int? GetAvailablePositionNearPin(MapPinType mapPinType, BaseGameplayPin referencePin)
    {
        var place = referencePin.Object.LocalPosition;
        return GetFreePositions(mapPinType).MinBy(one => Vector2.DistanceSquared(one.fixedPinPosition, new(place.X, place.Z)))?.order;
    }

    /// <summary>Whether another open pin of the type has the same place.</summary>
    public bool CheckRepeatedPosition(MapPinType mapPinType, int? pinTypeOrder, string? ignorePinId = null) => pinTypeOrder is not null
        && Map.GetAmountPinType(mapPinType, PinGameplayState.ENABLED).Exists(pin => pin.gameplayPinData.id != ignorePinId && pin.gameplayPinSaveData.pinTypeOrder == pinTypeOrder);
}
