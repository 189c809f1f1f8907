namespace Vantor;

/// <summary>Adds methods to HelperCore that lead the player to auctions on the map. Each auction has a pin there.</summary>
public static class MapNavigationExtensions
{
    extension(HelperCore)
    {
        /// <summary>Opens a random visible pin that meets the condition.</summary>
        /// <param name="predicate">The condition, or null to accept all visible pins.</param>
        /// <param name="notFoundGameplayPinCallback">Called if no pin is found. Without it, the map opens instead.</param>
        public static void GoToPin(Predicate<BaseGameplayPin>? predicate, Action? notFoundGameplayPinCallback = null)
        {
            var matchingPins = GetMapPins().GetAvailablePins();
            if (predicate is not null)
                matchingPins = matchingPins.FindAll(predicate);

            if (matchingPins.Count > 0)
            {
                var chosenPin = RandomUtils.GetRandomFromList(matchingPins);
                HelperCore.GoToMapPin(chosenPin.gameplayPinData.id, enterPin: true);
            }
            else if (notFoundGameplayPinCallback is not null)
                notFoundGameplayPinCallback();
            else
                HelperCore.GoToMap();
        }

        /// <summary>Opens a random map pin whose requirements the player meets. Prefers pins whose auction the player can enter right now.</summary>
        /// <param name="filter">A condition that the pin must also meet, or null to accept all pins.</param>
        public static void GoToAnyPlayablePin(Action? notFoundGameplayPinCallback = null, Predicate<GameplayPinData>? filter = null)
        {
            var map = GetMapPins();
            var playablePins = map.gameplayPins.FindAll(pin => MatchesFilter(pin) && map.CanShowAndPlay(pin));
            var enterablePins = playablePins.FindAll(static pin => pin.gameplayPinData.CanEnterAnyAuction());

            // opens one of the preferred pins
            var preferredPins = enterablePins.Count > 0 ? enterablePins : playablePins;
            GoToPin(preferredPins.Contains, notFoundGameplayPinCallback);

            bool MatchesFilter(BaseGameplayPin pin) => filter is null || filter(pin.gameplayPinData);
        }

        /// <summary>Opens the map at the last unlocked pin of the main trail. If all of them are locked, opens the map at the first one.</summary>
        public static void GoToLastProgressionPin(bool immediate = false, bool enterPin = false, Action? callback = null)
        {
            var latestPin = GetMapPins().GetLastProgressionPinOnMap();
            HelperCore.GoToMapPin(latestPin?.gameplayPinData.id, immediate, enterPin, callback);
        }

        /// <summary>Creates the map's pins if the player hasn't opened the map yet, and returns them.</summary>
        static PlayerMapLocalGameplayPinsData GetMapPins()
        {
            var map = GameData.MapPins;
            map.mapController.NullIfDestroyed()?.InitializePins();
            return map;
        }
    }
}
