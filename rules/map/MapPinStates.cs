namespace Vantor.RuntimeData;

/// <summary>A list of pin states, wherever a record keeps one.</summary>
public static class MapPinStates
{
    extension(List<MapPinStateData> states)
    {
        public MapPinStateData? OfPin(string pinId) => states.Find(state => state.pinId == pinId);

        /// <summary>Whether nothing is left to pay for the way to a pin.</summary>
        public bool HasBought(GameplayPinData pin) => pin.unlockCost is not { price: > 0, currencySubType: not CurrencyType.NONE } || states.OfPin(pin.id)?.isBought == true;

        /// <summary>Takes newer states over. What is known stays the same object, for views hold on to it.</summary>
        public void Merge(IEnumerable<MapPinStateData?>? newStates)
        {
            foreach (var one in (newStates ?? []).OfType<MapPinStateData>())
                if (states.OfPin(one.pinId) is { } known)
                    known.UpdateValues(one);
                else
                    states.Add(one);
        }
    }
}
