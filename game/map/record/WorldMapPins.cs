namespace Vantor;

/// <summary>Gives other features access to the pins on the map.</summary>
sealed class WorldMapPins : WorldMap
{
    static PlayerMapLocalGameplayPinsData Map => DataContainers.Get<RuntimePlayerMapGameplaysPinsScriptable>().Data;

    public override IEnumerable<GameplayPinData> AvailablePins
    {
        get
        {
            Map.mapController.NullIfDestroyed()?.InitializePins();
            return Map.GetAvailablePins().Select(static pin => pin.gameplayPinData);
        }
    }

    public override GameplayPinData? LastSelectedPin => Map.lastSelectedPin?.gameplayPinData;

    public override void DeselectPin() => Map.ResetSelectedPin();

    public override void GoToPin(Predicate<GameplayPinData> condition) => HelperCore.GoToPin(pin => condition(pin.gameplayPinData));

    public override GameplayPinData? FindBigFiveAuctionPin(string collectionId)
    {
        Map.mapController.NullIfDestroyed()?.InitializePins();
        var pins = Map.GetAvailablePins().FindAll(IsOfCollection);

        // also considers the locked pins of the collection if the player has reached the level that the collection requires
        if (pins.Count == 0 && DataContainers.Get<SettingsMapGameplayPinsScriptable>().Data.GetBig5PinData(collectionId)?.levelToPlay is { } level
            && DataContainers.Get<RuntimePlayerStatusScriptable>().Data.level >= level)
            pins = Map.GetAmountPinType(MapPinType.BIG_FIVE, PinGameplayState.NONE).FindAll(IsOfCollection);
        return pins.Count == 0 ? null : RandomUtils.GetRandomFromList(pins).gameplayPinData;

        bool IsOfCollection(BaseGameplayPin pin) => pin.gameplayPinData.mapPinType == MapPinType.BIG_FIVE && pin.gameplayPinData.trackingId == collectionId;
    }
}
