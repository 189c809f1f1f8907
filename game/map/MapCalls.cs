namespace Vantor;

/// <summary>Ways to the pins of the map.</summary>
public static class MapCalls
{
    extension(HelperCore)
    {
        public static void GoToGameplayPin(string? auctionId, string? pinId, bool immediate = false, bool enterPin = false, Action? callback = null) =>
            Send(new TriggerFocusMapPin(auctionId, pinId, immediate, enterPin, callback));

        public static void GoToGameplayPin(BaseGameplayPin pin, bool immediate = false, bool enterPin = false, Action? callback = null) =>
            Send(new TriggerFocusMapPin(pin, immediate, enterPin, callback));

        /// <summary>Into any pin that fits. When none does, only to the map, or to the callback in place of it.</summary>
        public static void GoToPin(Predicate<BaseGameplayPin>? predicate, Action? notFoundGameplayPinCallback = null)
        {
            var pins = GetMap().GetAvailablePins().FindAll(predicate ?? (static _ => true));
            if (pins.Count > 0)
                GoToGameplayPin(null, RandomUtils.GetRandomFromList(pins).gameplayPinData.id, enterPin: true);
            else if (notFoundGameplayPinCallback is not null)
                notFoundGameplayPinCallback();
            else
                GoToGameplayPin(null, null);
        }

        public static void GoToAnyPlayablePin(Action? notFoundGameplayPinCallback = null) =>
            GoToPin(GetMap().CanShowAndPlay, notFoundGameplayPinCallback);

        /// <summary>To the auction with which the player goes on; without one, to the map.</summary>
        public static void GoToLastProgressionPin(bool immediate = false, bool enterPin = false, Action? callback = null)
        {
            if (GetMap().GetLastProgressionPinOnMap() is { } pin)
                GoToGameplayPin(pin, immediate, enterPin, callback);
            else
                GoToGameplayPin(null, null, immediate, enterPin, callback);
        }

        /// <summary>The map with its pins, also when the player has not been there yet.</summary>
        static PlayerMapLocalGameplayPinsData GetMap()
        {
            var map = Containers.Get<RuntimePlayerMapGameplaysPinsScriptable>().Data;
            map.mapController.OrNone()?.InitializePins();
            return map;
        }
    }
}
