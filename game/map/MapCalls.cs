namespace Vantor;

/// <summary>Ways to the pins of the map.</summary>
public static class MapCalls
{
    extension(HelperCore)
    {
        /// <summary>Into any pin that fits. When none does, only to the map, or to the callback in place of it.</summary>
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

        /// <summary>Into a pin whose requirements are met; if there is one, into one where nothing keeps the player out.</summary>
        public static void GoToAnyPlayablePin(Action? notFoundGameplayPinCallback = null, Predicate<GameplayPinData>? fits = null)
        {
            var map = GetMap();
            var playable = map.gameplayPins.FindAll(pin => fits?.Invoke(pin.gameplayPinData) != false && map.CanShowAndPlay(pin));
            var open = playable.FindAll(static pin => pin.gameplayPinData.CanEnter());
            GoToPin((open.Count > 0 ? open : playable).Contains, notFoundGameplayPinCallback);
        }

        /// <summary>To the auction with which the player goes on; without one, to the map.</summary>
        public static void GoToLastProgressionPin(bool immediate = false, bool enterPin = false, Action? callback = null) =>
            HelperCore.GoToGameplayPin(null, GetMap().GetLastProgressionPinOnMap()?.gameplayPinData.id, immediate, enterPin, callback);

        /// <summary>The map with its pins, also when the player has not been there yet.</summary>
        static PlayerMapLocalGameplayPinsData GetMap()
        {
            var map = Containers.Get<RuntimePlayerMapGameplaysPinsScriptable>().Data;
            map.mapController.OrNone()?.InitializePins();
            return map;
        }
    }
}
