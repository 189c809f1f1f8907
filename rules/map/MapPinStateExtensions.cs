namespace Vantor.RuntimeData;

/// <summary>Methods for the lists of pin states that several records contain.</summary>
public static class MapPinStateExtensions
{
    extension(List<MapPinStateData> states)
    {
        public MapPinStateData? FindByPin(string pinId) => states.Find(state => state.pinId == pinId);

        /// <summary>Checks whether the player has bought access to the pin, or doesn't need to.</summary>
        public bool HasAccess(GameplayPinData pin) =>
            pin.unlockCost is not { price: > 0, currencySubType: not CurrencyType.NONE } || states.FindByPin(pin.id)?.isBought == true;

        /// <summary>Adds newer states to the list. If there is already a state for a pin, its object is kept and updated, because views refer to it.</summary>
        public void Merge(IEnumerable<MapPinStateData?>? newStates)
        {
            foreach (var one in (newStates ?? []).OfType<MapPinStateData>())
                if (states.FindByPin(one.pinId) is { } known)
                    known.UpdateValues(one);
                else
                    states.Add(one);
        }
    }
}
