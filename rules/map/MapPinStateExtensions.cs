namespace Vantor.RuntimeData;

/// <summary>Finds and updates the entries in a list of <see cref="MapPinStateData" />. Each entry contains a player's progress at one pin of the map.</summary>
public static class MapPinStateExtensions
{
    extension(List<MapPinStateData> states)
    {
        public MapPinStateData? FindPinState(string pinId) => states.Find(state => state.pinId == pinId);

        /// <summary>Checks whether the player may use the pin: it is free, or the player has bought access to it.</summary>
        public bool HasAccessToPin(GameplayPinData pin)
        {
            var isForSale = pin.unlockCost is { price: > 0, currencySubType: not CurrencyType.NONE };
            return !isForSale || states.FindPinState(pin.id)?.isBought == true;
        }

        /// <summary>Updates a list of the player's progress at map pins with newer data.
        /// An existing object for a pin is kept and only gets the new values, because views refer to it.</summary>
        /// <param name="newStates">The new data. Null entries are ignored, because some answers of the server contain no data about a pin.</param>
        public void MergeStates(IEnumerable<MapPinStateData?> newStates)
        {
            foreach (var newState in newStates)
            {
                if (newState is null)
                    continue;

                if (states.FindPinState(newState.pinId) is { } knownState)
                    knownState.UpdateValues(newState);
                else
                    states.Add(newState);
            }
        }
    }
}
