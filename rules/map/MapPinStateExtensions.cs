namespace Vantor.RuntimeData;

/// <summary>Finds and updates the entries in a list of <see cref="MapPinStateData" />. Each entry contains a player's progress at one pin of the map.</summary>
public static class MapPinStateExtensions
{
    extension(List<MapPinStateData> states)
    {
        public MapPinStateData? FindPinState(string pinId) => states.Find(state => state.pinId == pinId);

        /// <summary>Checks whether the player may use the pin: it is free, or the player has bought access to it.</summary>
        public bool HasAccessToPin(GameplayPinData pin) =>
            pin.unlockCost is not { price: > 0, currencySubType: not CurrencyType.NONE } || states.FindPinState(pin.id)?.isBought == true;

        /// <summary>Updates a list of the player's progress at map pins with newer data.
        /// An existing object for a pin is kept and only gets the new values, because views refer to it.</summary>
        public void MergeStates(IEnumerable<MapPinStateData?>? newStates)
        {
            foreach (var one in (newStates ?? []).OfType<MapPinStateData>())
                if (states.FindPinState(one.pinId) is { } known)
                    known.UpdateValues(one);
                else
                    states.Add(one);
        }
    }
}
