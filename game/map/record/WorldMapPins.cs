namespace Vantor;

/// <summary>Gives other features access to the pins on the map.</summary>
sealed class WorldMapPins : WorldMap
{
    public override IEnumerable<GameplayPinData> AvailablePins => FindAvailablePins().Select(static pin => pin.gameplayPinData);

    public override GameplayPinData? LastSelectedPin => GameData.MapPins.lastSelectedPin?.gameplayPinData;

    public override void DeselectPin() => GameData.MapPins.ResetSelectedPin();

    public override void GoToPin(Predicate<GameplayPinData> condition) => HelperCore.GoToPin(pin => condition(pin.gameplayPinData));

    public override GameplayPinData? FindBigFiveAuctionPin(string collectionId)
    {
        var pins = FindAvailablePins().FindAll(IsOfCollection);

        // if the player can't see a pin of the collection, but has reached its level, accepts a hidden pin
        var requiredLevel = GameData.MapPinSettings.GetBig5PinData(collectionId)?.levelToPlay;
        var hasReachedLevel = GameData.PlayerStatus.level >= requiredLevel;
        if (pins.Count == 0 && hasReachedLevel)
            pins = GameData.MapPins.gameplayPins.FindAll(IsOfCollection);

        // if there are several pins, chooses one of them
        return pins.Count == 0 ? null : RandomUtils.GetRandomFromList(pins).gameplayPinData;

        bool IsOfCollection(BaseGameplayPin pin) => pin.gameplayPinData.mapPinType == MapPinType.BIG_FIVE && pin.gameplayPinData.trackingId == collectionId;
    }

    /// <summary>Returns the pins that the player can see on the map. Creates the pins first if the player hasn't opened the map yet.</summary>
    static List<BaseGameplayPin> FindAvailablePins()
    {
        GameData.MapPins.mapController.NullIfDestroyed()?.InitializePins();
        return GameData.MapPins.GetAvailablePins();
    }
}
