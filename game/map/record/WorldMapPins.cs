namespace Vantor;

/// <summary>Gives other features access to the pins on the map.</summary>
sealed class WorldMapPins : WorldMap
{
    public override IEnumerable<GameplayPinData> AvailablePins => FindAvailablePins().Select(static pin => pin.gameplayPinData);

    public override GameplayPinData? LastSelectedPin => GameData.MapPins.lastSelectedPin?.gameplayPinData;

    public override void DeselectPin() => GameData.MapPins.ResetSelectedPin();

    public override void GoToPin(Predicate<GameplayPinData> condition) => HelperCore.GoToPin(pin => condition(pin.gameplayPinData));

    /// <summary>Returns a visible pin of a Big 5 collection. If there is none, returns a hidden one, unless the player's level is too low for its
    /// auctions.</summary>
    public override GameplayPinData? FindBig5AuctionPin(string collectionId)
    {
        var pins = FindAvailablePins().FindAll(IsOfCollection);

        // the panel of a hidden pin can be opened, too
        var hasVisiblePin = pins.Count > 0;
        if (!hasVisiblePin && HasReachedLevelOfCollection(collectionId))
            pins = GameData.MapPins.gameplayPins.FindAll(IsOfCollection);

        return pins.Count == 0 ? null : RandomUtils.GetRandomFromList(pins).gameplayPinData;

        bool IsOfCollection(BaseGameplayPin pin) => pin.gameplayPinData.mapPinType == MapPinType.BIG_FIVE && pin.gameplayPinData.trackingId == collectionId;
    }

    static bool HasReachedLevelOfCollection(string collectionId)
    {
        var requiredLevel = GameData.MapPinSettings.GetBig5PinData(collectionId)?.levelToPlay;
        return GameData.PlayerStatus.level >= requiredLevel;
    }

    /// <summary>Returns the pins that the player can see on the map. Creates the pins first if the player hasn't opened the map yet.</summary>
    static List<BaseGameplayPin> FindAvailablePins()
    {
        GameData.MapPins.mapController.NullIfDestroyed()?.InitializePins();
        return GameData.MapPins.GetAvailablePins();
    }
}
