namespace Vantor;

/// <summary>Adds methods to HelperCore that take the player to pins on the map.</summary>
public static class MapNavigationExtensions
{
    extension(HelperCore)
    {
        /// <summary>Enters a random pin that matches the predicate. If none does, calls the callback, or opens the map when there is no callback.</summary>
        public static void GoToPin(Predicate<BaseGameplayPin>? predicate, Action? notFoundGameplayPinCallback = null)
        {
            var pins = GetMap().GetAvailablePins().FindAll(predicate ?? (static _ => true));
            if (pins.Count > 0)
                HelperCore.GoToGameplayPin(null, RandomUtils.GetRandomFromList(pins).gameplayPinData.id, enterPin: true);
            else if (notFoundGameplayPinCallback is not null)
                notFoundGameplayPinCallback();
            else
                HelperCore.GoToGameplayPin(null, null);
        }

        /// <summary>Enters a random pin whose requirements are met, and prefers pins that the player can enter now.</summary>
        public static void GoToAnyPlayablePin(Action? notFoundGameplayPinCallback = null, Predicate<GameplayPinData>? filter = null)
        {
            var map = GetMap();
            var playable = map.gameplayPins.FindAll(pin => filter?.Invoke(pin.gameplayPinData) != false && map.CanShowAndPlay(pin));
            var open = playable.FindAll(static pin => pin.gameplayPinData.CanEnter());
            GoToPin((open.Count > 0 ? open : playable).Contains, notFoundGameplayPinCallback);
        }

        /// <summary>Goes to the player's current progression pin, or to the map if there is none.</summary>
        public static void GoToLastProgressionPin(bool immediate = false, bool enterPin = false, Action? callback = null) =>
            HelperCore.GoToGameplayPin(null, GetMap().GetLastProgressionPinOnMap()?.gameplayPinData.id, immediate, enterPin, callback);

        /// <summary>Returns the map's pins, and creates them first if the player hasn't opened the map yet.</summary>
        static PlayerMapLocalGameplayPinsData GetMap()
        {
            var map = DataContainers.Get<RuntimePlayerMapGameplaysPinsScriptable>().Data;
            map.mapController.OrNull()?.InitializePins();
            return map;
        }
    }
}
