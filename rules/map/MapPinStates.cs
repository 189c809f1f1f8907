namespace Vantor.RuntimeData;

/// <summary>A list of pin states, wherever a record keeps one.</summary>
public static class MapPinStates
{
    extension(List<MapPinStateData> states)
    {
        public MapPinStateData? OfPin(string pinId) => states.Find(state => state.pinId == pinId);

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
