namespace Vantor;

/// <summary>Adds methods to HelperCore that lead the player to auctions on the map. Each auction has a pin there.</summary>
public static class MapNavigationExtensions
{
    extension(HelperCore)
    {
        /// <summary>Opens a random pin that matches the predicate. If there is none, calls the callback. Without a callback, only opens the map.</summary>
        public static void GoToPin(Predicate<BaseGameplayPin>? predicate, Action? notFoundGameplayPinCallback = null)
        {
            var pins = GetMap().GetAvailablePins().FindAll(predicate ?? (static _ => true));
            if (pins.Count > 0)
                HelperCore.GoToMapPin(RandomUtils.GetRandomFromList(pins).gameplayPinData.id, enterPin: true);
            else if (notFoundGameplayPinCallback is not null)
                notFoundGameplayPinCallback();
            else
                HelperCore.GoToMap();
        }

        /// <summary>Opens a random map pin whose requirements the player meets. Prefers pins whose auction the player can enter right now.</summary>
        public static void GoToAnyPlayablePin(Action? notFoundGameplayPinCallback = null, Predicate<GameplayPinData>? filter = null)
        {
            var map = GetMap();
            var playable = map.gameplayPins.FindAll(pin => filter?.Invoke(pin.gameplayPinData) != false && map.CanShowAndPlay(pin));
            var open = playable.FindAll(static pin => pin.gameplayPinData.CanEnterAnyAuction());
            GoToPin((open.Count > 0 ? open : playable).Contains, notFoundGameplayPinCallback);
        }

        /// <summary>Opens the map at the last unlocked pin of the main trail. If all of them are locked, opens the map at the first one.</summary>
        public static void GoToLastProgressionPin(bool immediate = false, bool enterPin = false, Action? callback = null) =>
            HelperCore.GoToMapPin(GetMap().GetLastProgressionPinOnMap()?.gameplayPinData.id, immediate, enterPin, callback);

        /// <summary>Returns the map's pins. Creates them first if the player hasn't opened the map yet.</summary>
        static PlayerMapLocalGameplayPinsData GetMap()
        {
            var map = GameData.MapPins;
            map.mapController.NullIfDestroyed()?.InitializePins();
            return map;
        }
    }
}
